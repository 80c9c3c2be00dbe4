/*
 * Checks the rules of play and the counting of tricks and bags on rounds built by hand. The
 * helpers put whole tricks straight into the round, so hands are left empty and no turn order is
 * enforced between tricks.
 */
#include "game/rules/core_add_on.h"

#include <gtest/gtest.h>

#include "game/testing/played_rounds.h"
#include "game/utils.h"

namespace game {
namespace {

using testing::Take, testing::TrickOf;

// The game must be declared before the core add-on, because members are initialized in that order
// and the add-on is built from the game.
class CoreAddOnTest : public ::testing::Test {
 protected:
  Round& AddRound(const testing::Bids& bids) { return testing::AddRound(*game_, bids); }

  std::shared_ptr<Game> game_ = std::make_shared<Game>(std::make_shared<Config>());
  CoreAddOn core_{*game_};
};

TEST_F(CoreAddOnTest, TheHighestSpadeOrElseTheHighestOfTheLedSuitTakesTheTrick) {
  auto taker = [&](std::string_view cards) {
    // Seat 0 leads, so the seat returned is also the position of the winning card in the string.
    Trick trick = TrickOf(0, cards);
    return core_.TakingPlay(&trick)->seat;
  };
  EXPECT_EQ(taker("KHAH2SAC"), 2);
  EXPECT_EQ(taker("KHAH2DAC"), 1);
  // Clubs don't follow the led diamond, so even their ace loses to the two.
  EXPECT_EQ(taker("2D3CAC4C"), 0);
  EXPECT_EQ(taker("QSASKS2S"), 1);
  EXPECT_EQ(core_.TakingPlay(nullptr), std::nullopt);
}

TEST_F(CoreAddOnTest, SpadesAreLedOnceTheyAreBrokenAndSuitsAreFollowed) {
  struct Case {
    Trick trick;
    std::vector<Card> hand;
    bool broken;
    std::vector<Card> available;
  };
  // In order: spades are held back from a lead until broken, unless the hand has nothing else;
  // once broken, the whole hand may lead, with spades listed last; a led suit must be followed; a
  // hand without it may play anything, even unbroken spades; an empty hand has no choice.
  for (auto& [trick, cards, broken, available] : std::vector<Case>{
           {{}, CardsFromDataString("2S3C4C"), false, CardsFromDataString("3C4C")},
           {{}, CardsFromDataString("2SAS"), false, CardsFromDataString("2SAS")},
           {{}, CardsFromDataString("2S3CAS4H"), true, CardsFromDataString("3C4H2SAS")},
           {TrickOf(0, "KD"), CardsFromDataString("2S3D4C"), true, CardsFromDataString("3D")},
           {TrickOf(0, "KD"), CardsFromDataString("2S4C"), false, CardsFromDataString("2S4C")},
           {{}, {}, true, {}},
       }) {
    Hand hand{0, cards};
    EXPECT_EQ(core_.AvailableCards(trick, &hand, broken), available);
  }
  EXPECT_TRUE(core_.AvailableCards(Trick(), nullptr, true).empty());
}

TEST_F(CoreAddOnTest, CountsBagsForSeatsAndTeamsOverAllRounds) {
  EXPECT_EQ(core_.GetRoundNumber(), -1);
  EXPECT_EQ(core_.GetCurrentTrick(), nullptr);
  auto& first = AddRound({Bid(4), Bid(2), Bid(0), Bid(3)});
  Take(first, {3, 4, 2, 4});
  auto& second = AddRound({Bid(0, true), Bid(5), Bid(0), Bid(3)});
  Take(second, {1, 2, 1, 1});
  EXPECT_EQ(core_.GetRoundNumber(), 2);
  EXPECT_TRUE(core_.IsRoundFinished(first));
  EXPECT_FALSE(core_.IsRoundFinished(second));

  auto result = core_.GetRoundResult(first);
  auto& ours = *result.GetResult(0);
  EXPECT_EQ(core_.GetTeamBid(0, first), Bid(4));
  // Team 0 bid 4 + 0 and took 3 + 2, so it has one bag. Bags by seat are counted apart: seat 0 is
  // short and gets 0, not -1, while the nil bidder gets 2. They needn't add up to the team's
  // number.
  EXPECT_EQ(ours.bags, 1);
  EXPECT_EQ(ours.carriedBags, 0);
  EXPECT_EQ(ours.GetPlayerResult(0)->bags, 0);
  EXPECT_EQ(ours.GetPlayerResult(2)->bags, 2);

  auto now = *core_.GetCurrentRoundResult();
  EXPECT_TRUE(core_.GetTeamBid(0, second).IsNil());
  EXPECT_EQ(now.GetResult(0)->bags, 2);
  // Carried bags come from the earlier round alone: one for team 0, and for team 1 the 8 tricks
  // taken less the 5 bid.
  EXPECT_EQ(now.GetResult(0)->carriedBags, 1);
  EXPECT_EQ(now.GetResult(0)->GetPlayerResult(2)->carriedBags, 2);
  EXPECT_EQ(now.GetResult(1)->bags, 0);
  EXPECT_EQ(now.GetResult(1)->carriedBags, 3);
  auto sum = now.GetResult(0)->Sum();
  // Two nils add up to a nil, but the sum isn't blind although seat 0's bid was.
  EXPECT_TRUE(sum.bid.IsNil() && !sum.bid.IsBlind());
  EXPECT_EQ(sum.tricks, 2);

  auto game = core_.GetGameResult();
  // The second round has 5 of its 13 tricks, so it is left out.
  EXPECT_EQ(game.RoundResults()->size(), 1u);
  EXPECT_FALSE(game.HasWinner());
  EXPECT_EQ(game.Winner(), -1);
  EXPECT_EQ(game.GetTeamScore(1), nullptr);
}

TEST_F(CoreAddOnTest, ARoundIsOverWithItsLastCard) {
  auto& round = AddRound({});
  Take(round, {12, 0, 0, 0});
  // Twelve whole tricks and three cards make 51, so one card is missing. Seat 1 leads, which puts
  // the first spade of the round in seat 3's hand.
  round.Tricks()->push_back(TrickOf(1, "2H3H4S"));
  EXPECT_TRUE(core_.IsTrickStarted());
  EXPECT_FALSE(core_.IsRoundFinished(round));
  EXPECT_EQ(core_.TryGetSpadesBrokenPlay(round), (Play{3, Card::FourOfSpades()}));
  core_.GetCurrentTrick()->Add({0, Card::TwoOfDiamonds()});
  EXPECT_FALSE(core_.IsTrickStarted());
  EXPECT_TRUE(core_.IsRoundFinished(round));
}

TEST(Round, ReadsItsDefaultsUntilSomethingIsWritten) {
  Round round(Deck::CreateUspcc(), {}, 1, 2);
  EXPECT_EQ(round.SelectedBid(), 1);
  EXPECT_FALSE(round.ContainsKey("seed") || round.ContainsKey("auction"));
  EXPECT_EQ(round.GetContract(0), nullptr);
  Auction auction;
  // Seat 0 bids last and is the one to bid zero. Blind sticks to a nil bid alone, so seat 1's flag
  // is dropped.
  for (std::int32_t seat : {1, 2, 3, 0}) auction.Add({seat, Bid(seat, true)});
  EXPECT_FALSE(auction.GetContract(1)->bid.IsBlind());
  EXPECT_TRUE(auction.GetContract(0)->bid.IsBlind());
  auto ours = auction.GetContracts(Players::ThisTeamSeats);
  ASSERT_EQ(ours.size(), 2u);
  // Contracts come in the order of the auction, where seat 2 spoke before seat 0.
  EXPECT_EQ(ours[0].seat, 2);
}

TEST(Utils, WritesCardsAndSeatsForPeople) {
  EXPECT_EQ(Utils::CardToDebugString(Card::TenOfSpades()), "T♠");
  EXPECT_EQ(Utils::CardToDebugString(Card::AceOfHearts()), "A♥");
  // A rank off the end throws, while a seat off the end just gives a text.
  EXPECT_THROW(Utils::CardToDebugString({Suit::Clubs, static_cast<Rank>(14)}), std::out_of_range);
  EXPECT_EQ(Utils::SeatToStr(3), "Right");
  EXPECT_EQ(Utils::SeatToStr(4), "Error");
}

}  // namespace
}  // namespace game
