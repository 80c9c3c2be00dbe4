#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "base/seeded_random.h"
#include "engine/movement/state_machine.h"

namespace table {

// How often the faces at the table react. Chances are percentages, times are seconds.
struct EmojiAnimationsConfig {
  static constexpr std::int32_t FullChance = 100;

  bool enabled = false;
  std::int32_t takeCardsEmojiChance = 20;
  std::int32_t blinkEmojiChance = 5;
  std::int32_t blinkEmojiCooldown = 15;
  std::int32_t blinkEmojiCheckTime = 5;
  float blinkEmojiCheckTick = 1;
};

// One roll of the dice. It succeeds up to and with the chance, so that 0 isn't quite never.
struct EmojiRoll {
  EmojiRoll(base::SeededRandom& random, std::int32_t successChance)
      : drawn(random.Next() % EmojiAnimationsConfig::FullChance), chance(successChance) {}
  bool Succeeds() const { return drawn <= chance; }

  std::int32_t drawn;
  std::int32_t chance;
};

// The more urgent first.
enum class EmojiTypes { Negative, Positive, Blink };

// Moves one face. Of all reactions that are asked for in a frame the most urgent plays, unless the face is busy.
class EmojiAnimator {
 public:
  EmojiAnimator(engine::StateMachine& animator, const EmojiAnimationsConfig& config, std::int32_t seed)
      : animator_(animator), random_(seed), config_(config) {}

  void PlayExcitedAnimation() { emojiToPlayQueue_[EmojiTypes::Positive] = "Excited"; }
  void PlayStarEyesAnimation() { emojiToPlayQueue_[EmojiTypes::Positive] = "StarEyes"; }
  void PlaySadAnimation() { emojiToPlayQueue_[EmojiTypes::Negative] = "Sad"; }
  void PlaySkepticalAnimation() { emojiToPlayQueue_[EmojiTypes::Negative] = "Skeptical"; }
  void PlayIdleBlinkAnimation() { emojiToPlayQueue_[EmojiTypes::Blink] = "Blink"; }
  // These are shown at once, also when the faces don't react by themselves.
  void PlayPriorityExcitedAnimation() { PlayAnimation("Excited"); }
  void PlayBidEmojiAnimation() { PlayAnimation("Bid"); }
  void PlayAnimation(const char* trigger) { animator_->SetTrigger(trigger); }

  bool IsIdle() const { return animator_->Is("Idle"); }
  bool IsBlinking() const { return animator_->Is("Blink") || animator_->Is("Look"); }

  // Once a frame.
  void Update();

 private:
  void RunBlinkTimer();

  engine::Ref<engine::StateMachine> animator_;
  base::SeededRandom random_;
  EmojiAnimationsConfig config_;
  std::map<EmojiTypes, const char*> emojiToPlayQueue_;
  float timer_ = 0;      // since the last check
  float tickTimer_ = 0;  // since the cycle began
};

}  // namespace table
