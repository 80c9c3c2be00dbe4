#pragma once
#include <algorithm>
#include <array>
#include <initializer_list>
#include <utility>

#include "game/kernel/card.h"

namespace game {

// The place of each suit or rank in an order; the comparers below give -1, 0 or 1 by it.
template <class T>
class OrderTable {
 public:
  OrderTable(std::initializer_list<std::pair<T, int>> places) {
    for (auto [item, place] : places) Set(item, place);
  }
  void Set(T item, int place) { places_.at(static_cast<std::size_t>(item)) = place; }

  int operator[](T item) const { return places_.at(static_cast<std::size_t>(item)); }
  int Compare(T left, T right) const {
    int l = (*this)[left], r = (*this)[right];
    return (l > r) - (l < r);
  }

 private:
  std::array<int, 14> places_{};
};

class RankComparer {
 public:
  explicit RankComparer(const OrderTable<Rank>& rankOrder) : rankOrder_(rankOrder) {}
  int Compare(Rank left, Rank right) const { return rankOrder_.Compare(left, right); }

 private:
  OrderTable<Rank> rankOrder_;
};

class SuitComparer {
 public:
  explicit SuitComparer(const OrderTable<Suit>& suitOrder) : suitOrder_(suitOrder) {}
  int Compare(Suit left, Suit right) const { return suitOrder_.Compare(left, right); }

 private:
  OrderTable<Suit> suitOrder_;
};

// By suit first, then by rank.
class CardComparer {
 public:
  CardComparer(const OrderTable<Rank>& ranks, const OrderTable<Suit>& suitOrder) : ranks_(ranks), suits_(suitOrder) {}
  int Compare(Card left, Card right) const {
    int suits = suits_.Compare(left.suit, right.suit);
    return suits ? suits : ranks_.Compare(left.rank, right.rank);
  }

 private:
  RankComparer ranks_;
  SuitComparer suits_;
};

}  // namespace game
