/*
 * Writes cards, plays, tricks, bids and auctions as short texts and reads them back. Larger texts
 * are built from smaller ones: an auction is a list of contracts joined by commas, a contract a
 * seat letter, a colon and a number. Reading takes them apart in the same steps, and an error
 * thrown at any level ends the whole reading. The texts for people go one way only.
 */
#include "game/persistence/data_strings.h"

#include <algorithm>
#include <boost/algorithm/string/classification.hpp>
#include <boost/algorithm/string/join.hpp>
#include <boost/algorithm/string/split.hpp>
#include <boost/algorithm/string/trim.hpp>
#include <boost/lexical_cast/try_lexical_convert.hpp>
#include <boost/range/adaptor/transformed.hpp>
#include <stdexcept>

#include "game/kernel/players.h"
#include "game/utils.h"

namespace game {
namespace {

// A letter's place plus one is the number of its Rank, so the order here must match the
// enumeration: T stands at index 9 and is rank 10. One letter for the ten keeps a card at two
// characters, on which CardsFromDataString relies.
constexpr std::string_view rankLetters = "A23456789TJQK";
// Tied to Suit in the same way, from H as 1 to S as 4.
constexpr std::string_view suitLetters = "HCDS";

template <class TList, class TWrite>
std::string Join(const TList& list, const char* separator, TWrite write) {
  return boost::algorithm::join(list | boost::adaptors::transformed(write), separator);
}

template <class TRead>
auto Split(std::string_view text, TRead read) {
  std::vector<decltype(read(text))> items;
  // An empty text gives an empty list, and a comma at the end adds nothing: "s:3," holds one item.
  // An empty piece elsewhere, as in "s:3,,w:0", does reach the reader, which throws for want of a
  // seat.
  while (!text.empty()) {
    auto comma = text.find(',');
    items.push_back(read(text.substr(0, comma)));
    text = comma == text.npos ? std::string_view() : text.substr(comma + 1);
  }
  return items;
}

// "w:QS" is what West did.
struct SeatAndText {
  std::int32_t seat;
  std::string_view text;
};
// The text in the result is a view into the argument and mustn't outlive it. Only the first colon
// divides.
SeatAndText SplitSeat(std::string_view text) {
  auto colon = text.find(':');
  if (colon == text.npos) throw std::invalid_argument("no seat in '" + std::string(text) + "'");
  return {SeatFromDataString(text.substr(0, colon)), text.substr(colon + 1)};
}

std::string SeatPrefix(std::int32_t seat) { return {Players::SeatLetter(seat), ':'}; }

}  // namespace

std::string ToDataString(Card card) {
  // A rank or suit of 0 wraps round to a huge index, for which at() throws.
  return {rankLetters.at(static_cast<std::size_t>(card.rank) - 1),
          suitLetters.at(static_cast<std::size_t>(card.suit) - 1)};
}

std::string ToDataString(const std::vector<Card>& cards) {
  return Join(cards, "", [](Card card) { return ToDataString(card); });
}

std::string ToDataString(const Play& play) { return SeatPrefix(play.seat) + ToDataString(play.card); }

std::string ToDataString(const Trick& trick) {
  // The lambda is needed because ToDataString is overloaded, and Join couldn't deduce which one a
  // bare name means.
  return Join(trick.plays, ",", [](auto& play) { return ToDataString(play); });
}

std::string ToDataString(const Contract& contract) {
  return SeatPrefix(contract.seat) + (contract.bid.IsBlind() ? "-" : "") + std::to_string(contract.bid.Value());
}

std::string ToDataString(const Auction& auction) {
  return Join(auction.contracts, ",", [](auto& contract) { return ToDataString(contract); });
}

std::int32_t SeatFromDataString(std::string_view text) {
  if (text.empty()) throw std::invalid_argument("a seat is missing");
  // Only the first letter counts, so "west" reads like "w".
  auto found = std::ranges::find(Players::Seats, text.front(), Players::SeatLetter);
  return found == Players::Seats.end() ? Players::SouthSeat : *found;
}

Card CardFromDataString(std::string_view text) {
  if (text.size() < 2) throw std::invalid_argument("no card in '" + std::string(text) + "'");
  auto rank = rankLetters.find(text.at(0));
  auto suit = suitLetters.find(text.at(1));
  // For "QS" the places are 11 and 3, which give rank 12 and suit 4. Characters after the second
  // are ignored.
  return {suit == text.npos ? Suit::Spades : static_cast<Suit>(suit + 1),
          rank == text.npos ? Rank::Ace : static_cast<Rank>(rank + 1)};
}

std::vector<Card> CardsFromDataString(std::string_view text) {
  // With an even length, each piece cut below has its two characters.
  if (text.size() % 2) throw std::invalid_argument("half a card in '" + std::string(text) + "'");
  std::vector<Card> cards;
  cards.reserve(text.size() / 2);
  for (std::size_t i = 0; i < text.size(); i += 2) cards.push_back(CardFromDataString(text.substr(i, 2)));
  return cards;
}

Play PlayFromDataString(std::string_view text) {
  auto [seat, card] = SplitSeat(text);
  return {seat, CardFromDataString(card)};
}

Trick TrickFromDataString(std::string_view text) { return {Split(text, PlayFromDataString)}; }

Contract ContractFromDataString(std::string_view text) {
  auto [seat, number] = SplitSeat(text);
  // The minus is a mark for blind and not a sign, since -0 as a number would lose it. In "n:-3" it
  // has no effect, because Bid drops the blindness of anything but a nil.
  bool isBlind = number.starts_with('-');
  std::int32_t value = 0;
  if (isBlind) number.remove_prefix(1);
  // The conversion fails on an empty text, on stray characters and on numbers too large for an
  // int32. The test for negatives catches "--3", which is still -3 once its mark is gone.
  if (!boost::conversion::try_lexical_convert(number, value) || value < 0)
    throw std::invalid_argument("no bid in '" + std::string(text) + "'");
  return {seat, Bid(value, isBlind)};
}

Auction AuctionFromDataString(std::string_view text) { return {Split(text, ContractFromDataString)}; }

std::string_view SeatToFullName(std::int32_t seat) {
  static constexpr std::array<std::string_view, 4> names{"South", "West", "North", "East"};
  return seat >= 0 && seat < 4 ? names[static_cast<std::size_t>(seat)] : "";
}

std::string ToAnalyzingString(Card card) { return Utils::CardToDebugString(card); }

std::string ToAnalyzingString(const std::vector<Card>& cards) { return Join(cards, ", ", Utils::CardToDebugString); }

std::string ToAnalyzingString(const Play& play) {
  return std::string(SeatToFullName(play.seat)) + ":" + ToAnalyzingString(play.card);
}

std::string ToAnalyzingString(const Trick& trick) {
  return Join(trick.plays, ", ", [](auto& play) { return ToAnalyzingString(play); });
}

std::string ToAnalyzingString(const Hand& hand, bool vertical) {
  return std::string(SeatToFullName(hand.seat)) +
         (vertical ? "\n" + Join(hand.cards, "\n", Utils::CardToDebugString) : ": " + ToAnalyzingString(hand.cards));
}

std::string SeedBankIndicesToString(const SeedBankIndices& indices) {
  return Join(indices, ":", [](std::int32_t index) { return std::to_string(index); });
}

SeedBankIndices SeedBankIndicesFromString(std::string_view text) {
  std::vector<std::string> parts;
  boost::split(parts, text, boost::is_any_of(":"));
  SeedBankIndices indices{};
  // It is all or nothing: one part too few, or one that isn't a number, discards the others as
  // well. "3:x:17:5" gives four zeros, whereas "3:-2:17:5" only has its second position raised to
  // 0.
  if (parts.size() != indices.size()) return {};
  for (std::size_t i = 0; i < indices.size(); ++i) {
    // Trimmed first, because the conversion doesn't accept blanks around a number.
    if (!boost::conversion::try_lexical_convert(boost::trim_copy(parts[i]), indices[i])) return {};
    indices[i] = std::max(indices[i], 0);
  }
  return indices;
}

}  // namespace game
