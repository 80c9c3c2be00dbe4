/*
 * Feeds series of game results to the difficulty manager and checks how often the opponents are
 * told to err. Record hands the manager a score margin, and NewGame has it adjust a configuration
 * for one game and returns the resulting chance; a higher chance means weaker opponents. Restart
 * builds a new manager over the same save, so progress that outlives it was stored. Tests that
 * edit the configuration record without saving it call Restart to have it read.
 */
#include <gtest/gtest.h>

#include "base/testing/context_test.h"
#include "bots/game/dynamic_difficulty_adjustment_feature.h"
#include "bots/game/dynamic_difficulty_adjustment_manager.h"
#include "foundation/testing/memory_data_source.h"
#include "game/deal/seed_bank.h"
#include "game/kernel/save.h"

namespace bots {
namespace {

using foundation::testing::MemoryDataSource;
using game::DdaAdjustment;
using game::HintConfigUtils;

constexpr auto lost = -100, won = 100;

class DifficultyTest : public base::testing::ContextTest {
 protected:
  DifficultyTest() {
    // The adjustment is off during the onboarding seeds, so the index is put past the last of
    // them.
    save_.Set("seed_bank_index", game::SeedBank::OnboardingSeedBank().Size());
    config_.record = {.enabled = true,
                      .avgGamesNumber = 2,
                      .minGamesPlayed = 2,
                      .gdsLowerThreshold = 0.25F,
                      .gdsUpperThreshold = 0.75F,
                      .avgScoreMarginLowerThreshold = -50,
                      .avgScoreMarginUpperThreshold = 50,
                      .winRateWeight = 0.5F,
                      .cooldown = 3};
    Restart();
  }

  void Restart() {
    manager_.emplace(config_, normal_, hard_, save_, settings_);
    manager_->Init();
  }
  void Record(int margin) {
    game::GameResult result({});
    // One side ends with the margin and the other with 0, so the margin recorded is the argument
    // itself.
    result.SetTotalScoreResults({{0, margin, 0}, {1, 0, 0}});
    manager_->RecordGameResults(result);
  }
  // What a new game makes of it: the chances of the left-hand opponent.
  int NewGame(DdaAdjustment expected = DdaAdjustment::Unchanged) {
    game::IBotHintConfig table = manager_->NormalPlayersGsConfig();
    if (settings_.HardModeEnabled()) table = manager_->HardPlayersGsConfig();
    const auto partner = table.partner;
    EXPECT_EQ(manager_->AdjustDifficulty(table), expected);
    // The partner must come out as it went in; only the opponents change, and both alike.
    EXPECT_EQ(table.partner, partner);
    EXPECT_EQ(table.leftHandOpponent, table.rightHandOpponent);
    return table.leftHandOpponent->tryTakeEmErrorChance;
  }
  void SwitchHardMode(bool on) {
    settings_.SetHardModeEnabled(on);
    manager_->OnHardModeEnabledChanged(on);
  }

