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
  // The pictures of a film that nobody sees stay packed, and come without their images.
  explicit Film(const std::filesystem::path& file, bool isSeen = true);
  ~Film();
  Film(const Film&) = delete;
  Film& operator=(const Film&) = delete;

  // As long as the film.
  const std::shared_ptr<const AudioClip>& Sound() const { return sound_; }
  double Length() const { return sound_->length; }

  // The next few. Those whose time is over by now are left out, but for the last one of all. Whoever gives back images
  // that were shown saves the time that fresh memory takes.
  std::vector<FilmPicture> MakePictures(double now, std::vector<Image> spare = {});
  bool IsAtEnd() const { return next_ == packed_.pictures.size(); }

 private:
  struct Decoder;

  WebmFilm packed_;
  const bool isSeen_;
  std::shared_ptr<const AudioClip> sound_;
  std::unique_ptr<Decoder> decoder_;
  std::size_t next_ = 0;
};

}  // namespace engine
