#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// The computer players' own cards. They serve many trick-taking games: the numbering, the jokers and the ranks above
// the ace are theirs, not those of the game at the table.
namespace bots {

enum class Suit : std::uint8_t { Unknown, Clubs, Diamonds, Spades, Hearts, Joker };

enum class Rank : std::uint8_t {
  Unknown = 0,
  Two = 2,
  Three,
  Four,
  Five,
  Six,
  Seven,
  Eight,
  Nine,
  Ten,
  Jack,
  Queen,
  King,
  Ace,
  Low,   // the low joker
  High,  // the high joker
  Eleven,
  Twelve,
  Thirteen
};

struct SuitRank {
  static constexpr std::array allSuits{Suit::Unknown, Suit::Clubs,  Suit::Diamonds,
                                       Suit::Spades,  Suit::Hearts, Suit::Joker};
  static constexpr std::array stdRanks{Rank::Two,   Rank::Three, Rank::Four, Rank::Five, Rank::Six,
                                       Rank::Seven, Rank::Eight, Rank::Nine, Rank::Ten,  Rank::Jack,
                                       Rank::Queen, Rank::King,  Rank::Ace};
  // Every loop over the suits runs in this order; ties between suits are settled by it.
  static constexpr std::array stdSuits{Suit::Spades, Suit::Clubs, Suit::Hearts, Suit::Diamonds};

  Suit suit = Suit::Unknown;
  Rank rank = Rank::Unknown;
};

// A card travels as two characters, rank then suit: "TH" is the ten of hearts, "HJ" the high joker, "0U" a hidden card.
struct Card : SuitRank {
  static constexpr std::array<std::string_view, 6> suitSymbol{"?", "♣", "♦", "♠", "♥", "★"};

  Card() = default;
  constexpr Card(Suit ofSuit, Rank ofRank) : SuitRank{ofSuit, ofRank} {}
  explicit Card(std::string_view code);

  std::string ToString() const;
  bool SameAs(const Card& other) const { return suit == other.suit && rank == other.rank; }

  bool isTrump = false;
};

using Cards = std::vector<Card>;
using CardView = std::span<const Card>;

// The cards a player holds, in the order in which they came; nothing sorts them.
class Hand : public Cards {
 public:
  using Cards::Cards;
  explicit Hand(CardView cards) : Cards(cards.begin(), cards.end()) {}
  explicit Hand(std::string_view serializedCards);

  bool ContainsSuitAndRank(Suit suit, Rank rank) const;
  bool RemoveSuitRank(Suit suit, Rank rank);  // false when there was none
  bool RemoveCard(const Card& card) { return RemoveSuitRank(card.suit, card.rank); }
  Hand& RemoveCards(CardView cards);

  std::string ToString() const;
};

struct PlayedCard {
  PlayedCard() = default;
  PlayedCard(const Card& trickHigh, const Card& myPlay) : cardPlayed(myPlay), highInTrick(trickHigh) {}

  std::string ToString() const { return highInTrick.ToString() + "," + cardPlayed.ToString(); }

  Card cardPlayed;
  Card highInTrick;
};

}  // namespace bots
