/*
 * Checks the points of rounds, tricks and whole games, and the conditions that end a game. Play
 * builds a fresh game with the chosen target and options, helpers add rounds from bids and trick
 * counts, and the scoring add-on is then asked for its results. Rounds add up within one game, so
 * where bags or totals carry over, the order of the calls is part of the test. The win condition
 * tests reuse this fixture and compare totals with a limit.
 */
#include "game/rules/scoring.h"

#include <gtest/gtest.h>

#include "game/app/game_config.h"
#include "game/rules/core_add_on.h"
#include "game/rules/win_conditions.h"
#include "game/testing/played_rounds.h"

namespace game {
namespace {

using testing::AddRound, testing::Take;

const Bid nil(0), blindNil(0, true);

class ScoringTest : public ::testing::Test {
 protected:
  // This has to come before any round is added. Calling it again replaces the game, so the score
  // starts from nothing.
  void Play(ScoreTarget target, std::initializer_list<std::string_view> options = {}) {
    auto config = std::make_shared<Config>();
    config->Set(GameConfig::ScoreKey, target);
    for (auto option : options) config->Set(option, true);
    game_ = std::make_shared<Game>(config);
    game_->rules.Register(std::make_shared<CoreAddOn>(*game_));
    game_->Register(Config(), std::make_shared<Scoring>());
  }
  // A round in which only the first team's sheet matters.
  TeamRoundScoreResult ScoreOf(Bid south, std::int32_t southTricks, Bid north, std::int32_t northTricks) {
    // The tricks left over all go to seat 1, so that the round has its 13. South 5 and north 0
    // give {5, 8, 0, 0}.
    auto others = 13 - southTricks - northTricks;
    AddRound(*game_, {south, Bid(1), north, Bid(1)}, {southTricks, others, northTricks, 0});
    return *Score().GetCurrentRoundScoreResult().GetScoreResult(Players::ThisTeam);
  }
  const ScoringAddOn& Score() const { return *game_->rules.GetAddOn<ScoringAddOn>(); }

