#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string_view>
#include <utility>

#include "game/kernel/game.h"
#include "game/model/round.h"
#include "game/persistence/data_strings.h"

namespace game::testing {

using Bids = std::array<Bid, Players::PlayerCount>;
using TrickCounts = std::array<std::int32_t, Players::PlayerCount>;

// The cards in the order of play: TrickOf(1, "KDAD2S").
inline Trick TrickOf(std::int32_t leader, std::string_view cards) {
  Trick trick;
  for (Card card : CardsFromDataString(cards)) {
    trick.Add({leader, card});
    leader = Players::LeftHandSeat(leader);
  }
  return trick;
}

// Adds whole tricks, as many to each seat as told.
inline void Take(Round& round, const TrickCounts& counts) {
  for (auto seat : Players::Seats)
    for (int i = 0; i < counts.at(seat); ++i) round.Tricks()->push_back(TrickOf(seat, "AH2H3H4H"));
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
