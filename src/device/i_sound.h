#pragma once
#include <boost/describe/class.hpp>
#include <string_view>

namespace device {

struct SoundPlayData {
  bool loop = false;
  float fadeInDuration = 0;  // seconds
  float fadeOutDuration = 0;
};
BOOST_DESCRIBE_STRUCT(SoundPlayData, (), (loop, fadeInDuration, fadeOutDuration))

// The sounds of the game, each by its name in assets/sounds/sounds.json. How it behaves among others of its group
// belongs to the sound.
class ISoundManager {
 public:
  virtual ~ISoundManager() = default;

  // Whether its clip and its mixer group are there.
  virtual bool IsWhole(std::string_view soundEffect) const = 0;
  virtual void PlaySoundEffect(std::string_view soundEffect, const SoundPlayData& data = {}) = 0;
  // Nothing if it doesn't play, or isn't the kind that can be found again.
  virtual void PauseSoundEffect(std::string_view soundEffect) = 0;
  virtual void StopSoundEffect(std::string_view soundEffect) = 0;

  // The player's two switches; they are stored.
  virtual bool SoundEnabled() const = 0;
  virtual void SetSoundEnabled(bool isEnabled) = 0;
  virtual bool MusicEnabled() const = 0;
  virtual void SetMusicEnabled(bool isEnabled) = 0;
};

}  // namespace device
