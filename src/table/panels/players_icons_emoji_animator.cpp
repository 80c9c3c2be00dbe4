/*
 * Picks which seats react to an event and with what, and leaves the playing to each face's own
 * queue. The event methods here do nothing while config_.enabled is false; PlayRandom relies on
 * them for that check.
 */
#include "table/panels/players_icons_emoji_animator.h"

#include "base/number_format.h"
#include "foundation/logger_factory.h"

namespace table {

using game::Players;

void PlayersIconsEmojiAnimator::Update() {
  for (const auto& face : emojiAnimators_) face->Update();
}

void PlayersIconsEmojiAnimator::PlayTakeWonCardsEmoji(std::int32_t wonSeat, bool nilBroken) {
  if (!config_.enabled || nilBroken) return;
  const EmojiRoll roll(*random_, config_.takeCardsEmojiChance);
  if (auto* info = foundation::Log::Logger().Info())
    info->Log(base::FormatText("[Emoji][Take] emoji random chance:{0} of min:{1}", {roll.drawn, roll.chance}));
  if (roll.Succeeds()) PlayRandom(positiveAnimations_, {&wonSeat, 1});
}

void PlayersIconsEmojiAnimator::PlayContractCompleteEmoji(std::int32_t team, bool overtake) {
  if (config_.enabled && !overtake) PlayRandom(positiveAnimations_, Players::MembersOf(team));
}

void PlayersIconsEmojiAnimator::PlayMisfortuneOf(std::int32_t seat) {
  if (!config_.enabled) return;
  PlayRandom(negativeAnimations_, Players::MembersOf(Players::TeamOf(seat)));
  PlayRandom(positiveAnimations_, Players::OpponentsOf(seat));
}

void PlayersIconsEmojiAnimator::PlaySpadesBrokenEmoji(std::int32_t leadTrickSeat, std::int32_t spadesBrokenSeat) {
  if (!config_.enabled) return;
  emojiAnimators_.at(spadesBrokenSeat)->PlayExcitedAnimation();
  // One seat may do both. It would then have two reactions queued, and Skeptical would win over
  // Excited, as negative ones are more urgent.
  if (leadTrickSeat != spadesBrokenSeat) emojiAnimators_.at(leadTrickSeat)->PlaySkepticalAnimation();
}

void PlayersIconsEmojiAnimator::PlayRandom(std::array<Reaction, 2> reactions, std::span<const std::int32_t> seats) {
  std::vector<Reaction> left(reactions.begin(), reactions.end());
  for (const auto seat : seats) {
    // Needs no more seats than reactions, as each seat uses one up and the modulo needs a list
    // that isn't empty. A draw of 7 with two left takes index 1; the next seat gets the other.
    const auto chosen = left.begin() + random_->Next() % std::int32_t(left.size());
    ((*emojiAnimators_.at(std::size_t(seat))).*(*chosen))();
    left.erase(chosen);
  }
}

}  // namespace table
