/*
 * Ranks cards and suits for comparison, and turns cards and seats into short text.
 */
#include "game/utils.h"

#include <array>
#include <stdexcept>

namespace game {

RankComparer Utils::RankOrder() {
  // The ace is 1 in the enum but weighs 14 here, one above the king's 13.
  RankComparer order{{Rank::Ace, 14}};
  for (int rank = 2; rank <= 13; ++rank) order.Set(static_cast<Rank>(rank), rank);
  return order;
}

SuitComparer Utils::SuitOrder() {
  return {{Suit::Diamonds, 1}, {Suit::Clubs, 2}, {Suit::Hearts, 3}, {Suit::Spades, 4}};
}

std::string Utils::CardToDebugString(Card card) {
  static constexpr std::array<std::string_view, 4> suitSymbols{"♥", "♣", "♦", "♠"};
  auto rank = static_cast<std::size_t>(card.rank), suit = static_cast<std::size_t>(card.suit);
  // The enums count from 1 and the tables from 0: rank 1 gives A, 10 gives T and 13 gives K.
  if (rank < 1 || rank > 13 || suit < 1 || suit > 4) throw std::out_of_range("no such card");
  return std::string(1, "A23456789TJQK"[rank - 1]).append(suitSymbols[suit - 1]);
}

std::string_view Utils::SeatToStr(std::int32_t seat) {
  static constexpr std::array<std::string_view, 4> names{"Player", "Left", "Top", "Right"};
  return seat >= 0 && seat < 4 ? names[static_cast<std::size_t>(seat)] : "Error";
}

}  // namespace game
