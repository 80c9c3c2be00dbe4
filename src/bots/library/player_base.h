#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "bots/library/card.h"

namespace bots {

// One seat as a bot sees it. Cards are card codes in a row; a hidden hand is one "0U" per card.
struct PlayerBase {
  PlayerBase() = default;
  PlayerBase(const PlayerBase& player, bool canSeeHand);

  bool IsActivelyPlaying() const { return bid != -3 && !folded; }

  int bid = 0;
  std::vector<int> bidHistory;  // of all rounds, if the question is about a bid
  std::string cardsTaken;
  bool folded = false;
  std::int64_t gameScore = 0;
  Suit goodSuit = Suit::Unknown;
  std::string hand;
  int handScore = 0;  // tricks taken this round
  std::vector<PlayedCard> playedCards;
  int seat = 0;
  std::vector<Suit> voidSuits;
};

}  // namespace bots
