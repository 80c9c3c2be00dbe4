/*
 * Checks the factory that prepares games in chosen situations, such as a given score, a nearly
 * finished round or a set of partly played hands. The fixture wires a headless app to services
 * without players and takes the factory from that app, so prepared games and ordinary ones share
 * one save and one set of features. A test asks for a game, compares its totals, tricks or turn
 * with a table, and often plays one more round to see that the situation resolves as expected. The
 * last tests look at side effects on the save and at the choice of dealer.
 */
#include "game/app/debug_game_factory.h"

#include <gtest/gtest.h>

#include "base/testing/context_test.h"
#include "game/app/game_config.h"
#include "game/app/headless_app.h"
#include "game/persistence/data_strings.h"
#include "game/rules/core_add_on.h"
#include "game/rules/scoring.h"
#include "game/testing/played_rounds.h"

namespace game {
namespace {

using Totals = std::array<std::int32_t, 2>;
using testing::TrickCounts;

class DebugGameFactoryTest : public base::testing::ContextTest {
 protected:
  // Position 20 lies past the end of the onboarding bank, so the games here are ordinary ones.
  // With the second setting on, rounds can be played out without a test sending moves for seat 0.
  DebugGameFactoryTest() {
    app_.save.Set("seed_bank_index", 20);
    app_.appData.SetDebugBotReplacesPlayer(true);
  }

  static Totals TotalsOf(const Game& game) { return game.rules.GetAddOn<ScoringAddOn>()->TotalScores(); }
  // Counts by seat in the round being played. The game must have a current round, since it is
  // dereferenced.
  static TrickCounts TakenIn(const Game& game) {
    TrickCounts taken;
    for (auto seat : Players::Seats)
      taken.at(seat) = CoreOf(game).TakenTricksCount(seat, *CoreOf(game).GetCurrentRound());
    return taken;
  }

