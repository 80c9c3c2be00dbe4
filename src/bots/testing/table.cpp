/*
 * Deals a seeded round and carries it through thirteen tricks for tests of the bots. Questions
 * copy the seats as they stand, so bids have to be entered before the first CardQuestion. Each
 * turn is then a CardQuestion followed by Play, which moves the turn on and closes the trick after
 * the fourth card. Tricks are kept in play order, so seats and trick positions are converted
 * through the leader.
 */
#include "bots/testing/table.h"

#include <random>

namespace bots::testing {
namespace {

SpadesOptions HouseRules() {
  SpadesOptions options;
  options.isTwoTeams = true;
  return options;
}

Cards Shuffled(unsigned seed) {
  Cards deck = BuildDeck(DeckType::Std52Card);
  std::mt19937 random(seed);
  // The standard fixes the numbers of mt19937 but not how std::shuffle uses them, so the swaps are
  // written out and a seed deals the same cards with any library.
  for (std::size_t left = deck.size(); left > 1; --left) std::swap(deck[left - 1], deck[random() % left]);
  return deck;
}

}  // namespace

Table::Table(unsigned seed, int dealer)
    : options_(HouseRules()), players_(4), dealer_(dealer), leader_((dealer + 1) % 4), seatInTurn_(leader_) {
  const Cards deck = Shuffled(seed);
  for (int seat = 0; seat < 4; ++seat) {
    players_[At(seat)].seat = seat;
    players_[At(seat)].hand = Hand(CardView(deck).subspan(At(seat) * 13, 13)).ToString();
  }
}

std::vector<PlayerBase> Table::SeenFrom(int seat) const {
  std::vector<PlayerBase> players;
  for (const PlayerBase& player : players_) players.emplace_back(player, player.seat == seat);
  return players;
}

SpadesBot::BidState Table::BidQuestion(int seat) const {
  SpadesBot::BidState state;
  state.options = options_;
  state.players = SeenFrom(seat);
  state.player = players_[At(seat)];
  state.trumpSuit = Suit::Spades;
  state.dealerSeat = dealer_;
  state.hand = Hand(state.player.hand);
  // The two bids of a team may not exceed 13 together: after a 4 from the partner, 0 to 9 remain.
  const int most = 13 - players_[At((seat + 2) % 4)].bid;
  for (int tricks = 0; tricks <= most; ++tricks) state.legalBids.push_back(SpadesBid(tricks, false, false));
  return state;
}

SpadesBot::CardState Table::CardQuestion() const {
  SpadesBot::CardState state;
  state.options = options_;
  state.players = SeenFrom(seatInTurn_);
  state.player = players_[At(seatInTurn_)];
  state.trumpSuit = Suit::Spades;
  state.cardsPlayed = seen_[At(seatInTurn_)];
  state.legalCards = LegalCards();
  state.trick = trick_;
  if (!trick_.empty()) {
    const int winner = TrickWinner();
    // With seat 3 leading and seat 1 winning, (1 - 3 + 4) % 4 = 2, the third card; adding 4 keeps
    // the index from going negative.
    state.cardTakingTrick = trick_[At((winner - leader_ + 4) % 4)];
    state.trickTaker = state.players[At(winner)];
    state.isPartnerTakingTrick = winner % 2 == seatInTurn_ % 2;
  }
  return state;
}

Cards Table::LegalCards() const {
  const Hand hand(players_[At(seatInTurn_)].hand);
  const auto keep = [&](auto test) {
    Cards cards;
    std::ranges::copy_if(hand, std::back_inserter(cards), test);
    // A seat with no card that passes the test may play anything: it lacks the suit led, or holds
    // nothing but spades.
    return cards.empty() ? Cards(hand) : cards;
  };
  if (!trick_.empty()) return keep([&](const Card& card) { return card.suit == trick_.front().suit; });
  return spadesBroken_ ? Cards(hand) : keep([](const Card& card) { return card.suit != Suit::Spades; });
}

int Table::TrickWinner() const { return (leader_ + SpadesBot(options_, Suit::Spades).TrickHighCardIndex(trick_)) % 4; }

void Table::Play(const Card& card) {
  PlayerBase& player = players_[At(seatInTurn_)];
  Hand hand(player.hand);
  if (!hand.RemoveCard(card)) throw std::logic_error("Not in hand: " + card.ToString());
  player.hand = hand.ToString();
  seen_[At(seatInTurn_)].push_back(card);
  spadesBroken_ |= card.suit == Suit::Spades;
  trick_.push_back(card);
  if (card.suit != trick_.front().suit) player.voidSuits.push_back(trick_.front().suit);
  seatInTurn_ = (seatInTurn_ + 1) % 4;
  if (trick_.size() == 4) FinishTrick();
}

void Table::FinishTrick() {
  const int winner = TrickWinner();
  const Card high = trick_[At((winner - leader_ + 4) % 4)];
  for (int i = 0; i < 4; ++i) players_[At((leader_ + i) % 4)].playedCards.emplace_back(high, trick_[At(i)]);
  players_[At(winner)].handScore++;
  players_[At(winner)].cardsTaken += Hand(trick_).ToString();
  trick_.clear();
  leader_ = seatInTurn_ = winner;
  ++tricksPlayed_;
}

int Table::Points(int team) const {
  int bid = 0;
  int taken = 0;
  int points = 0;
  for (const int seat : {team, team + 2}) {
    const PlayerBase& player = Player(seat);
    if (player.bid == 0) points += player.handScore == 0 ? 100 : -100;
    bid += player.bid;
    taken += player.handScore;
  }
  // Bids of 0 and 4 that take 1 and 4 tricks score -100 for the failed nil and 40 + 1 for the
  // rest, -59 in all, because a nil's tricks count towards the team's bid.
  return points + (taken >= bid ? 10 * bid + taken - bid : -10 * bid);
}

}  // namespace bots::testing
