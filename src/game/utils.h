#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/seeded_random.h"
#include "game/kernel/card.h"
#include "game/kernel/comparers.h"

namespace game {

struct Utils {
  // The same seed and list always give the same order; stored positions rely on every single draw.
  template <class T>
  static void Shuffle(std::vector<T>& list, base::SeededRandom& random) {
    for (auto i = static_cast<std::int32_t>(list.size()); i >= 2; --i)
      std::swap(list[static_cast<std::size_t>(i - 1)], list[static_cast<std::size_t>(random.Next(0, i))]);
  }

  // Ace high; diamonds, clubs, hearts, spades.
  static RankComparer RankOrder();
  static SuitComparer SuitOrder();
  static CardComparer StandardCardComparer() { return {RankOrder(), SuitOrder()}; }

  static std::string CardToDebugString(Card card);  // T♠
  static std::string_view SeatToStr(std::int32_t seat);
  static std::string_view ToOnOffString(bool value) { return value ? "On" : "Off"; }
  static std::string_view ToDifficultyString(bool hardMode) { return hardMode ? "hard" : "medium"; }
};

}  // namespace game
