#pragma once
#include <memory>

#include "engine/audio/audio.h"

namespace engine {

struct AudioVoice;

// Plays one clip at a time. Everything but the clip may change while it plays.
class AudioSource {
 public:
  explicit AudioSource(Audio& audio);
  ~AudioSource();
  AudioSource(const AudioSource&) = delete;
  AudioSource& operator=(const AudioSource&) = delete;

  // A new clip, or none, stops the old one.
  void SetClip(std::shared_ptr<const AudioClip> clip);
  void SetLooping(bool isLooping);
  // How many times as fast and high.
  void SetPitch(float pitch);
  // From 0 to 1.
  float Volume() const;
  void SetVolume(float volume);
  // None: straight out.
  const AudioGroup* Group() const;
  void SetGroup(const AudioGroup* group);

  // From the beginning, or on from where it was paused. Without a clip nothing happens.
  void Play();
  void Pause();
  void Stop();
  // True at once after Play; false when it has ended, was stopped or is paused.
  bool IsPlaying() const;
  // In seconds of the clip.
  double Position() const;

 private:
  std::shared_ptr<AudioDesk> desk_;
  std::shared_ptr<AudioVoice> voice_;
};

}  // namespace engine
