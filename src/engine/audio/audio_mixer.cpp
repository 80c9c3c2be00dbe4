/*
 * Keeps a volume in decibels for each parameter and turns it into the gain of every group that
 * names it, which the voices multiply into their loudness.
 */
#include "engine/audio/audio_mixer.h"

#include <cmath>

namespace engine {

namespace {
constexpr float silence = -80;
}

AudioMixer::AudioMixer(const Groups& groups) {
  for (const auto& [name, parameter] : groups) {
    // A deque never moves its elements, so pointers from FindGroup stay valid.
    groups_.emplace_back(name, parameter, this);
    decibels_.emplace(parameter, 0.0f);
  }
}

const AudioGroup* AudioMixer::FindGroup(std::string_view name) const {
  for (const auto& group : groups_)
    if (group.name == name) return &group;
  return nullptr;
}

bool AudioMixer::SetDecibels(std::string_view parameter, float decibels) {
  const auto found = decibels_.find(parameter);
  if (found == decibels_.end()) return false;
  found->second = decibels;
  // -20 gives a gain of 0.1; at -80 it is exactly 0 instead of 0.0001.
  for (auto& group : groups_)
    if (group.volumeParameter == parameter) group.gain = decibels <= silence ? 0 : std::pow(10.0f, decibels / 20);
  return true;
}

std::optional<float> AudioMixer::Decibels(std::string_view parameter) const {
  const auto found = decibels_.find(parameter);
  return found == decibels_.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace engine
