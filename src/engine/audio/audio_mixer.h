#pragma once
#include <atomic>
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

class AudioMixer;

// Where the sources of one kind of sound meet on their way out.
struct AudioGroup {
  std::string name;
  std::string volumeParameter;
  const AudioMixer* mixer;
  std::atomic<float> gain = 1;
};

// Groups of sources, and parameters by name that set how loud they are. Outlives the sources that play into it.
class AudioMixer {
 public:
  using Groups = std::map<std::string, std::string, std::less<>>;

  // The parameter that sets the volume of each group: {"card", "SoundEffectsVolume"}.
  explicit AudioMixer(const Groups& groups = {});
  AudioMixer(const AudioMixer&) = delete;
  AudioMixer& operator=(const AudioMixer&) = delete;

  // None if there is no such group.
  const AudioGroup* FindGroup(std::string_view name) const;

  // From 0, as loud as it was made, down to -80, silent. False if there is no such parameter.
  bool SetDecibels(std::string_view parameter, float decibels);
  std::optional<float> Decibels(std::string_view parameter) const;

 private:
  std::deque<AudioGroup> groups_;
  std::map<std::string, float, std::less<>> decibels_;
};

}  // namespace engine
