/*
 * Makes a capable bot err on purpose, at rates set by the seat's configuration. Each decision
 * either goes to `SpadesBot` or, when `ShouldMiss` says so, is replaced by a misjudged bid or a
 * random legal card. The latest mistake is kept as text for whoever asked. Two further methods
 * change how the bot plays a trick without any chance involved.
 */
#include "bots/game/spades_bot_with_error_logic.h"

#include <array>

#include "base/number_format.h"

namespace bots {

bool SpadesBotWithErrorLogic::ShouldMiss(std::int32_t chance, std::string_view message) {
  // A draw no higher than the chance is a mistake, so with 30 the draws from 1 to 30 miss. A
  // chance of zero or less returns before drawing and leaves the random sequence where it was.
  if (chance <= 0 || random_.Next(1, 101) > chance) return false;
  static constexpr std::array<std::string_view, 4> tags{"", "[LOH]", "[PARTNER]", "[ROH]"};
  const bool isTagged = seat_ >= 0 && static_cast<std::size_t>(seat_) < tags.size();
  mistake_ =
      std::string(isTagged ? tags[static_cast<std::size_t>(seat_)] : "") + " " + base::FormatText(message, {chance});
  return true;
}

BidBase SpadesBotWithErrorLogic::SuggestBid(const BidState& state) {
  const SpadesBid bid(SpadesBot::SuggestBid(state));
  if (!ShouldMiss(config_.estimatedTrickErrorChance, "Suggest bid error. Chance: {0}%")) return bid;
  // Even who errs keeps to the rules.
  const SpadesBid misjudged = Misjudged(bid, state.hand);
  const bool isLegal = std::ranges::any_of(
      state.legalBids, [&](const BidBase& legal) { return SpadesBid(legal).Tricks() == misjudged.Tricks(); });
  // The proper bid stands after all, so the mistake already noted must not be reported. With legal
  // bids up to 13, a 13 misjudged as 14 ends here.
  if (!isLegal) mistake_.clear();
  return isLegal ? misjudged : bid;
}

// Nil becomes 1, and 4 becomes 5. A bid of 1 jumps to 3 with the ace of spades in hand and drops
// to 0 without it. Whether the bid was blind is kept.
SpadesBid SpadesBotWithErrorLogic::Misjudged(const SpadesBid& bid, const Hand& hand) const {
  const auto instead = [&](int tricks) {
    return SpadesBid(tricks, bid.IsBlindBid(), options_.nilOrZero == SpadesNilOrZero::Zero);
  };
  if (bid.IsNil()) return instead(1);
  if (bid.Tricks() == 1) return instead(hand.ContainsSuitAndRank(Suit::Spades, Rank::Ace) ? 3 : 0);
  return bid.Tricks() >= 2 ? instead(bid.Tricks() + 1) : bid;
}

std::optional<Card> SpadesBotWithErrorLogic::SuggestNextCard(const CardState& state, bool recallingForPartnerNil) {
  // With a single legal card there is nothing to get wrong, so no chance is drawn.
  const bool mayErr = recallingForPartnerNil && state.legalCards.size() > 1;
  if (mayErr && ShouldMiss(config_.restartFlowErrorChance, "Suggest next card error. Chance: {0}%")) {
    return RandomCard(state.legalCards);
  }
  return SpadesBot::SuggestNextCard(state, recallingForPartnerNil);
}

std::optional<Card> SpadesBotWithErrorLogic::Pursue(const Plan& plan, const Turn& turn) {
  // Called only when needed, so that at most the one chance belonging to the plan's aim is drawn.
  // Other aims never miss.
  const auto misses = [&] {
    switch (plan.aim) {
      case Aim::DuckForOwnNil:
        return ShouldMiss(config_.tryDumpErrorChance, "Try dump error. Chance: {0}%");
      case Aim::ProtectNil:
        return ShouldMiss(config_.tryProtectNilErrorChance, "Try protect nil error. Chance: {0}%");
      case Aim::BustNil:
        return ShouldMiss(config_.tryBustNilErrorChance, "Try bust nil error. Chance: {0}%");
      case Aim::TakeTricks:
        return ShouldMiss(config_.tryTakeEmErrorChance, "Try take error. Chance: {0}%");
      default:
        return false;
    }
  };
  // Who starts afresh without a partner has had the chance to err already.
  if (!turn.recallingForPartnerNil && misses()) return RandomCard(turn.legalCards);
  return SpadesBot::Pursue(plan, turn);
}

// A partner's card above the ten is left to take the trick; up to the ten the usual rule decides.
// Needs a card already taking the trick, as does `TakeFromOpponent`.
bool SpadesBotWithErrorLogic::ShouldOvertakePartner(const Turn& turn) const {
  const Card& partners = *turn.cardTakingTrick;
  return RankSort(partners) <= RankSort(Card(partners.suit, Rank::Ten)) && SpadesBot::ShouldOvertakePartner(turn);
}

// Tries the highest card that beats the winner in its own suit, so ace and king over a queen gives
// the ace. Next comes the highest trump, unless the winner is a trump itself, and last the highest
// legal card.
std::optional<Card> SpadesBotWithErrorLogic::TakeFromOpponent(const Turn& turn) const {
  const Card& winning = *turn.cardTakingTrick;
  const auto beats = [&](const Card& card) {
    return EffectiveSuit(card) == EffectiveSuit(winning) && RankSort(card) > RankSort(winning);
  };
  if (const auto card = Highest(turn.legalCards, beats)) return card;
  if (!IsTrump(winning)) {
    if (const auto card = Highest(turn.legalCards, Trumps())) return card;
  }
  return Highest(turn.legalCards);
}

}  // namespace bots
