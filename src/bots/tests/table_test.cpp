/*
 * Plays whole rounds at a Table and checks each bid and card against the legal ones before it is
 * applied. BidRound has to come before PlayRound, since the cards are chosen with the bids in
 * view. On these two steps rest the tests that the bot keeps to the rules, repeats a known round
 * exactly and beats random players.
 */
#include "bots/testing/table.h"

#include <gtest/gtest.h>

#include <functional>
#include <random>

namespace bots {
namespace {

using testing::Table;
using Choose = std::function<Card(const SpadesBot::CardState&)>;

Card AskBot(const SpadesBot::CardState& state) {
  return SpadesBot(state.options, state.trumpSuit).SuggestNextCard(state).value();
}

bool Holds(CardView cards, const Card& card) {
  return std::ranges::any_of(cards, [&](const Card& each) { return each.SameAs(card); });
}

void BidRound(Table& table) {
  for (int i = 1; i <= 4; ++i) {
    // The seat after the dealer bids first and the dealer last. Each bid is placed before the next
    // seat is asked.
    const int seat = (table.Dealer() + i) % 4;
    const auto question = table.BidQuestion(seat);
    const int bid = SpadesBot(question.options, question.trumpSuit).SuggestBid(question).value;
    ASSERT_TRUE(std::ranges::any_of(question.legalBids, [&](const BidBase& legal) { return legal.value == bid; }));
    table.Bid(seat, bid);
  }
}

// Plays a round and returns its cards; `opponents` choose for seats 1 and 3.
std::string PlayRound(Table& table, const Choose& opponents = AskBot) {
  std::string record;
  while (!table.IsOver()) {
    const auto question = table.CardQuestion();
    const Card card = question.player.seat % 2 == 0 ? AskBot(question) : opponents(question);
    // An ASSERT would return without a value, which a function returning a string can't do, so a
    // wrong card is reported and play goes on.
    EXPECT_TRUE(Holds(question.legalCards, card)) << card.ToString() << " after " << record;
    table.Play(card);
    record += card.ToString();
  }
  return record;
}

TEST(BotsAtATable, BidAndPlayThousandsOfLegalRounds) {
  for (unsigned seed = 1; seed <= 2000; ++seed) {
    Table table(seed, static_cast<int>(seed % 4));
    BidRound(table);
    // Real tables also see nils, high bids and their failures.
    if (seed % 3 == 0) table.Bid(static_cast<int>(seed / 3 % 4), 0);
    // At seed 15, for example, seat 5 % 4 = 1 was just given a nil and seat 3 % 4 = 3 now gets a
    // seven.
    if (seed % 5 == 0) table.Bid(static_cast<int>(seed / 5 % 4), 7);
    ASSERT_EQ(PlayRound(table).size(), 104u);
  }
}

TEST(BotsAtATable, ARecordedRoundReplaysCardByCard) {
  Table table(7);
  BidRound(table);
  std::array<int, 4> bids{};
  for (int seat = 0; seat < 4; ++seat) bids[static_cast<std::size_t>(seat)] = table.Player(seat).bid;
  EXPECT_EQ(bids, (std::array{3, 1, 3, 4}));
  // Each line is one trick. A different choice by the bot fails here even if it is legal.
  EXPECT_EQ(PlayRound(table),
            "AC6C3C9S"
            "AH2H3H2S"
            "AD4D2D3D"
            "6D7DTD8D"
            "6HTH4S4H"
            "6SAS3S5S"
            "9D5D7STS"
            "4C5H2C7C"
            "QCJC7H5C"
            "KCTC8HQH"
            "8SQSJDJS"
            "8CQDJHKS"
            "KH9CKD9H");
}

TEST(BotsAtATable, BeatPlayersWhoPlayAnyCard) {
  std::mt19937 random(1);
  const auto anyCard = [&](const SpadesBot::CardState& state) {
    return state.legalCards[random() % state.legalCards.size()];
  };
  int lead = 0;
  int won = 0;
  for (unsigned seed = 1; seed <= 400; ++seed) {
    Table table(seed, static_cast<int>(seed % 4));
    BidRound(table);
    PlayRound(table, anyCard);
    lead += table.Points(0) - table.Points(1);
    won += table.Points(0) > table.Points(1);
  }
  // The division drops the remainder, so the leads must add up to at least 41 * 400 = 16400
  // points.
  EXPECT_GT(lead / 400, 40);
  EXPECT_GT(won, 260);
}

}  // namespace
}  // namespace bots
