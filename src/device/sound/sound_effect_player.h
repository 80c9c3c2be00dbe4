/*
 * Declares components that play sounds when their object is enabled, disabled or touched. The base
 * class holds the settings, the reactions and the position in the list, while derived classes
 * supply just the names through SoundEffects(). One has them as a field of its own; the other gets
 * them from a provider that can be exchanged at run time. The described fields are those that data
 * can set.
 */
#pragma once
#include <boost/describe/enum.hpp>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "device/i_sound.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"

namespace device {

enum class Order { Random, Sequential };
BOOST_DESCRIBE_ENUM(Order, Random, Sequential)

// What happens to the player's object.
enum class Occurrence { Enable = 1, Disable = 2, Down = 4, Release = 8, Click = 16 };
// The values are powers of two, but occurrences are kept as lists and not combined into one
// number.
BOOST_DESCRIBE_ENUM(Occurrence, Enable, Disable, Down, Release, Click)

// Plays one of its sounds after the other when something happens to its object.
class BaseSoundEffectPlayer : public engine::Component, public engine::IPressHandler, public engine::IClickHandler {
 public:
  using Occurrences = std::vector<Occurrence>;
  using Names = std::vector<std::string>;

  Order playOrder = Order::Random;
  // An occurrence may stand in several of these three lists; an empty list means that the action
  // comes only from direct calls.
  Occurrences playOn;
  Occurrences pauseOn;
  Occurrences stopOn;
  bool loop = false;
  std::string staticId;  // players with the same one go through their sounds together
  float fadeInDuration = 0;
  float fadeOutDuration = 0;

  // Returns a reference, so the list has to live in the player. Pause and Stop look up the current
  // slot in it again, so it should stay the same while a sound plays.
  virtual const Names& SoundEffects() = 0;
  void Play();
  void Pause();
  void Stop();
  // The next sound in sequence is the first again.
  void ResetIndex();
  // An empty id means that the player keeps its position to itself.
  bool HasStaticIndex() const { return !staticId.empty(); }
  static bool HasFlag(const Occurrences& state, Occurrence flag);

  void PointerPressed(const engine::PointerEvent&) override { Touched(Occurrence::Down); }
  void PointerReleased(const engine::PointerEvent&) override { Touched(Occurrence::Release); }
  void PointerClicked(const engine::PointerEvent&) override { Touched(Occurrence::Click); }

 protected:
  void Enabled() override { Happened(Occurrence::Enable); }
  void Disabled() override;
  void Quitting() override { isQuitting_ = true; }

 private:
  void Touched(Occurrence occurrence);
  void Happened(Occurrence occurrence);
  int NextIndex(int count) const;

  // The slot chosen last, or -1 before the first play and after a reset; Pause and Stop then do
  // nothing.
  int currentIndex_ = -1;
  bool isQuitting_ = false;
};
BOOST_DESCRIBE_STRUCT(BaseSoundEffectPlayer, (engine::Component),
                      (playOrder, playOn, pauseOn, stopOn, loop, staticId, fadeInDuration, fadeOutDuration))

class SoundEffectPlayer final : public BaseSoundEffectPlayer {
 public:
  Names soundEffects;
  const Names& SoundEffects() override { return soundEffects; }
};
BOOST_DESCRIBE_STRUCT(SoundEffectPlayer, (BaseSoundEffectPlayer), (soundEffects))

class ISoundEffectsProvider {
 public:
  virtual ~ISoundEffectsProvider() = default;
  // Returns the names by value, so a player keeps its own list and later changes at the provider
  // don't reach it.
  virtual BaseSoundEffectPlayer::Names GetSoundEffects() const = 0;
};

class SoundEffectsProvider final : public ISoundEffectsProvider {
 public:
  explicit SoundEffectsProvider(BaseSoundEffectPlayer::Names soundEffects = {})
      : soundEffects_(std::move(soundEffects)) {}
  BaseSoundEffectPlayer::Names GetSoundEffects() const override { return soundEffects_; }

 private:
  BaseSoundEffectPlayer::Names soundEffects_;
};

// Its sounds are somebody else's choice, asked for when the first is played.
class SoundEffectPlayerFromProvider final : public BaseSoundEffectPlayer {
 public:
  const Names& SoundEffects() override;
  const std::shared_ptr<const ISoundEffectsProvider>& SoundEffectsProvider() const { return soundEffectsProvider_; }
  void SetSoundEffectsProvider(std::shared_ptr<const ISoundEffectsProvider> provider);

 private:
  // Starts with a provider of no sounds, and the setter refuses null, so it can be used without a
  // check. The class needs its namespace here because the getter above has the same name.
  std::shared_ptr<const ISoundEffectsProvider> soundEffectsProvider_ = std::make_shared<device::SoundEffectsProvider>();
  // Filled at the first call of SoundEffects() and emptied when the provider changes.
  Names soundEffects_;
};
// No fields are described, since the provider is set by code and not by data.
BOOST_DESCRIBE_STRUCT(SoundEffectPlayerFromProvider, (BaseSoundEffectPlayer), ())

}  // namespace device
