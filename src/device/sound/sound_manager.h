#pragma once
#include <deque>
#include <string>
#include <vector>

#include "device/i_sound.h"
#include "device/sound/sound_effect.h"
#include "engine/audio/audio_source.h"
#include "engine/scene/component.h"

namespace device {

// Plays the game's sounds on as many sources as ever sounded together. From its creation on, the context has it as
// ISoundManager.
class SoundManager : public engine::Component, public ISoundManager {
 public:
  static constexpr auto SoundEnabledPrefsKey = "QLX_SoundManager_SoundEnabled";
  static constexpr auto MusicEnabledPrefsKey = "QLX_SoundManager_MusicEnabled";

  // The mixer's parameters that the two switches set.
  std::string soundEffectsVolume = "SoundEffectsVolume";
  std::string musicVolume = "MusicVolume";
  std::string fallbackAudioGroup = "table";
  float muteOnInterruptDuration = 0.15f;  // seconds
  // By default those of assets/sounds/sounds.json.
  SoundEffects soundEffects;

  bool IsWhole(std::string_view soundEffect) const override;
  void PlaySoundEffect(std::string_view soundEffect, const SoundPlayData& data = {}) override;
  void PauseSoundEffect(std::string_view soundEffect) override;
  void StopSoundEffect(std::string_view soundEffect) override;

  bool SoundEnabled() const override { return soundEnabled_; }
  void SetSoundEnabled(bool isEnabled) override;
  bool MusicEnabled() const override { return musicEnabled_; }
  void SetMusicEnabled(bool isEnabled) override;

 protected:
  void Created() override;
  void Start() override;
  void Update(float seconds) override;
  void Destroyed() override;

 private:
  // One play. It ends with its sound, and before its source plays anything else.
  struct AudioEvent {
    std::string groupId;  // empty: no other sound cares, and nobody can stop it
    std::string_view name;
    const SoundEffect* soundEffect;
    engine::AudioSource* source;
    float fadeOutDuration;
    float fadeTo = 1;
    float fadeSeconds = 0;  // that are left
    bool isMuted = false;
    bool isStopping = false;
  };

  bool ReadSwitch(const char* key);
  void StoreSwitch(const char* key, bool isOn);
  void ApplyMixerVolumes();
  void Begin(AudioEvent event, const SoundPlayData& data);
  engine::AudioSource& IdleSource();
  AudioEvent* FindEvent(std::string_view soundEffect);
  AudioEvent* FindHighestPriority(std::string_view groupId);
  void ForgetEnded();
  void Mute(AudioEvent& event);
  void Unmute(AudioEvent& event);
  static void FadeTo(AudioEvent& event, float volume, float seconds);
  static void Fade(AudioEvent& event, float seconds);

  std::deque<engine::AudioSource> audioSourcePool_;
  std::vector<AudioEvent> audioEvents_;  // in the order of their beginning
  bool soundEnabled_ = true;
  bool musicEnabled_ = true;
  base::Subscription configurationChanged_;
};
BOOST_DESCRIBE_STRUCT(SoundManager, (engine::Component),
                      (soundEffectsVolume, musicVolume, fallbackAudioGroup, muteOnInterruptDuration, soundEffects))

}  // namespace device
