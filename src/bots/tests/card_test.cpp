/*
 * Fixes how cards, hands and decks are written as text and read back. Codes are two characters,
 * rank then suit, and reading brings them to one spelling. Hands are codes joined without a
 * separator, and decks are checked by size and by the order of their cards.
 */
#include "bots/library/card.h"

#include <gtest/gtest.h>

#include "bots/library/deck_builder.h"

namespace bots {
namespace {

// Gives an empty text when nothing is thrown, so comparing with "" tells whether an error came at
// all.
std::string ErrorOf(auto action) {
  try {
    action();
  } catch (const std::exception& error) {
    return error.what();
  }
  return "";
}

TEST(CardCodes, HaveOneSpellingEach) {
  // An X or 0 in the place of the suit becomes U, so 10 turns into 1U rather than a ten.
  const std::pair<const char*, const char*> cases[] = {
      {"TS", "TS"}, {"ts", "TS"}, {"tS", "TS"}, {"10", "1U"}, {"HJ", "HJ"}, {"JH", "JH"}, {"LJ", "LJ"},
      {"ES", "ES"}, {"WS", "WS"}, {"RS", "RS"}, {"0U", "0U"}, {"AX", "AU"}, {"2d", "2D"},
  };
  for (const auto& [code, written] : cases) EXPECT_EQ(Card(code).ToString(), written) << code;
  EXPECT_TRUE(Card("HJ").SameAs({Suit::Joker, Rank::High}));
  EXPECT_TRUE(Card("JH").SameAs({Suit::Hearts, Rank::Jack}));
  for (const char* code : {"", "A", "AS "}) {
    EXPECT_EQ(ErrorOf([&] { Card{code}; }), "Card string must be exactly two characters long");
  }
  EXPECT_NE(ErrorOf([] { Card{"XS"}; }), "");
  EXPECT_EQ(PlayedCard(Card("AS"), Card("2S")).ToString(), "AS,2S");
}

TEST(Hand, ReadsRemovesAndWrites) {
  Hand hand("asKH0uas");
  EXPECT_EQ(hand.ToString(), "ASKH0UAS");
  EXPECT_TRUE(hand.ContainsSuitAndRank(Suit::Hearts, Rank::King));
  // Takes out one copy, the first; the second AS stays until RemoveCards, which passes over the 3D
  // that is not there.
  EXPECT_TRUE(hand.RemoveCard(Card("AS")));
  EXPECT_EQ(hand.ToString(), "KH0UAS");
  EXPECT_FALSE(hand.RemoveCard(Card("2S")));
  EXPECT_EQ(hand.RemoveCards(Hand("AS3DKH")).ToString(), "0U");
  EXPECT_TRUE(Hand("").empty());
  EXPECT_EQ(ErrorOf([] { Hand{"ASK"}; }), "Serialized cards must contain an even number of characters");
}

TEST(Decks, HoldTheCardsOfTheirKind) {
  // The position in the list is the numeric value of DeckType, so a type inserted in the middle
  // shifts those after it.
  const int sizes[] = {52, 53, 54, 52, 43, 45, 46, 28, 29, 40, 41, 32, 33, 28, 29,
                       24, 25, 51, 51, 48, 50, 63, 65, 66, 80, 50, 48, 33, 20, 21};
  for (int type = 0; type < 30; ++type) EXPECT_EQ(DeckSize(static_cast<DeckType>(type)), sizes[type]) << type;
  EXPECT_EQ(ErrorOf([] { BuildDeck(static_cast<DeckType>(30)); }), "DeckType not recognized.");

  // 13 spades, 12 clubs, 12 hearts, 13 diamonds and two jokers: 2C and 2H give way to the jokers,
  // which keeps 52 cards.
  EXPECT_EQ(Hand(BuildDeck(DeckType::SpadesWithJokers)).ToString(),
            "2S3S4S5S6S7S8S9STSJSQSKSAS3C4C5C6C7C8C9CTCJCQCKCAC"
            "3H4H5H6H7H8H9HTHJHQHKHAH2D3D4D5D6D7D8D9DTDJDQDKDADHJLJ");
  EXPECT_TRUE(Hand(BuildDeck(DeckType::TwoAndNineToAce)).ToString().ends_with("AD2S2C2H2D"));
  EXPECT_TRUE(Hand(BuildDeck(DeckType::FiveHundred63Card)).ToString().starts_with("2S3S4S5S6S7S8S9STSJSQSKSASESWS2C"));
  EXPECT_TRUE(Hand(BuildDeck(DeckType::Pinochle48)).ToString().starts_with("9STSJSQSKSAS9C"));
}

}  // namespace
}  // namespace bots
