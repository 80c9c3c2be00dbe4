#include "game/persistence/data_strings.h"

#include <algorithm>
#include <boost/algorithm/string/classification.hpp>
#include <boost/algorithm/string/join.hpp>
#include <boost/algorithm/string/split.hpp>
#include <boost/algorithm/string/trim.hpp>
#include <boost/lexical_cast/try_lexical_convert.hpp>
#include <stdexcept>

namespace game {
namespace {

constexpr std::string_view RankLetters = "A23456789TJQK";
constexpr std::string_view SuitLetters = "HCDS";

}  // namespace

std::string ToDataString(Card card) {
  return {RankLetters.at(static_cast<std::size_t>(card.rank) - 1),
          SuitLetters.at(static_cast<std::size_t>(card.suit) - 1)};
}

std::string ToDataString(const std::vector<Card>& cards) {
  std::string text;
  for (Card card : cards) text += ToDataString(card);
  return text;
}

Card CardFromDataString(std::string_view text) {
  auto rank = RankLetters.find(text.at(0));
  auto suit = SuitLetters.find(text.at(1));
  return {suit == text.npos ? Suit::Spades : static_cast<Suit>(suit + 1),
          rank == text.npos ? Rank::Ace : static_cast<Rank>(rank + 1)};
}

std::vector<Card> CardsFromDataString(std::string_view text) {
  if (text.size() % 2) throw std::invalid_argument("half a card in '" + std::string(text) + "'");
  std::vector<Card> cards;
  cards.reserve(text.size() / 2);
  for (std::size_t i = 0; i < text.size(); i += 2) cards.push_back(CardFromDataString(text.substr(i, 2)));
  return cards;
}

std::string SeedBankIndicesToString(const SeedBankIndices& indices) {
  std::string text;
  for (auto index : indices) text += (text.empty() ? "" : ":") + std::to_string(index);
  return text;
}

SeedBankIndices SeedBankIndicesFromString(std::string_view text) {
  std::vector<std::string> parts;
  boost::split(parts, text, boost::is_any_of(":"));
  SeedBankIndices indices{};
  if (parts.size() != indices.size()) return {};
  for (std::size_t i = 0; i < indices.size(); ++i) {
    if (!boost::conversion::try_lexical_convert(boost::trim_copy(parts[i]), indices[i])) return {};
    indices[i] = std::max(indices[i], 0);
  }
  return indices;
}

}  // namespace game
