#pragma once
#include <memory>
#include <string>

#include "engine/audio/audio_source.h"
#include "engine/graphics/sprite.h"
#include "engine/scene/component.h"

namespace engine {

struct FilmPicture;

// Shows a film from a file (WebM with VP8 or VP9, and Opus) in a picture, once. The sound is the clock; without a sound
// card the frames are. Workers unpack it a little ahead, and what comes too late is left out.
class VideoPlayer : public Component {
 public:
  std::string url;         // "file://" and a path
  std::string soundGroup;  // of the mixer; none: straight out

  // Give it to a picture on a canvas. Nothing is seen of it before the film's first picture; the last one stays.
  SpritePtr Target() const { return target_; }

  // From the beginning, a few frames later.
  void Play();
  void Stop();
  // From the call on, until its end, an error, or Stop.
  bool IsPlaying() const { return isPlaying_; }
  // The number of the picture that is seen, from 0; -1 before the first one.
  int Frame() const { return frame_; }

  base::Event<> ended;
  base::Event<const std::string&> failed;  // hears why; that was the end

 protected:
  void Disabled() override { Stop(); }

 private:
  base::Routine Run(std::string path);
  void Show(const FilmPicture& picture);

  AudioSource sound_{base::Context::Current().Get<Audio>()};
  std::shared_ptr<Sprite> target_ = std::make_shared<Sprite>();
  bool isPlaying_ = false;
  int frame_ = -1;
  base::Routines::Id run_;
};
BOOST_DESCRIBE_STRUCT(VideoPlayer, (Component), (url, soundGroup))

}  // namespace engine
