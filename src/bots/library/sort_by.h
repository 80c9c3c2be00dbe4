#pragma once

#include <algorithm>

namespace bots {

// A stable sort for a handful of cards: it needs no buffer.
template <class List, class Key>
void SortBy(List& list, Key key) {
  for (auto next = list.begin(); next != list.end(); ++next) {
    const auto place = std::ranges::upper_bound(list.begin(), next, key(*next), {}, key);
    std::rotate(place, next, next + 1);
  }
}

}  // namespace bots
