/*
 * Reads and writes cards as two-character codes, and finds and removes cards in a hand. The
 * position of a character in the two code strings is the numeric value of its enumerator, so the
 * strings and the enums must change together.
 */
#include "bots/library/card.h"

#include <algorithm>
#include <stdexcept>

namespace bots {
namespace {

// Each character stands at the number of its rank or suit.
constexpr std::string_view rankCodes = "0123456789TJQKALHEWR";
constexpr std::string_view suitCodes = "UCDSHJ";

char ToUpper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; }

// Lower case is accepted: 'q' is found at place 12, the queen. An unknown character throws.
Rank ReadRank(char code) {
  const auto place = rankCodes.find(ToUpper(code));
  if (place == std::string_view::npos) throw std::invalid_argument(std::string("Not a card rank: ") + code);
  return static_cast<Rank>(place);
}

// Unlike a rank, an unreadable suit doesn't throw but becomes Unknown, so "5X" is a five of no
// known suit.
Suit ReadSuit(char code) {
  const auto place = suitCodes.find(ToUpper(code));
  return place == std::string_view::npos ? Suit::Unknown : static_cast<Suit>(place);
}

char Write(Rank rank) {
  const auto number = static_cast<std::size_t>(rank);
  return number < rankCodes.size() ? rankCodes[number] : std::to_string(number).front();
}

auto Is(Suit suit, Rank rank) {
  return [=](const Card& card) { return card.suit == suit && card.rank == rank; };
}

}  // namespace

Card::Card(std::string_view code) {
  if (code.size() != 2) throw std::invalid_argument("Card string must be exactly two characters long");
  rank = ReadRank(code[0]);
  suit = ReadSuit(code[1]);
}

std::string Card::ToString() const { return {Write(rank), suitCodes.at(static_cast<std::size_t>(suit))}; }

// "THAS" becomes two cards, and an empty string an empty hand. An odd length throws before
// anything is read.
Hand::Hand(std::string_view serializedCards) {
  if (serializedCards.size() % 2 != 0) {
    throw std::invalid_argument("Serialized cards must contain an even number of characters");
  }
  reserve(serializedCards.size() / 2);
  for (std::size_t i = 0; i < serializedCards.size(); i += 2) emplace_back(serializedCards.substr(i, 2));
}

bool Hand::ContainsSuitAndRank(Suit suit, Rank rank) const { return std::ranges::any_of(*this, Is(suit, rank)); }

// Removes only the first match, so of several identical cards, such as hidden ones, one goes per
// call.
bool Hand::RemoveSuitRank(Suit suit, Rank rank) {
  const auto found = std::ranges::find_if(*this, Is(suit, rank));
  if (found == end()) return false;
  erase(found);
  return true;
}

// Cards that aren't in the hand are passed over silently.
Hand& Hand::RemoveCards(CardView cards) {
  for (const Card& card : cards) RemoveCard(card);
  return *this;
}

std::string Hand::ToString() const {
  std::string text;
  for (const Card& card : *this) text += card.ToString();
  return text;
}

}  // namespace bots