  // The order of these members matters: the app is built on the services and the factory on the
  // app, and they are destroyed the other way round.
  NoGameServices players_;
  HeadlessApp app_{players_};
  DebugGameFactory games_{app_.Factory()};
};

TEST_F(DebugGameFactoryTest, ScoresComeFromRoundsThatWereReallyPlayed) {
  struct {
    std::shared_ptr<Game> game;
    Totals totals;
    std::int32_t rounds;  // with the one that follows
    // Totals lose their last digit towards zero, so 245 becomes 240 and -215 becomes -210, and
    // 9000 is cut to 500. The target follows from the score: 245 still fits a game to 250, while
    // 250 and -495 need one to 500.
    ScoreTarget target;
  } cases[] = {{games_.FromScore(0), {0, 0}, 1, ScoreTarget::Target250},
               {games_.FromScore(10), {10, 0}, 3, ScoreTarget::Target250},
               {games_.FromScore(130), {130, 0}, 2, ScoreTarget::Target250},
               {games_.FromScore(245), {240, 0}, 10, ScoreTarget::Target250},
               {games_.FromScore(250), {250, 0}, 6, ScoreTarget::Target500},
               {games_.FromScore(-215), {-210, 0}, 8, ScoreTarget::Target250},
               {games_.FromScore(-495), {-490, 0}, 8, ScoreTarget::Target500},
               {games_.FromScore(9000), {500, 0}, 8, ScoreTarget::Target500},
               {games_.FromBothTeamScore240(), {240, 240}, 19, ScoreTarget::Target250},
               {games_.FromBothTeamScore250(), {250, 250}, 19, ScoreTarget::Target250},
               {games_.FromBothTeamScore490(), {490, 490}, 15, ScoreTarget::Target500},
               {games_.FromBothTeamScore500(), {500, 500}, 15, ScoreTarget::Target500}};
  for (auto& [game, totals, rounds, target] : cases) {
    SCOPED_TRACE(std::to_string(totals[0]) + " : " + std::to_string(totals[1]));
    EXPECT_EQ(TotalsOf(*game), totals);
    EXPECT_EQ(CoreOf(*game).GetRoundNumber(), rounds);
    EXPECT_EQ(GameConfig(game->config).ScoreTarget(), target);
    // The round after the last scored one must already be dealt and bidding. This holds for the
    // ties at the target as well, as a tie leaves the game undecided.
    EXPECT_TRUE(CoreOf(*game).IsAuctionStarted());
  }
}

// Each keeps what its name promises, once its round is played to the end.
TEST_F(DebugGameFactoryTest, PreparedRoundsEndAsTheyShould) {
  struct {
    const char* name;
    std::shared_ptr<Game> game;
    // Tricks by seat at the moment the game is handed over. A sum of 12, as in 5, 1, 5, 1, leaves
    // one trick to play.
    TrickCounts taken;
    // Team totals before and after the prepared round. For the first precise bids, team 0 has its
    // ten tricks and scores 100; the last trick goes to team 1, whose third trick on a bid of two
    // gives 20 + 1 = 21.
    Totals before, after;
    // Stays -1 where the round does not end the game. In the mercy case team 1 wins with no
    // points, because the other team has sunk to -260.
    std::int32_t winner = -1;
  } cases[] = {
      {"250, one card away", games_.From250GameOneCardWinAway(), {12, 0, 0, 0}, {240, 0}, {411, -40}, 0},
      {"500, one card away", games_.From500GameOneCardWinAway(), {12, 0, 0, 0}, {490, 0}, {511, -40}, 0},
      {"mercy", games_.FromMercyRuleLose(), {12, 0, 0, 0}, {-130, 0}, {-260, 0}, 1},
      {"precise bids", games_.FromPreciseBidComplete(5), {5, 1, 5, 1}, {0, 0}, {100, 21}},
      {"precise bids of the others", games_.FromPreciseBidComplete(0), {0, 6, 0, 6}, {0, 0}, {100, 121}},
      {"broken contract", games_.FromBrokenContract(), {0, 5, 0, 7}, {0, 0}, {-70, 94}},
      {"contract of all tricks", games_.FromMadeContract(13), {0, 0, 0, 0}, {180, -40}, {}},
      {"made contract", games_.FromMadeContract(5), {5, 0, 0, 0}, {0, 0}, {}},
      {"one bag", games_.FromSandBagCount(0), {2, 0, 0, 0}, {0, 0}, {}},
      {"bag penalty", games_.FromSandBagPenalty(), {6, 1, 0, 0}, {0, 0}, {}},
      {"opponents' bag penalty", games_.FromOpponentSandBagPenalty(), {0, 0, 0, 0}, {0, 0}, {100, -19}},
      {"two nils", games_.FromTwoNilsWin(), {0, 0, 0, 0}, {0, 0}, {100, -140}},
      {"two busted nils", games_.FromTwoBustedNils(), {1, 0, 1, 0}, {0, 0}, {}},
      {"busted nil of an opponent", games_.FromOpponentBustedNil(), {8, 2, 2, 0}, {0, 0}, {100, -29}},
      {"two blind nils", games_.FromBlindNilWin(), {0, 0, 0, 0}, {0, 0}, {200, -19}},
      {"nils from behind", games_.FromNilWinAfter100Diff(), {0, 0, 0, 0}, {0, 100}, {100, -40}},
      {"draw", games_.FromDrawRoundNil(), {3, 5, 0, 4}, {0, 0}, {90, 90}},
      {"draw with bags", games_.FromDrawRoundNilPlusSandbag(), {10, 1, 0, 1}, {0, 0}, {20, 20}},
      {"nils at random", games_.FromTwoNils(7), {0, 0, 0, 0}, {0, 0}, {}},
      {"broken spades", games_.FromBrokenSpades(), {0, 0, 0, 0}, {0, 0}, {}},
      {"all spades and a partner", games_.FromPartnerBidAndPlayerSpadesHand(3), {0, 0, 0, 0}, {0, 0}, {67, -60}},
      {"all spades", games_.FromTRAM(), {0, 0, 0, 0}, {0, 0}, {130, -20}},
  };
  for (auto& [name, game, taken, before, after, winner] : cases) {
    SCOPED_TRACE(name);
    EXPECT_EQ(TakenIn(*game), taken);
    EXPECT_EQ(TotalsOf(*game), before);
    // Plays on in the same game object, so the totals read from it below are those after the
    // round.
    auto result = app_.Play(*game, 1);
    EXPECT_EQ(result.Winner(), winner);
    // Stops here if the score is absent, as the next line dereferences it.
    ASSERT_TRUE(result.GetTeamScore(0));
    EXPECT_EQ(result.GetTeamScore(0)->score, TotalsOf(*game)[0]);
    // Totals left empty mean that the outcome is not checked. A row therefore cannot demand 0 : 0
    // after its round; it would be skipped.
    if (after != Totals{}) {
      EXPECT_EQ(TotalsOf(*game), after);
    }
  }
}

TEST_F(DebugGameFactoryTest, AnyHandsThatCanBeHeldGoOn) {
  // One suit for each seat keeps the hands free of shared cards, and a prefix of twice the hand
  // size gives that many cards.
  constexpr std::array<std::string_view, 4> suits{"AHKHQHJHTH9H8H7H6H5H4H3H2H", "ACKCQCJCTC9C8C7C6C5C4C3C2C",
                                                  "ADKDQDJDTD9D8D7D6D5D4D3D2D", "ASKSQSJSTS9S8S7S6S5S4S3S2S"};
  auto resume = [&](const TrickCounts& sizes) {
    std::vector<Hand> hands;
    for (auto seat : Players::Seats)
      hands.push_back({seat, CardsFromDataString(suits.at(seat).substr(0, sizes.at(seat) * 2))});
    return games_.FromResumeState(hands);
  };
  // The fullest hand tells how many tricks are complete, and seats with one card fewer have played
  // to the open one. For 5, 4, 4, 4 that is 13 - 5 = 8 complete tricks and a ninth to which w, n
  // and e have played. Equal hands give an open trick without plays, except when no cards are
  // left: then the current round has no tricks.
  struct {
    TrickCounts sizes;
    std::size_t tricks;
    std::string_view seats;  // who has played to the last
  } cases[] = {{{10, 10, 10, 9}, 4, "e"}, {{10, 10, 10, 10}, 4, ""}, {{13, 13, 12, 13}, 1, "n"},
               {{9, 10, 10, 9}, 4, "es"}, {{5, 4, 4, 4}, 9, "wne"},  {{13, 13, 13, 13}, 1, ""},
               {{1, 1, 1, 0}, 13, "e"},   {{0, 0, 0, 0}, 0, ""}};
  for (auto& [sizes, tricks, seats] : cases) {
    SCOPED_TRACE(std::to_string(tricks) + std::string(seats));
    auto game = resume(sizes);
    auto round = CoreOf(*game).GetCurrentRound();
    ASSERT_EQ(round->Tricks()->size(), tricks);
    std::string played;
    // Without tricks there is no last one to look at.
    if (tricks > 0)
      for (auto& play : round->Tricks()->back().plays) played += Players::SeatLetter(play.seat);
    EXPECT_EQ(played, seats);
    if (!seats.empty()) {
      EXPECT_EQ(round->Turn(), Players::LeftHandSeat(round->Tricks()->back().plays.back().seat));
    }
    auto result = app_.Play(*game, 1);
    auto& last = result.RoundResults()->back();
    // Whatever the starting point, the tricks already gone and those still played must add up to a
    // full round.
    EXPECT_EQ(last.GetResult(0)->Sum().tricks + last.GetResult(1)->Sum().tricks, 13);
  }
  // In the first, seats 0 and 2 have played but seat 1 between them has not, which no order of
  // turns allows. In the second, one seat is two cards behind the others.
  for (auto& sizes : {TrickCounts{9, 10, 9, 10}, {13, 13, 11, 13}}) EXPECT_ANY_THROW(resume(sizes));
}

TEST_F(DebugGameFactoryTest, NobodyHearsOfAGameBeforeItIsPlayed) {
  int made = 0;
  struct Counted : IFeature {
    void Register(const Config&, Game&) override {}
  };
  // The counter goes up when the feature is made, so it shows how many games were built with it.
  app_.Factory().SetFeature(FeaturePlace::GameStat, [&] { return ++made, std::make_shared<Counted>(); });
  // Position 5 lies inside the onboarding bank, so a prepared game that used up deals would move
  // it and change the save.
  app_.save.Set("seed_bank_index", 5);
  // A copy of the contents, as a reference would follow the changes it is meant to detect.
  auto before = *app_.save.Data();
  auto game = games_.FromScore(240);
  EXPECT_EQ(*app_.save.Data(), before);
  // The score comes from played rounds, yet the feature may be made just once, for the game that
  // is handed out.
  EXPECT_EQ(made, 1);

  auto copy = games_.FromSave(DebugGameFactory::AsSave(*game));
  EXPECT_EQ(TotalsOf(*copy), TotalsOf(*game));
}

TEST_F(DebugGameFactoryTest, NewGamesHaveTheirDealer) {
  for (auto dealer : Players::Seats) {
    auto game = games_.FromDealer(dealer);
    // The factory hands the game over unstarted, and there is no round to ask for its dealer until
    // it starts.
    game->start();
    EXPECT_EQ(CoreOf(*game).GetCurrentRound()->Dealer(), dealer);
  }
  // Seats run from 0 to 3, so 4 names nobody, and the game gets seed 1 instead.
  EXPECT_EQ(GameConfig(games_.FromDealer(4)->config).Seed(), 1);
}

}  // namespace
}  // namespace game
