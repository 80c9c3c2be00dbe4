/*
 * Checks that what one PersistentStatistics writes can be read by another over the same save, and
 * how the derived figures are worked out. The first test feeds in games and rounds, opens the save
 * again, compares both objects and then resets. The second needs no save and sets the counters of
 * a TargetStatistics directly.
 */
#include "meta/progress/statistics.h"

#include <gtest/gtest.h>

#include "game/kernel/save.h"

namespace meta {
namespace {

using enum game::ScoreTarget;

TEST(StatisticsTest, CountsEachKindOfGameApart) {
  game::DictionarySave save;
  PersistentStatistics statistics(save);
  for (bool won : {true, true, false, true})
    statistics.Add(GameStats{.scoreTarget = Target250, .won = won, .finished = true});
  statistics.Add(GameStats{.scoreTarget = Target500, .won = true, .finished = true, .hardModeEnabled = true});
  // Not finished, so the count of finished games below stays at 4 + 1 = 5.
  statistics.Add(GameStats{.scoreTarget = Target500});
  statistics.Add(Target250, RoundStats{.roundScore = -30, .nilBidCount = 1, .opponentNilBidCount = 2});
  statistics.Add(Target250, RoundStats{.roundScore = 65, .teamBidMet = true});

  PersistentStatistics restarted(save);
  EXPECT_EQ(restarted.TargetToStatsMedium(), statistics.TargetToStatsMedium());
  EXPECT_EQ(restarted.GetAllFinishedGamesCount(), 5);
  EXPECT_EQ(restarted.GetAllWonGamesCount(), 4);
  EXPECT_EQ(restarted.TargetToStatsHard().at(Target500).winStreak, 1);
  auto& stats = restarted.TargetToStatsMedium().at(Target250);
  EXPECT_EQ(stats.gamesPlayed, 4);
  // Won, won, lost, won: the loss ends a run of 2, and the last win begins a new one.
  EXPECT_EQ(stats.winStreak, 1);
  EXPECT_EQ(stats.bestStreak, 2);
  EXPECT_EQ(stats.WinRate(), 75);
  EXPECT_EQ(stats.bestRoundScore, 65);
  // (-30 + 65) / 2 rounds.
  EXPECT_EQ(stats.AverageRoundScore(), 17.5);
  EXPECT_EQ(stats.PlayerNilSuccess(), 0);
  EXPECT_EQ(stats.TeamBidMet(), 50);

  restarted.Reset();
  // Another object over the same save shows that the reset was written, not only kept in memory.
  EXPECT_EQ(PersistentStatistics(save).GetAllFinishedGamesCount(), 0);
  EXPECT_TRUE(
      save.Data()
          ->at("statistics")
          .starts_with(
              R"({"TargetToStatsMedium":{"Target250":{"TotalScore":0,"GamesWon":0,"GamesPlayed":0,"GamesFinished":0,)"
              R"("BestRoundScore":-2147483648,)"))
      << save.Data()->at("statistics");
}

TEST(StatisticsTest, PercentagesAreWholeAndNeverFail) {
  TargetStatistics stats;
  EXPECT_EQ(stats.WinRate(), 0);
  EXPECT_TRUE(std::isnan(stats.AverageRoundScore()));
  // Halves go to the even neighbour: 12.5 becomes 12 and 62.5 becomes 62, but 37.5 becomes 38.
  struct {
    std::int32_t won, played, expected;
  } cases[] = {{1, 8, 12}, {3, 8, 38}, {5, 8, 62}, {2, 3, 67}};
  for (auto [won, played, expected] : cases) {
    stats.gamesWon = won;
    stats.gamesPlayed = played;
    EXPECT_EQ(stats.WinRate(), expected);
  }
}

}  // namespace
}  // namespace meta
