#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <utility>

#include "game/kernel/game.h"
#include "game/model/round.h"
#include "game/persistence/data_strings.h"

namespace game::testing {

using Bids = std::array<Bid, Players::PlayerCount>;
using TrickCounts = std::array<std::int32_t, Players::PlayerCount>;

// Adds whole tricks, as many to each seat as told.
inline void Take(Round& round, const TrickCounts& counts) {
  for (auto taker : Players::Seats)
    for (int i = 0; i < counts.at(taker); ++i) {
      auto& trick = round.Tricks()->emplace_back();
      auto seat = taker;
      for (Card card : CardsFromDataString("AH2H3H4H")) {
        trick.Add({seat, card});
        seat = Players::LeftHandSeat(seat);
      }
    }
}

// Adds a round as it stands after these bids and tricks.
inline Round& AddRound(Game& game, const Bids& bids, const TrickCounts& counts = {}) {
  GameModel model(*game.model);
  if (!model.Rounds()) model.SetRounds({});
  auto& round = *model.Rounds()->emplace_back(std::make_shared<Round>(Deck::CreateUspcc(), std::vector<Hand>(), 0, 1));
  Auction auction;
  for (auto seat : Players::Seats) auction.Add({seat, bids.at(seat)});
  round.SetAuction(std::move(auction));
  Take(round, counts);
  return round;
}

}  // namespace game::testing
