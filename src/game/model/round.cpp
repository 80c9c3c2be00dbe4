/*
 * Finds what belongs to a seat and gives a new round its first entries. The single lookups hand
 * out pointers into the lists themselves, null when the seat or the list isn't there, so growing
 * or clearing a list leaves earlier pointers dangling.
 */
#include "game/model/round.h"

#include <algorithm>
#include <utility>

namespace game {
namespace {

// Of contracts, plays and hands alike: whose seat it is.
template <class List>
auto* OfSeat(List& list, std::int32_t seat) {
  auto found = std::ranges::find(list, seat, [](auto& item) { return item.seat; });
  return found == list.end() ? nullptr : &*found;
}

}  // namespace

const Contract* Auction::GetContract(std::int32_t seat) const { return OfSeat(contracts, seat); }

// Gives copies, in the order of bidding rather than that of the seats asked for.
std::vector<Contract> Auction::GetContracts(std::span<const std::int32_t> seats) const {
  std::vector<Contract> theirs;
  for (auto& contract : contracts)
    if (std::ranges::find(seats, contract.seat) != seats.end()) theirs.push_back(contract);
  return theirs;
}

const Play* Trick::GetPlay(std::int32_t seat) const { return OfSeat(plays, seat); }

Round::Round(game::Deck deck, std::vector<Hand> hands, std::int32_t dealer, std::int32_t turn) {
  std::vector<Trick> tricks;
  // Has to come before the deck is moved away; 52 cards make room for 13 tricks.
  tricks.reserve(deck.cards.size() / 4);
  Set("deck", std::move(deck));
  Set("hands", std::move(hands));
  Set("dealer", dealer);
  Set("turn", turn);
  // Set while still empty, because GameLoader dereferences Tricks() without asking.
  Set("tricks", std::move(tricks));
}

Hand* Round::GetHand(std::int32_t seat) const {
  auto* hands = Hands();
  return hands ? OfSeat(*hands, seat) : nullptr;
}

const Contract* Round::GetContract(std::int32_t seat) const {
  auto* auction = Auction();
  return auction ? auction->GetContract(seat) : nullptr;
}

}  // namespace game
