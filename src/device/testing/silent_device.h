/*
 * Sound and haptics managers for tests that play nothing and keep the names they are given, in the
 * order of the calls, for a test to compare.
 */
#pragma once
#include <string>
#include <vector>

#include "device/i_haptics.h"
#include "device/i_sound.h"

namespace device::testing {

// Remembers what was to be heard, without a sound.
struct SilentSounds : ISoundManager {
  std::vector<std::string> played;
  std::vector<std::string> stopped;

  // Any name passes, so a test needs no sound files or mixer groups.
  bool IsWhole(std::string_view) const override { return true; }
  // Copied, since the view may end with the call. Loop and fades aren't kept.
  void PlaySoundEffect(std::string_view effect, const SoundPlayData&) override { played.emplace_back(effect); }
  void PauseSoundEffect(std::string_view) override {}
  void StopSoundEffect(std::string_view effect) override { stopped.emplace_back(effect); }
  bool SoundEnabled() const override { return true; }
  void SetSoundEnabled(bool) override {}
  bool MusicEnabled() const override { return true; }
  void SetMusicEnabled(bool) override {}
};

// The same for what was to be felt.
struct StillHaptics : IHapticFeedbackManager {
  std::vector<std::string> felt;

  bool Enabled() const override { return true; }
  void Trigger(std::string_view placement) override { felt.emplace_back(placement); }
  // Impacts leave no trace in felt; placements do.
  void TriggerImpact(HapticImpactType) override {}
  void StopAll() override {}
};

}  // namespace device::testing
