#pragma once
#include <cstddef>
#include <filesystem>
#include <memory>
#include <vector>

#include "engine/audio/audio_clip.h"
#include "engine/graphics/image.h"
#include "engine/video/webm.h"

namespace engine {

struct FilmPicture {
  int number;   // from 0
  double time;  // in seconds, at which it comes
  Image image;
};

// A film that is unpacked while it is shown: the sound at once, the pictures one after the other. All of it takes
// longer than a frame should, and is for workers, one at a time. Whatever is wrong with a film is thrown.
class Film {
 public:
  using Pictures = std::vector<std::shared_ptr<const FilmPicture>>;

  explicit Film(const std::filesystem::path& file);
  ~Film();
  Film(const Film&) = delete;
  Film& operator=(const Film&) = delete;

  // As long as the film.
  const std::shared_ptr<const AudioClip>& Sound() const { return sound_; }
  double Length() const { return sound_->length; }

  // The next few. Those whose time is over by now are left out, but for the last one of all.
  Pictures MakePictures(double now);
  bool IsAtEnd() const { return next_ == packed_.pictures.size(); }

 private:
  struct Decoder;

  WebmFilm packed_;
  std::shared_ptr<const AudioClip> sound_;
  std::unique_ptr<Decoder> decoder_;
  std::size_t next_ = 0;
};

}  // namespace engine
