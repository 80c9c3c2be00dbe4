/*
 * Sorts a copy of the cards with the comparers of the game's core add-on.
 */
#include "game/rules/hand_sorting_add_on.h"

#include <algorithm>

#include "game/kernel/game.h"
#include "game/rules/core_add_on.h"

namespace game {

std::vector<Card> HandSortingAddOn::Sort(std::vector<Card> cards, CardSortingRule sortingRule) const {
  auto& core = CoreOf(game_);
  std::ranges::sort(cards, [&](Card left, Card right) {
    if (int suits = core.SuitComparer().Compare(left.suit, right.suit)) return suits < 0;
    int ranks = core.RankComparer().Compare(left.rank, right.rank);
    // The rule turns only the ranks around: low first gives 2, 5, queen; high first gives queen,
    // 5, 2.
    return sortingRule == CardSortingRule::LowFirst ? ranks < 0 : ranks > 0;
  });
  return cards;
}

}  // namespace game
