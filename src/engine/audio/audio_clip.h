#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace engine {

// A sound that is ready to play. Without samples it is silent, but lasts as long.
struct AudioClip {
  static constexpr int rate = 48000;

  std::string name;
  double length = 0;                       // in seconds
  std::vector<std::int16_t> samples = {};  // left and right in turn
};

}  // namespace engine