  game::DictionarySave save_;
  game::Settings settings_{save_};
  MemoryDataSource<DynamicDifficultyConfig> config_;
  MemoryDataSource<game::BotHintConfig> normal_;
  MemoryDataSource<game::BotHardHintConfig> hard_;
  // Last of the members and so destroyed first, while the save, settings and sources given to it
  // still exist.
  std::optional<DynamicDifficultyAdjustmentManager> manager_;
};

TEST_F(DifficultyTest, FollowsTheResultsAndSurvivesARestart) {
  EXPECT_TRUE(manager_->IsOn());
  Record(lost);
  EXPECT_EQ(NewGame(), 30);
  // The second loss fills the average of two games, so the chance goes from 30 to 35. The next two
  // fall within the cooldown of 3, and the third, after a restart, brings 40.
  Record(lost);
  EXPECT_EQ(NewGame(DdaAdjustment::Decrease), 35);
  EXPECT_EQ(manager_->NormalPlayersGsConfig().leftHandOpponent->tryTakeEmErrorChance, 30) << "games have their own";
  for (int game = 0; game < 2; ++game) {
    Record(lost);
    EXPECT_EQ(NewGame(), 35);
  }
  Restart();
  Record(lost);
  EXPECT_EQ(NewGame(DdaAdjustment::Decrease), 40);
  Restart();
  EXPECT_EQ(NewGame(), 40);
  for (int game = 0; game < 3; ++game) Record(won);
  EXPECT_EQ(NewGame(DdaAdjustment::Increase), 35);
  EXPECT_EQ(NewGame(), 35) << "a score is used once";
}

TEST_F(DifficultyTest, KeepsChancesWithinTheirLimits) {
  config_.record.cooldown = 0;
  Restart();
  Record(lost);
  for (int game = 0; game < 10; ++game) {
    Record(lost);
    NewGame(DdaAdjustment::Decrease);
  }
  EXPECT_EQ(NewGame(), DynamicDifficultyAdjustmentManager::NormalBotMaxErrorChance);
  for (int game = 0; game < 20; ++game) {
    Record(won);
    // The first win shares the window of two with the last loss and changes nothing; from the
    // second on both results are wins.
    NewGame(game == 0 ? DdaAdjustment::Unchanged : DdaAdjustment::Increase);
  }
  EXPECT_EQ(NewGame(), 0);

  SwitchHardMode(true);
  Record(lost);
  for (int game = 0; game < 5; ++game) {
    Record(lost);
    NewGame(DdaAdjustment::Decrease);
  }
  EXPECT_EQ(NewGame(), 10) << "no weaker than hard opponents are at most";

  // A configured chance below zero has to come out as 0.
  hard_.record.leftHandOpponent = hard_.record.rightHandOpponent = HintConfigUtils::WithErrorChance(-7);
  hard_.Save(hard_.record);
  Record(lost);
  EXPECT_EQ(NewGame(DdaAdjustment::Decrease), 0);
}

TEST_F(DifficultyTest, NormalAndHardGamesAreApart) {
  Record(lost);
  Record(lost);
  EXPECT_EQ(NewGame(DdaAdjustment::Decrease), 35);
  SwitchHardMode(true);
  EXPECT_EQ(NewGame(), 10);
  SwitchHardMode(false);
  EXPECT_EQ(NewGame(), 35);
  settings_.SetHardModeEnabled(true);  // in a game that tells nobody
  EXPECT_EQ(NewGame(), 10);
}

TEST_F(DifficultyTest, ComputesNoScoreFromTooFewGames) {
  for (const int games : {0, -1, 5}) {
    config_.record.avgGamesNumber = games;
    // Clears the results of the previous pass; with them, the third could reach its five games.
    save_.Remove("score_margins");
    Restart();
    Record(lost);
    Record(lost);
    EXPECT_EQ(NewGame(), 30);
    // No score may mean a missing key or a negative value; the key is tested first so that a
    // missing one is not read.
    EXPECT_FALSE(save_.ContainsKey("gds") && save_.Get<float>("gds") >= 0);
  }
}

TEST_F(DifficultyTest, AsksMoreOfWhoPlaysToFiveHundred) {
  // With the win rate weightless and no cooldown, only the margin decides: 70 passes the limit of
  // 50 at first, but is not enough in games to 500.
  config_.record.winRateWeight = 0;
  config_.record.cooldown = 0;
  Restart();
  Record(70);
  Record(70);
  NewGame(DdaAdjustment::Increase);
  settings_.SetScoreTarget(game::ScoreTarget::Target500);
  manager_->OnScoreTargetChanged();
  Record(70);
  NewGame();
  Record(70);
  NewGame();
}

TEST_F(DifficultyTest, AGameTakesBackOnlyWhatItRecorded) {
  auto game = std::make_shared<game::Game>(std::make_shared<game::Config>());
  game->Register(game::Config(), std::make_shared<DynamicDifficultyAdjustmentFeature>(*manager_));
  game::GameResult result({});
  result.SetTotalScoreResults({{0, won, 0}, {1, 0, 0}});
  game->events.Invoke(game::GameFinishEvent{*game, result});
  EXPECT_FALSE(save_.ContainsKey("score_margins")) << "nobody has won";
  result.SetWinner(0);
  game->events.Invoke(game::GameFinishEvent{*game, result});
  EXPECT_EQ(save_.Get<std::vector<int>>("score_margins"), std::vector{won});

  auto next = std::make_shared<game::Game>(std::make_shared<game::Config>());
  // Registering with a new game starts afresh: there is nothing to take back until a result is
  // recorded, here the loss.
  next->Register(game::Config(), std::make_shared<DynamicDifficultyAdjustmentFeature>(*manager_));
  manager_->RestoreCachedPersistedData();
  EXPECT_EQ(save_.Get<std::vector<int>>("score_margins"), std::vector{won});
  Record(lost);
  manager_->RestoreCachedPersistedData();
  EXPECT_EQ(save_.Get<std::vector<int>>("score_margins"), std::vector{won});
}

TEST_F(DifficultyTest, IsOffDuringAPlayersFirstRounds) {
  save_.Set("seed_bank_index", 3);
  EXPECT_FALSE(manager_->IsOn());
}

}  // namespace
}  // namespace bots
