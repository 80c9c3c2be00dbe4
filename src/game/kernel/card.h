#pragma once
#include <array>
#include <boost/describe/enum.hpp>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace game {

enum class Suit : std::int32_t { Hearts = 1, Clubs, Diamonds, Spades };
BOOST_DESCRIBE_ENUM(Suit, Hearts, Clubs, Diamonds, Spades)

// Only the rules make the ace the highest card; here it is the first of its suit.
enum class Rank : std::int32_t { Ace = 1, Two, Three, Four, Five, Six, Seven, Eight, Nine, Ten, Jack, Queen, King };
BOOST_DESCRIBE_ENUM(Rank, Ace, Two, Three, Four, Five, Six, Seven, Eight, Nine, Ten, Jack, Queen, King)

inline constexpr std::array Suits{Suit::Hearts, Suit::Clubs, Suit::Diamonds, Suit::Spades};

struct Card {
  Suit suit = Suit::Hearts;
  Rank rank = Rank::Ace;

  bool operator==(const Card&) const = default;

#define VELMOR_CARDS_OF(suit)                                                 \
  static constexpr Card AceOf##suit() { return {Suit::suit, Rank::Ace}; }     \
  static constexpr Card KingOf##suit() { return {Suit::suit, Rank::King}; }   \
  static constexpr Card QueenOf##suit() { return {Suit::suit, Rank::Queen}; } \
  static constexpr Card JackOf##suit() { return {Suit::suit, Rank::Jack}; }   \
  static constexpr Card TenOf##suit() { return {Suit::suit, Rank::Ten}; }     \
  static constexpr Card NineOf##suit() { return {Suit::suit, Rank::Nine}; }   \
  static constexpr Card EightOf##suit() { return {Suit::suit, Rank::Eight}; } \
  static constexpr Card SevenOf##suit() { return {Suit::suit, Rank::Seven}; } \
  static constexpr Card SixOf##suit() { return {Suit::suit, Rank::Six}; }     \
  static constexpr Card FiveOf##suit() { return {Suit::suit, Rank::Five}; }   \
  static constexpr Card FourOf##suit() { return {Suit::suit, Rank::Four}; }   \
  static constexpr Card ThreeOf##suit() { return {Suit::suit, Rank::Three}; } \
  static constexpr Card TwoOf##suit() { return {Suit::suit, Rank::Two}; }
  VELMOR_CARDS_OF(Spades)
  VELMOR_CARDS_OF(Hearts)
  VELMOR_CARDS_OF(Clubs)
  VELMOR_CARDS_OF(Diamonds)
#undef VELMOR_CARDS_OF
};

// 'Ace of Spades', quotes included.
std::string ToString(Card card);

struct Deck {
  std::vector<Card> cards;

  int Size() const { return static_cast<int>(cards.size()); }

  // The order every seeded shuffle starts from: hearts and clubs from the ace up, diamonds and spades from the king
  // down.
  static Deck CreateUspcc();
};

// The cards one seat holds, in the order they were dealt.
struct Hand {
  std::int32_t seat = 0;
  std::vector<Card> cards;

  int Size() const { return static_cast<int>(cards.size()); }
};

}  // namespace game

template <>
struct std::hash<game::Card> {
  std::size_t operator()(game::Card card) const noexcept {
    return static_cast<std::size_t>(card.suit) * 16 + static_cast<std::size_t>(card.rank);
  }
};
