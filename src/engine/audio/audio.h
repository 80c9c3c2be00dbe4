#pragma once
#include <cstdint>
#include <filesystem>
#include <memory>
#include <span>
#include <string_view>

#include "base/context.h"
#include "base/event.h"
#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_mixer.h"

union SDL_Event;

namespace engine {

class AudioDesk;
class SoundCard;

// All sounds and the way out to the sound card. While that is closed, or where there is none, everything plays on in
// silence and as fast as the frames go.
class Audio {
 public:
  Audio();
  // `assets` has the list of sounds and the mixer's groups; `sounds` what the build made of the list.
  Audio(const std::filesystem::path& assets, std::filesystem::path sounds);
  ~Audio();
  Audio(const Audio&) = delete;
  Audio& operator=(const Audio&) = delete;

  // None if there is no such sound.
  std::shared_ptr<const AudioClip> Clip(std::string_view name) const;
  void AddClip(AudioClip clip);
  AudioMixer& Mixer() { return *mixer_; }

  // Opens and closes the sound card, some frames later; opening it again is a fresh start.
  void Start();
  void Stop();
  // Opens it afresh if it takes no sound any more, as when somebody else has had it.
  void Revive();
  bool IsAudible() const;
  // The sound card was opened, closed, lost or found.
  base::Event<> configurationChanged;

  // What the sound card asks for: the next samples of everything that plays, left and right in turn.
  void Mix(std::span<float> output);

 private:
  friend class AudioSource;
  void ChangeCard();
  void TakeCard(std::shared_ptr<SoundCard> card);
  void TellOfSilence();
  static base::Task<> ReviveIfSilent(std::weak_ptr<Audio*> self);
  void LoadSamples();
  static int Watch(void* self, SDL_Event* event);
  void DevicesChanged(bool isLost, std::uint32_t device);

  base::Context& context_ = base::Context::Current();
  std::shared_ptr<AudioDesk> desk_;
  std::unique_ptr<AudioMixer> mixer_;
  std::filesystem::path sounds_;
  std::shared_ptr<SoundCard> card_;
  bool isWanted_ = false;
  bool isChanging_ = false;  // a worker has the card
  bool isLoaded_ = false;
  bool hasToldOfSilence_ = false;
  std::shared_ptr<Audio*> self_ = std::make_shared<Audio*>(this);
};

}  // namespace engine
