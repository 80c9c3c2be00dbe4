#pragma once
#include <array>
#include <initializer_list>
#include <utility>

#include "game/kernel/card.h"

namespace game {

// Compares suits or ranks by the place that each has in an order: -1, 0 or 1.
template <class T>
class OrderComparer {
 public:
  OrderComparer(std::initializer_list<std::pair<T, int>> places) {
    for (auto [item, place] : places) Set(item, place);
  }
  void Set(T item, int place) { places_.at(static_cast<std::size_t>(item)) = place; }

  int Compare(T left, T right) const {
    int l = places_.at(static_cast<std::size_t>(left)), r = places_.at(static_cast<std::size_t>(right));
    return (l > r) - (l < r);
  }

 private:
  std::array<int, 14> places_{};
};
using RankComparer = OrderComparer<Rank>;
using SuitComparer = OrderComparer<Suit>;

// By suit first, then by rank.
class CardComparer {
 public:
  CardComparer(const RankComparer& ranks, const SuitComparer& suits) : ranks_(ranks), suits_(suits) {}
  int Compare(Card left, Card right) const {
    int suits = suits_.Compare(left.suit, right.suit);
    return suits ? suits : ranks_.Compare(left.rank, right.rank);
  }

 private:
  RankComparer ranks_;
  SuitComparer suits_;
};

}  // namespace game
