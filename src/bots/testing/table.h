#pragma once

#include <array>

#include "bots/library/spades_bot.h"

namespace bots::testing {

// A Spades table without the card game: deals, knows what is legal, and asks as the game asks. Seats that have not bid
// look like nils, and each seat has seen only the cards that it played itself.
class Table {
 public:
  explicit Table(unsigned seed, int dealer = 0);

  SpadesBot::BidState BidQuestion(int seat) const;
  SpadesBot::CardState CardQuestion() const;  // for the seat whose turn it is
  void Bid(int seat, int bid) { players_[At(seat)].bid = bid; }
  void Play(const Card& card);

  int Dealer() const { return dealer_; }
  bool IsOver() const { return tricksPlayed_ == 13; }
  const PlayerBase& Player(int seat) const { return players_[At(seat)]; }
  int Points(int team) const;  // of this round: 10 a trick bid, 1 a bag, 100 a nil

 private:
  static std::size_t At(int seat) { return static_cast<std::size_t>(seat); }
  std::vector<PlayerBase> SeenFrom(int seat) const;
  Cards LegalCards() const;
  int TrickWinner() const;
  void FinishTrick();

  SpadesOptions options_;
  std::vector<PlayerBase> players_;
  std::array<Cards, 4> seen_;  // what each seat has played
  Cards trick_;
  int dealer_;
  int leader_;
  int seatInTurn_;
  int tricksPlayed_ = 0;
  bool spadesBroken_ = false;
};

}  // namespace bots::testing
