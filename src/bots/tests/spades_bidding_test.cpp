/*
 * Checks how the bot reads a bid's number, values a hand in tricks, turns that value into a bid
 * and picks cards to pass. The bidding cases go through AskForBid, which builds a fresh state for
 * seat 0 from a hand, the bid of the partner in seat 2, the options and the legal bids. A case
 * names just the fields in which it differs from the defaults.
 */
#include <gtest/gtest.h>

#include "bots/library/spades_bot.h"

namespace bots {
namespace {

constexpr const char* strongHand = "ASKS4S3SAH7H5H2HKDQD9D8C6C";
constexpr const char* weakHand = "5S3S2SJH9H4H2HTD8D3D7C6C4C";

struct BidQuestion {
  const char* hand = strongHand;
  int partnersBid = -1;
  SpadesOptions options = {};
  std::vector<int> legal = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13};
};

int AskForBid(const BidQuestion& question) {
  SpadesBot::BidState state;
  state.options = question.options;
  state.trumpSuit = Suit::Spades;
  state.hand = Hand(question.hand);
  for (int seat = 0; seat < 4; ++seat) {
    state.players.emplace_back().seat = seat;
    state.players.back().bid = seat == 2 ? question.partnersBid : -1;
  }
  state.player = state.players[0];
  for (const int bid : question.legal) state.legalBids.push_back({bid});
  return SpadesBot(state.options, Suit::Spades).SuggestBid(state).value;
}

TEST(SpadesBid, ReadsItsEncoding) {
  // 20 and 26 are blind bids, 20 more than their tricks, while 40 is a zero that is not a nil.
  // Tricks() passes 19 and -1 through unchanged, so its result is not always a number of tricks.
  const std::pair<int, const char*> texts[] = {{0, "Nil"},      {7, "7"},  {19, "Show"}, {20, "Blind Nil"},
                                               {26, "Blind 6"}, {40, "0"}, {-1, "-1"},   {-2, "-2"}};
  for (const auto& [value, text] : texts) EXPECT_EQ(SpadesBid(value).ToString(), text);
  EXPECT_EQ(SpadesBid(19).Tricks(), 19);
  EXPECT_EQ(SpadesBid(40).Tricks(), 0);
  EXPECT_EQ(SpadesBid(-1).Tricks(), -1);
  EXPECT_FALSE(SpadesBid(40).IsNil());
  EXPECT_FALSE(SpadesBid(19).IsNil());
  EXPECT_TRUE(SpadesBid(0, true, true).IsNil());
  EXPECT_EQ(SpadesBid(0, false, true).theBid, 40);
  EXPECT_EQ(SpadesBid::GetBidText(26).expectedPoints, 6);
  EXPECT_FALSE(SpadesBid::GetBidText(19).canTakePoints);
}

TEST(SpadesBot, ValuesAHandInTricks) {
  const SpadesBot bot(SpadesOptions{}, Suit::Spades);
  EXPECT_EQ(bot.EstimatedTricks(Hand(strongHand)), 4.75);
  EXPECT_EQ(bot.EstimatedTricks(Hand(weakHand)), 0);
  // Two doubletons cost half a trump, and two and a half rounds to the two highest.
  EXPECT_EQ(bot.EstimatedTricks(Hand("ASKS2S4H5H4C5C2D3D4D5D6D7D")), 2.5);
  EXPECT_EQ(bot.EstimatedTricks(Hand("KSQSJSTS9S8S7S6S5S4S3S2SAH")), 12.75);
}

TEST(SpadesBot, BidsItsTricksAsFarAsTheRulesAllow) {
  SpadesOptions tenForTwoHundred, zero, whiz, suicide;
  tenForTwoHundred.tenForTwoHundred = true;
  zero.nilOrZero = SpadesNilOrZero::Zero;
  whiz.variation = SpadesVariation::Whiz;
  suicide.variation = SpadesVariation::Suicide;
  constexpr const char* twelveTricks = "ASKSQSJSTS9S8S7S6S5S4S3SAH";

  // The estimate is cut down, not rounded: 4.75 tricks become a bid of 4.
  EXPECT_EQ(AskForBid({}), 4);
  EXPECT_EQ(AskForBid({.hand = weakHand}), 0);
  EXPECT_EQ(AskForBid({.hand = weakHand, .partnersBid = 0}), 1);
  EXPECT_EQ(AskForBid({.hand = weakHand, .partnersBid = 20}), 1);
  EXPECT_EQ(AskForBid({.hand = weakHand, .options = zero}), 40);
  EXPECT_EQ(AskForBid({.hand = weakHand, .legal = {-1, 2, 3}}), 2);
  EXPECT_EQ(AskForBid({.hand = "5S3S2SJH9H4H2HTD8D3D7D6DQC"}), 1) << "a lone queen is no nil";
  EXPECT_EQ(AskForBid({.hand = "5S4S3S2SJH9H4H2HTD8D3D7C6C"}), 1) << "nor are four trumps";
  EXPECT_EQ(AskForBid({.hand = twelveTricks, .options = tenForTwoHundred}), 10);
  // The hand is worth more than 8, so the bid stops at the highest legal one, which with the
  // partner's 5 makes 13.
  EXPECT_EQ(AskForBid({.hand = twelveTricks, .partnersBid = 5, .legal = {0, 1, 2, 3, 4, 5, 6, 7, 8}}), 8);
  EXPECT_EQ(AskForBid({.options = whiz}), 1);
  EXPECT_EQ(AskForBid({.options = suicide}), 6);
  EXPECT_EQ(AskForBid({.legal = {0}}), 0);
  // 19 and -2 are preferred to plain numbers even from the middle of the list.
  EXPECT_EQ(AskForBid({.legal = {3, 19, 4}}), 19);
  EXPECT_EQ(AskForBid({.legal = {3, -2, 4}}), -2);
  EXPECT_THROW(AskForBid({.legal = {-1}}), std::runtime_error);
}

TEST(SpadesBot, PassesLowCardsAndHighOnesWithANil) {
  SuggestPassState<SpadesOptions> state;
  state.player.hand = "ASKS5S4S2S9H3H3D";
  state.passCount = 3;
  // Reads state by reference, so a new passCount counts from the next call on. The cards are
  // compared as text, which makes their order part of the expectation.
  const auto pass = [&](int bid) {
    state.player.bid = bid;
    return Hand(SpadesBot(SpadesOptions{}, Suit::Spades).SuggestPass(state)).ToString();
  };
  EXPECT_EQ(pass(4), "3H3D9H");
  EXPECT_EQ(pass(0), "ASKS9H");
  state.passCount = 5;
  EXPECT_EQ(pass(4), "3H3D9H2S4S");
}

}  // namespace
}  // namespace bots
