#pragma once
#include <cstddef>
#include <memory>

#include "game/model/round.h"

namespace game {

// A sum over the first rounds of a game, which is asked for again and again while the game grows. Only the last round
// of a game ever changes or gives way to another, so each one before it is added just once.
template <class TSum>
class PastRounds {
 public:
  // Add(sum, round) adds one round.
  template <class Add>
  const TSum& SumOf(const GameModel::RoundList& rounds, std::size_t count, Add add) {
    bool goesOn = count_ <= count && (count_ == 0 || rounds.at(count_ - 1) == last_.lock());
    if (!goesOn) *this = {};
    for (; count_ < count; ++count_) {
      add(sum_, *rounds.at(count_));
      last_ = rounds.at(count_);
    }
    return sum_;
  }

 private:
  TSum sum_{};
  std::size_t count_ = 0;
  std::weak_ptr<const Round> last_;
};

}  // namespace game
