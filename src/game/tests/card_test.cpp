/*
 * Pins down the order of a new deck and the arithmetic of seats and teams.
 */
#include "game/kernel/card.h"

#include <gtest/gtest.h>

#include <set>

#include "game/kernel/comparers.h"
#include "game/kernel/players.h"

namespace game {
namespace {

// Shuffles by seed depend on this order, so a change here would deal other hands for the same
// seed. Clubs run from ace to king, diamonds and spades from king to ace.
TEST(Card, ADeckStartsInTheOrderThatSeedsRelyOn) {
  auto cards = Deck::CreateUspcc().cards;
  ASSERT_EQ(cards.size(), 52u);
  // A set drops repeats, so 52 names mean 52 different cards.
  std::set<std::string> names;
  for (Card card : cards) names.insert(ToString(card));
  EXPECT_EQ(names.size(), 52u);
  EXPECT_EQ(cards[0], Card::AceOfHearts());
  EXPECT_EQ(cards[13], Card::AceOfClubs());
  EXPECT_EQ(cards[25], Card::KingOfClubs());
  EXPECT_EQ(cards[26], Card::KingOfDiamonds());
  EXPECT_EQ(cards[38], Card::AceOfDiamonds());
  EXPECT_EQ(cards[39], Card::KingOfSpades());
  EXPECT_EQ(cards[51], Card::AceOfSpades());
  EXPECT_EQ(ToString(Card::QueenOfSpades()), "'Queen of Spades'");
}

TEST(Players, SitInTwoPartnershipsAndPlayToTheLeft) {
  EXPECT_EQ(Players::TeamOf(2), 0);
  EXPECT_EQ(Players::TeamOf(3), 1);
  // Seven is no seat, but being odd it still leads to seats 1 and 3.
  EXPECT_EQ(Players::MembersOf(7), (std::array{1, 3}));
  EXPECT_EQ(Players::LeftHandSeat(3), 0);
  EXPECT_EQ(Players::RightHandSeat(0), 3);
  EXPECT_EQ(Players::OpponentsOf(2), (std::array{3, 1}));
  EXPECT_EQ(Players::PartnersOf(3)[0], 1);
  EXPECT_EQ(Players::SeatLetter(3), 'e');
  EXPECT_EQ(Players::SeatLetter(4), ' ');
}

}  // namespace
}  // namespace game
