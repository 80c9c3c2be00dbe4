#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

namespace engine {

// What a WebM file holds of a film, still packed.
struct WebmFilm {
  struct Piece {
    double time;  // in seconds
    std::vector<std::uint8_t> bytes;
  };
  enum class Coding { Vp8, Vp9 };

  Coding coding{};
  std::vector<Piece> pictures;
  std::vector<Piece> sound;  // in Opus; none in a silent film
  double soundDelay = 0;     // by which the sound comes too late, and is cut at its beginning
};

// Throws if the file is damaged, or holds no such film.
WebmFilm ReadWebm(std::string_view file);

}  // namespace engine
