#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <optional>
#include <string>

#include "base/record.h"

namespace game {

// Where a running game lies in the save. Rounds and tricks count from one.
struct GameSaveKeys {
  static constexpr auto ConfigKey = "config";
  static constexpr auto BankIndexKey = "bank_index";
  static constexpr auto PlayedCardsUsedKey = "played_cards_used";

  static std::string RoundKey(std::int32_t round) { return "game_round_" + std::to_string(round); }
  static std::string TurnKey(std::int32_t round) { return RoundKey(round) + "_turn"; }
  static std::string AuctionKey(std::int32_t round) { return RoundKey(round) + "_auction"; }
  static std::string SelectedBidKey(std::int32_t round) { return RoundKey(round) + "_selected_bid"; }
  static std::string ReplayRoundKey(std::int32_t round) { return RoundKey(round) + "played_cards_used"; }
  static std::string TrickKey(std::int32_t round, std::int32_t trick) {
    return RoundKey(round) + "_trick_" + std::to_string(trick);
  }
};

// Hands are never saved: the same deck dealt by the same dealer gives them again.
struct SavedDeal {
  std::optional<std::string> seed;
  std::optional<std::string> deck;  // when it has no seed
  std::optional<std::string> dealer;

  static constexpr base::Dialect dialect{.nulls = base::Dialect::LeftOut};
};
BOOST_DESCRIBE_STRUCT(SavedDeal, (), (seed, deck, dealer))

}  // namespace game
