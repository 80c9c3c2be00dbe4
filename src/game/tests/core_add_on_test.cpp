#include "game/rules/core_add_on.h"

#include <gtest/gtest.h>

#include "game/utils.h"

namespace game {
namespace {

using Cards = std::vector<Card>;

Card Of(std::string_view text) {
  return {static_cast<Suit>(std::string_view("HCDS").find(text[1]) + 1),
          static_cast<Rank>(std::string_view("A23456789TJQK").find(text[0]) + 1)};
}

Cards CardsOf(std::initializer_list<std::string_view> texts) {
  Cards cards;
  for (auto text : texts) cards.push_back(Of(text));
  return cards;
}

// The seats in turn from the leader on.
Trick TrickOf(std::int32_t leader, std::initializer_list<std::string_view> cards) {
  Trick trick;
  for (auto card : cards) {
    trick.Add({leader, Of(card)});
    leader = Players::LeftHandSeat(leader);
  }
  return trick;
}

class CoreAddOnTest : public testing::Test {
 protected:
  Round& AddRound(std::initializer_list<Bid> bids) {
    GameModel model(*game_->model);
    if (!model.Rounds()) model.SetRounds({});
    model.Rounds()->push_back(std::make_shared<Round>(Deck::CreateUspcc(), std::vector<Hand>(), 3, 0));
    Auction auction;
    std::int32_t seat = 0;
    for (auto bid : bids) auction.Add({seat++, bid});
    auto& round = *model.Rounds()->back();
    round.SetAuction(auction);
    return round;
  }

  // As many tricks as told for each seat.
  void Take(Round& round, std::array<int, 4> counts) {
    for (std::int32_t seat = 0; seat < 4; ++seat)
      for (int i = 0; i < counts[static_cast<std::size_t>(seat)]; ++i)
        round.Tricks()->push_back(TrickOf(seat, {"AH", "2H", "3H", "4H"}));
  }

  std::shared_ptr<Game> game_ = std::make_shared<Game>(std::make_shared<Config>());
  CoreAddOn core_{*game_};
};

TEST_F(CoreAddOnTest, TheHighestSpadeOrElseTheHighestOfTheLedSuitTakesTheTrick) {
  auto taker = [&](std::initializer_list<std::string_view> cards) {
    Trick trick = TrickOf(0, cards);
    return core_.TakingPlay(&trick)->seat;
  };
  EXPECT_EQ(taker({"KH", "AH", "2S", "AC"}), 2);
  EXPECT_EQ(taker({"KH", "AH", "2D", "AC"}), 1);
  EXPECT_EQ(taker({"2D", "3C", "AC", "4C"}), 0);
  EXPECT_EQ(taker({"QS", "AS", "KS", "2S"}), 1);
  EXPECT_EQ(core_.TakingPlay(nullptr), std::nullopt);
}

TEST_F(CoreAddOnTest, SpadesAreLedOnceTheyAreBrokenAndSuitsAreFollowed) {
  struct Case {
    Trick trick;
    Cards hand;
    bool broken;
    Cards available;
  };
  for (auto& [trick, cards, broken, available] : std::vector<Case>{
           {{}, CardsOf({"2S", "3C", "4C"}), false, CardsOf({"3C", "4C"})},
           {{}, CardsOf({"2S", "AS"}), false, CardsOf({"2S", "AS"})},
           {{}, CardsOf({"2S", "3C", "AS", "4H"}), true, CardsOf({"3C", "4H", "2S", "AS"})},
           {TrickOf(0, {"KD"}), CardsOf({"2S", "3D", "4C"}), true, CardsOf({"3D"})},
           {TrickOf(0, {"KD"}), CardsOf({"2S", "4C"}), false, CardsOf({"2S", "4C"})},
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
  EXPECT_EQ(ours.bags, 1);
  EXPECT_EQ(ours.carriedBags, 0);
  EXPECT_EQ(ours.GetPlayerResult(0)->bags, 0);
  EXPECT_EQ(ours.GetPlayerResult(2)->bags, 2);

  auto now = *core_.GetCurrentRoundResult();
  EXPECT_TRUE(core_.GetTeamBid(0, second).IsNil());
  EXPECT_EQ(now.GetResult(0)->bags, 2);
  EXPECT_EQ(now.GetResult(0)->carriedBags, 1);
  EXPECT_EQ(now.GetResult(0)->GetPlayerResult(2)->carriedBags, 2);
  EXPECT_EQ(now.GetResult(1)->bags, 0);
  EXPECT_EQ(now.GetResult(1)->carriedBags, 3);
  auto sum = now.GetResult(0)->Sum();
  EXPECT_TRUE(sum.bid.IsNil() && !sum.bid.IsBlind());
  EXPECT_EQ(sum.tricks, 2);

  auto game = core_.GetGameResult();
  EXPECT_EQ(game.RoundResults()->size(), 1u);
  EXPECT_FALSE(game.HasWinner());
  EXPECT_EQ(game.Winner(), -1);
  EXPECT_EQ(game.GetTeamScore(1), nullptr);
}

TEST_F(CoreAddOnTest, ARoundIsOverWithItsLastCard) {
  auto& round = AddRound({});
  Take(round, {12, 0, 0, 0});
  round.Tricks()->push_back(TrickOf(1, {"2H", "3H", "4S"}));
  EXPECT_TRUE(core_.IsTrickStarted());
  EXPECT_FALSE(core_.IsRoundFinished(round));
  EXPECT_EQ(core_.TryGetSpadesBrokenPlay(round), (Play{3, Of("4S")}));
  core_.GetCurrentTrick()->Add({0, Of("2D")});
  EXPECT_FALSE(core_.IsTrickStarted());
  EXPECT_TRUE(core_.IsRoundFinished(round));
}

TEST(Round, ReadsItsDefaultsUntilSomethingIsWritten) {
  Round round(Deck::CreateUspcc(), {}, 1, 2);
  EXPECT_EQ(round.SelectedBid(), 1);
  EXPECT_FALSE(round.ContainsKey("seed") || round.ContainsKey("auction"));
  EXPECT_EQ(round.GetContract(0), nullptr);
  Auction auction;
  for (std::int32_t seat : {1, 2, 3, 0}) auction.Add({seat, Bid(seat, true)});
  EXPECT_FALSE(auction.GetContract(1)->bid.IsBlind());
  EXPECT_TRUE(auction.GetContract(0)->bid.IsBlind());
  auto ours = auction.GetContracts(Players::ThisTeamSeats);
  ASSERT_EQ(ours.size(), 2u);
  EXPECT_EQ(ours[0].seat, 2);
}

TEST(Utils, WritesCardsAndSeatsForPeople) {
  EXPECT_EQ(Utils::CardToDebugString(Card::TenOfSpades()), "T♠");
  EXPECT_EQ(Utils::CardToDebugString(Card::AceOfHearts()), "A♥");
  EXPECT_THROW(Utils::CardToDebugString({Suit::Clubs, static_cast<Rank>(14)}), std::out_of_range);
  EXPECT_EQ(Utils::SeatToStr(3), "Right");
  EXPECT_EQ(Utils::SeatToStr(4), "Error");
}

}  // namespace
}  // namespace game
