#pragma once
#include <string_view>
#include <vector>

#include "game/app/settings.h"
#include "game/kernel/interfaces.h"
#include "game/vocabulary.h"

namespace game {

struct CardSortingRuleHelper {
  static std::string_view ToAnalyticsString(CardSortingRule sortingRule) {
    return sortingRule == CardSortingRule::HighFirst ? "high_first" : "low_first";
  }
};

// Lays out a hand as the player likes it: by suit, spades last, and in each suit by rank.
class HandSortingAddOn : public IAddOn {
 public:
  HandSortingAddOn(const Game& game, const ISettings& settings) : game_(game), settings_(settings) {}

  CardSortingRule GetCardSortingRule() const { return settings_.CardSortingRule(); }
  std::vector<Card> Sort(std::vector<Card> cards) const { return Sort(std::move(cards), GetCardSortingRule()); }
  std::vector<Card> Sort(std::vector<Card> cards, CardSortingRule sortingRule) const;

 private:
  const Game& game_;
  const ISettings& settings_;
};

}  // namespace game
