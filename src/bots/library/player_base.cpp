/*
 * Copies a player and, if the hand must stay hidden, masks each card in it.
 */
#include "bots/library/player_base.h"

namespace bots {

PlayerBase::PlayerBase(const PlayerBase& player, bool canSeeHand) : PlayerBase(player) {
  if (canSeeHand) return;
  // Two characters make a card, so "ASKD" becomes "0U0U"; the size is read before the hand is
  // cleared.
  const auto cards = hand.size() / 2;
  hand.clear();
  for (std::size_t i = 0; i < cards; ++i) hand += "0U";
}

}  // namespace bots
