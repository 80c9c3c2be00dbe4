/*
 * Decides who deals and turns a deck into four hands. The normal dealer draws the first dealer
 * from the game's seed, reads later ones from the last round in the model, and deals card by card;
 * FromHands runs the same walk backwards to build a deck for wanted hands. The tutorial's dealer
 * cuts the deck into quarters instead. The dealer of the onboarding bank follows the bank's
 * position, and leaves the turn to a normal dealer once the bank is used up.
 */
#include "game/deal/dealer.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <stdexcept>

#include "base/seeded_random.h"
#include "game/app/game_config.h"
#include "game/deal/round_seed_provider.h"
#include "game/kernel/game.h"
#include "game/model/round.h"

namespace game {
namespace {

// Puts each hand at the index of its seat, which lets the dealers below use a seat as an index.
std::vector<Hand> EmptyHands(const Deck& deck) {
  std::vector<Hand> hands(Players::PlayerCount);
  for (auto seat : Players::Seats) {
    hands[seat].seat = seat;
    hands[seat].cards.reserve(deck.cards.size() / hands.size());
  }
  return hands;
}

}  // namespace

std::int32_t DealerAddOn::FirstDealer() const {
  // A new generator for each call, so the same seed names the same seat however often it is asked.
  return base::SeededRandom(GameConfig(game_.config).Seed()).Next(0, Players::PlayerCount);
}

std::int32_t DealerAddOn::GetDealer() const {
  auto* rounds = GameModel(*game_.model).Rounds();
  return rounds && !rounds->empty() ? Players::LeftHandSeat(rounds->back()->Dealer()) : FirstDealer();
}

std::vector<Hand> DealerAddOn::Deal(std::int32_t dealer, const Deck& deck) const {
  auto hands = EmptyHands(deck);
  auto seat = dealer;
  // The seat moves before the card is given: the first card goes to the dealer's left, and the
  // dealer gets the fourth.
  for (Card card : deck.cards) hands.at(seat = Players::LeftHandSeat(seat)).cards.push_back(card);
  return hands;
}

Deck DealerAddOn::FromHands(const Deck& pile, const std::vector<Hand>& hands, std::int32_t dealer) {
  std::array<const Hand*, Players::PlayerCount> given{};
  // The hands may come in any order, since their seat field places them. A seat outside the table
  // makes at() throw.
  for (auto& hand : hands) given.at(hand.seat) = &hand;
  if (std::ranges::count(given, nullptr)) throw std::invalid_argument("a seat without a hand");

  auto isGiven = [&](Card card) {
    return std::ranges::any_of(hands, [&](auto& hand) { return std::ranges::count(hand.cards, card) > 0; });
  };
  std::vector<Card> rest;
  std::ranges::remove_copy_if(pile.cards, std::back_inserter(rest), isGiven);

  // Four passes of a quarter each: the seat moves on with every card, so it meets each place of its hand once.
  Deck deck;
  auto next = rest.begin();
  auto seat = dealer;
  // With 52 cards a quarter is 13. Place 0 comes up at i = 0, 13, 26 and 39, where the seat is 1,
  // 2, 3 and 4 steps left of the dealer. This works because 13 and 4 share no factor.
  for (int i = 0, quarter = pile.Size() / Players::PlayerCount; i < quarter * Players::PlayerCount; ++i) {
    // The same step as in Deal, so card i goes back to the seat it was picked for. The hand's
    // order changes, though: the first seat gets its places 0, 4, 8, 12, 3 and so on.
    auto& hand = *given.at(seat = Players::LeftHandSeat(seat));
    if (i % quarter < hand.Size())
      deck.cards.push_back(hand.cards[i % quarter]);
    else if (next != rest.end())
      deck.cards.push_back(*next++);
    else
      throw std::invalid_argument("the pile is too small for these hands");
  }
  return deck;
}

std::vector<Hand> OnboardingDealerAddOn::Deal(std::int32_t, const Deck& deck) const {
  auto hands = EmptyHands(deck);
  auto card = deck.cards.begin();
  for (auto& hand : hands) {
    auto quarter = deck.Size() / Players::PlayerCount;
    hand.cards.assign(card, card + quarter);
    card += quarter;
  }
  return hands;
}

std::int32_t OnboardingSeedBankDealerAddOn::GetOnboardingIndexDealer() const {
  return seeds_.DealerIdx() % Players::PlayerCount;
}

std::int32_t OnboardingSeedBankDealerAddOn::GetDealer() const {
  auto* rounds = GameModel(*game_.model).Rounds();
  // Without a round in the model there is no last dealer to move on from, so the bank's index
  // decides even if the bank is finished.
  return rounds && !rounds->empty() && seeds_.IsFinished() ? dealer_.GetDealer() : GetOnboardingIndexDealer();
}

}  // namespace game