  std::shared_ptr<Game> game_;
};

TEST_F(ScoringTest, ARoundIsWorthItsContractItsOvertricksAndItsNils) {
  struct Case {
    ScoreTarget target;
    Bid south;
    std::int32_t southTricks;
    Bid north;
    std::int32_t northTricks;
    std::int32_t bidScore, nilScore;
  };
  // Tricks taken by a broken nil still help the partner: a bid of 4 with 3 + 2 tricks gives 40 + 1
  // = 41 and -50 for the nil. A missed contract costs its full worth, so 4 + 2 bid and 4 taken is
  // -60. In the two nil case one is made and one broken, so they cancel out.
  const auto Short = ScoreTarget::Target250, Long = ScoreTarget::Target500;
  for (auto& [target, south, southTricks, north, northTricks, bidScore, nilScore] : std::initializer_list<Case>{
           {Short, Bid(4), 5, nil, 0, 41, 50},
           {Short, Bid(4), 3, Bid(2), 1, -60, 0},
           {Short, Bid(4), 3, nil, 2, 41, -50},
           {Long, nil, 0, nil, 3, 3, 0},
           {Short, blindNil, 0, Bid(3), 3, 30, 100},
           {Long, blindNil, 0, Bid(3), 3, 30, 200},
           {Long, blindNil, 1, Bid(3), 3, 31, -200},
       }) {
    Play(target);
    auto result = ScoreOf(south, southTricks, north, northTricks);
    EXPECT_EQ(result.BidScore(), bidScore);
    EXPECT_EQ(result.NilScore(), nilScore);
    EXPECT_EQ(result.Score(), bidScore + nilScore);
    // Without the penalty option the entry is missing altogether, not zero.
    EXPECT_FALSE(result.ContainsKey("bag_penalty"));
  }
}

TEST_F(ScoringTest, EverySixthBagOfTheGameCosts) {
  Play(ScoreTarget::Target250, {GameConfig::SanbagPenaltyKey});
  EXPECT_EQ(ScoreOf(Bid(3), 8, Bid(1), 1).BagPenalty(), 0);    // 5 bags
  EXPECT_EQ(ScoreOf(Bid(3), 5, Bid(1), 1).BagPenalty(), -50);  // 7
  EXPECT_EQ(ScoreOf(Bid(3), 7, Bid(1), 1).BagPenalty(), 0);    // 11
  EXPECT_EQ(ScoreOf(nil, 0, nil, 13).BagPenalty(), -150);      // 24: from 5 over 6, 12 and 18
  // Each part is one round: 40 + 5 bags, 40 + 2 less a penalty, 40 + 4, and last 13 bags, three
  // penalties, one nil made and one broken. Together that is 45 - 8 + 44 - 137 = -56.
  EXPECT_EQ(Score().TeamTotalScore(Players::ThisTeam), 45 + (42 - 50) + 44 + (13 - 150 + 50 - 50));
  // Penalties do not lower the number of bags reported.
  EXPECT_EQ(Score().GetGameResultWithScore().GetTeamScore(Players::ThisTeam)->bags, 24);
}

TEST_F(ScoringTest, TenForTwoHundredIsForThePersonsTeam) {
  auto score = [&](Bid south, std::int32_t southTricks, Bid north, std::int32_t northTricks) {
    Play(ScoreTarget::Target250, {GameConfig::TenFor200Key});
    return ScoreOf(south, southTricks, north, northTricks).Score();
  };
  // The contract of the team counts: 12 bid and 13 taken give 120 + 100 + 1 = 221. So 6 + 4
  // qualifies as well, and a failed 12 costs 220.
  EXPECT_EQ(score(Bid(10), 10, Bid(2), 3), 221);
  EXPECT_EQ(score(Bid(10), 10, nil, 0), 350);
  EXPECT_EQ(score(Bid(6), 6, Bid(4), 4), 200);
  EXPECT_EQ(score(Bid(10), 8, Bid(2), 2), -220);

  Play(ScoreTarget::Target250, {GameConfig::TenFor200Key});
  // The opponents make the same ten with a nil and get 100 + 50, without the extra points.
  AddRound(*game_, {Bid(1), Bid(10), Bid(1), nil}, {2, 10, 1, 0});
  EXPECT_EQ(Score().GetCurrentRoundScoreResult().GetScoreResult(Players::OpponentTeam)->Score(), 150);
}

TEST_F(ScoringTest, ATrickAnnouncesWhatItBrought) {
  Play(ScoreTarget::Target250, {GameConfig::SanbagPenaltyKey});
  AddRound(*game_, {Bid(1), Bid(1), Bid(1), Bid(1)}, {7, 3, 0, 3});  // 5 bags
  auto& round = AddRound(*game_, {Bid(2), Bid(3), nil, Bid(3)}, {1, 0, 0, 0});
  // Adds one trick for the taker and returns what that trick brought. The calls build on each
  // other in the same round.
  auto after = [&](std::int32_t taker) {
    testing::TrickCounts counts{};
    counts.at(taker) = 1;
    Take(round, counts);
    return Score().GetCurrentTrickScoreResult();
  };

  // South already has one trick, so this one breaks north's nil and also fills the team's contract
  // of 2, with nothing over.
  auto nilBroken = after(2);
  EXPECT_EQ(nilBroken.playerBustedNils.at(0).penalty, -50);
  EXPECT_TRUE(nilBroken.IsPlayerBustedNil(2));
  ASSERT_EQ(nilBroken.teamCompletedContracts.size(), 1u);
  EXPECT_EQ(nilBroken.teamCompletedContracts[0].bidScore, 20);
  EXPECT_FALSE(nilBroken.teamCompletedContracts[0].overtake);

  // The third trick is the first one over the contract, and with the 5 bags from the round before
  // it makes six. The nil was broken earlier and is not announced again.
  auto sixthBag = after(2);
  EXPECT_FALSE(sixthBag.IsPlayerBustedNil(2));
  EXPECT_TRUE(sixthBag.DidTeamGotSandbagPenalty(Players::ThisTeam));
  EXPECT_TRUE(sixthBag.teamCompletedContracts.at(0).overtake);

  // The opponents have 1 trick of the 6 they bid, so there is nothing to announce.
  auto theirs = after(1);
  EXPECT_TRUE(theirs.teamCompletedContracts.empty());
  EXPECT_TRUE(theirs.teamSandBagPenalties.empty());
}

TEST_F(ScoringTest, AMergeAddsLikeToLike) {
  using Points = TeamRoundScoreResult::PointsBySeat;
  KeyContainer left, right;
  left.Set("number", 1);
  left.Set("points", Points{{0, 50}});
  left.Set("mixed", Points{{0, 50}});
  right.Set("number", 2);
  right.Set("points", Points{{0, -50}, {2, 50}});
  right.Set("mixed", 7);
  right.Set("new", 3);
  // The right side is added into the left: numbers are summed, points are summed seat by seat, and
  // new keys are taken over. Where the kinds differ, as in "mixed", the left value stays.
  ScoringAddOn::Sum(left, right);
  EXPECT_EQ(left.Get<std::int32_t>("number"), 3);
  EXPECT_EQ(left.Get<Points>("points"), (Points{{0, 0}, {2, 50}}));
  EXPECT_EQ(left.Get<Points>("mixed"), (Points{{0, 50}}));
  EXPECT_EQ(left.Get<std::int32_t>("new"), 3);
}

class WinConditionsTest : public ScoringTest {
 protected:
  // Whole rounds without a nil.
  void AddTeams(std::int32_t ourBid, std::int32_t ourTricks, std::int32_t theirBid) {
    // The second player of each team bids 1 and takes 1 trick, and the first gets the rest, so the
    // teams share 13 tricks. Bids of at least 2 are needed to keep a nil out.
    AddRound(*game_, {Bid(ourBid - 1), Bid(theirBid - 1), Bid(1), Bid(1)}, {ourTricks - 1, 12 - ourTricks, 1, 1});
  }
  static std::string WinnerOf(IWinCondition&& condition) {
    auto result = condition.IsCompleted();
    if (!result) return "nobody";
    return std::to_string(result->Get<std::int32_t>("winner")) + (result->Get<bool>("mercy") ? " by mercy" : "");
  }
  std::string AtTarget(std::int32_t score) { return WinnerOf(ScoreWinCondition(score, *game_)); }
  std::string AtMercy(std::int32_t score) { return WinnerOf(MercyRuleWinCondition(score, *game_)); }
};

TEST_F(WinConditionsTest, TheTargetWinsUnlessBothReachItExactly) {
  Play(ScoreTarget::Target250);
  EXPECT_EQ(AtTarget(250), "nobody");
  AddTeams(6, 6, 7);
  // The totals are 60 to 70, so the second team wins at a limit of 70, and nobody does at 71.
  EXPECT_EQ(AtTarget(70), "1");
  EXPECT_EQ(AtTarget(71), "nobody");
  AddTeams(7, 7, 6);
  // Both teams now stand at 130. Meeting the limit exactly together decides nothing, but at 120,
  // which both have passed, the first team is named.
  EXPECT_EQ(AtTarget(130), "nobody");
  EXPECT_EQ(AtTarget(120), "0");
}

TEST_F(WinConditionsTest, MercyEndsAGameThatATeamCanHardlyWin) {
  Play(ScoreTarget::Target250);
  AddTeams(10, 6, 7);
  EXPECT_EQ(AtMercy(-101), "nobody");
  // Taking 6 of 10 leaves the first team at -100, and reaching the limit is enough.
  EXPECT_EQ(AtMercy(-100), "1 by mercy");
  AddTeams(2, 1, 20);
  // Now both are below the limit, at -120 and 70 - 200 = -130, and the team with the higher total
  // wins.
  EXPECT_EQ(AtMercy(-100), "0 by mercy");
}

TEST_F(WinConditionsTest, WithoutScoringNobodyWins) {
  // This game has no scoring add-on, so the conditions must find no winner, even at a limit of 0.
  game_ = std::make_shared<Game>(std::make_shared<Config>());
  EXPECT_EQ(AtTarget(0), "nobody");
  EXPECT_EQ(AtMercy(0), "nobody");
}

}  // namespace
}  // namespace game
