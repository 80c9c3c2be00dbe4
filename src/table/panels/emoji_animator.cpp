/*
 * Plays at most one queued reaction per frame on one face. RunBlinkTimer goes first and may queue
 * a blink, which then competes with whatever was queued since the last frame.
 */
#include "table/panels/emoji_animator.h"

#include <utility>

#include "base/context.h"
#include "base/number_format.h"
#include "foundation/logger_factory.h"

namespace table {

void EmojiAnimator::Update() {
  if (!config_.enabled) return;
  RunBlinkTimer();
  if (emojiToPlayQueue_.empty()) return;
  const auto [type, trigger] = *std::exchange(emojiToPlayQueue_, {}).begin();
  if (IsIdle() || (IsBlinking() && type != EmojiTypes::Blink)) PlayAnimation(trigger);
}

void EmojiAnimator::RunBlinkTimer() {
  timer_ += float(base::Context::Current().Frames().delta);
  if (timer_ <= config_.blinkEmojiCheckTick) return;
  timer_ -= config_.blinkEmojiCheckTick;
  tickTimer_ += config_.blinkEmojiCheckTick;
  if (tickTimer_ <= float(config_.blinkEmojiCooldown)) return;

  const EmojiRoll roll(random_, config_.blinkEmojiChance);
  if (auto* info = foundation::Log::Logger().Info())
    info->Log(base::FormatText("[Emoji][Blink] emoji random chance:{0} of min:{1}. It was {2} sec",
                               {roll.drawn, roll.chance, tickTimer_}));
  if (roll.Succeeds()) PlayIdleBlinkAnimation();
  // With the default cooldown of 15, check time of 5 and tick of 1, rolls come at 16, 17, 18, 19
  // and 20 seconds; a success or the roll at 20 starts the cycle again.
  if (roll.Succeeds() || tickTimer_ >= float(config_.blinkEmojiCooldown + config_.blinkEmojiCheckTime)) tickTimer_ = 0;
}

}  // namespace table
