#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "game/kernel/game.h"
#include "game/model/results.h"

namespace meta {

// What achievements look at when a round or a game is over.

// What a seat, or a team as if it were one player, promised and took.
struct Contracted {
  std::int32_t bid = NoBid;
  std::int32_t tricks = 0;
  bool isBlind = false;

  bool MadeNil() const { return bid == 0 && tricks == 0; }
  bool MadeExactly() const { return tricks == bid; }
  bool Missed() const { return tricks < bid; }

  static constexpr std::int32_t NoBid = -1;  // in the tutorial
};

struct RoundRecord {
  Contracted player{};
  Contracted partner{};
  Contracted we{};
  Contracted they{};
  std::int32_t ourBags = 0;
  // Without scoring there are none.
  std::int32_t ourScore = 0;
  std::int32_t theirScore = 0;
  std::int32_t ourBagPenalty = 0;
};

struct GameRecord {
  GameRecord() = default;
  GameRecord(const game::Game& game, const game::GameResult& result);

  std::vector<RoundRecord> rounds;  // all that are finished
  bool hasWinner = false;
  bool isWon = false;

  bool isScored = false;
  std::int32_t ourTotal = 0;
  std::int32_t theirTotal = 0;
  std::int32_t ourBags = 0;

  std::shared_ptr<const game::Config> config;
  std::optional<float> matchLength;  // in seconds, where it was measured
};

}  // namespace meta
