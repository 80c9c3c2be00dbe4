/*
 * Lets computer players finish whole games without a screen and watches that they keep to the
 * rules. Play builds players, app and game afresh from an error chance and a seed, then attaches a
 * Referee that checks bids and cards as they are announced. The record it writes serves both as
 * the message of a failed check and as the means to compare two games. The last test instead
 * follows the adaptive difficulty from one game to the next.
 */
#include <gtest/gtest.h>

#include <string>

#include "base/testing/context_test.h"
#include "bots/game/computer_players.h"
#include "foundation/testing/memory_data_source.h"
#include "game/app/headless_app.h"
#include "game/flow/view_commands.h"
#include "game/persistence/data_strings.h"
#include "game/rules/core_add_on.h"

namespace bots {
namespace {

game::IBotHintConfig ErrorsOf(std::int32_t chance) {
  game::IBotHintConfig table;
  table.player = table.partner = table.leftHandOpponent = table.rightHandOpponent =
      game::HintConfigUtils::WithErrorChance(chance);
  return table;
}

// Sees to it that nobody cheats, and writes the game down.
class Referee : public game::IActionHandler<game::BidActionResult>,
                public game::ICommandHandler<game::PlayStartCommand>,
                public game::IActionHandler<game::PlayActionResult> {
 public:
  explicit Referee(game::Game& game) : game_(game) {
    game.actions.RegisterHandler(*this);
    game.Register(*this);
  }

  void Handle(const game::BidActionResult& result) override {
    record += std::to_string(result.contract.bid.Value()) + " ";
    const auto team = game::Players::TeamOf(result.contract.seat);
    const auto& core = CoreOf(game_);
    EXPECT_LE(core.GetTeamBid(team, *core.GetCurrentRound()).Value(), 13) << record;
  }
  // Keeps the choice offered for the coming card. The check of a played card relies on this
  // command arriving before the result, or it would compare with an older list.
  void OnCommand(const game::PlayStartCommand& command) override { available_ = command.availableCards; }
  void Handle(const game::PlayActionResult& result) override {
    record += game::ToDataString(result.play.card);
    EXPECT_TRUE(std::ranges::count(available_, result.play.card)) << record;
  }

  std::string record;

 private:
  game::Game& game_;
  std::vector<game::Card> available_;
};

class WholeGamesTest : public base::testing::ContextTest {
 protected:
  std::string Play(std::int32_t chance, std::int32_t seed) {
    ComputerPlayers players(ErrorsOf(chance));
    game::HeadlessApp app(players);
    app.settings.SetMercyRuleEnabled(true);  // or players who always err would never end
    const auto game = app.CreateGame(seed);
    // Has to be attached before the play starts, or the first bids would be missing from the
    // record.
    Referee referee(*game);
    EXPECT_TRUE(app.Play(*game, 100).HasWinner()) << referee.record;
    return referee.record;
  }
};

TEST_F(WholeGamesTest, FourComputerSeatsPlayByTheRulesAtEveryDifficulty) {
  for (const std::int32_t chance : {0, 10, 30, 50, 100}) {
    for (std::int32_t seed = 1; seed <= 3; ++seed) Play(chance, seed);
  }
}

TEST_F(WholeGamesTest, WithoutErrorsEveryGameRepeats) {
  // The seed settles the whole game as long as nobody errs. The errors do not follow from it, so
  // with chance 50 two games part ways.
  EXPECT_EQ(Play(0, 7), Play(0, 7));
  EXPECT_NE(Play(50, 7), Play(50, 7));
}

TEST_F(WholeGamesTest, GamesTellTheDifficultyHowTheyEnded) {
  foundation::testing::MemoryDataSource<DynamicDifficultyConfig> config;
  foundation::testing::MemoryDataSource<game::BotHintConfig> normal;
  foundation::testing::MemoryDataSource<game::BotHardHintConfig> hard;
  // One game is enough to move the difficulty: its win rate is 1 or 0 and both thresholds stand at
  // 0.5, which leaves no middle ground where nothing changes.
  config.record = {.enabled = true,
                   .avgGamesNumber = 1,
                   .minGamesPlayed = 1,
                   .gdsLowerThreshold = 0.5F,
                   .gdsUpperThreshold = 0.5F,
                   .avgScoreMarginLowerThreshold = 0,
                   .avgScoreMarginUpperThreshold = 0,
                   .winRateWeight = 1,
                   .cooldown = 0};

  game::DictionarySave save;
  game::Settings settings(save);
  DynamicDifficultyAdjustmentManager difficulty(config, normal, hard, save, settings);
  AdaptiveComputerPlayers players(difficulty);
  game::HeadlessApp app(players, save.Data());
  players.AddFeaturesTo(app.Factory());
  difficulty.Init();

  const auto opponentsOf = [](const game::Game& game) {
    return game::GameConfig(game.config).PlayersHintConfig()->leftHandOpponent->tryDumpErrorChance;
  };
  auto game = app.CreateGame(1);
  EXPECT_EQ(opponentsOf(*game), 30);
  const bool hasWon = app.Play(*game).Winner() == game::Players::ThisTeam;
  // A win makes the opponents err less, 25 instead of 30, and a loss more, 35. The new chance
  // reaches games created afterwards, while the finished one keeps its own.
  EXPECT_EQ(opponentsOf(*app.CreateGame(2)), hasWon ? 25 : 35);
  EXPECT_EQ(opponentsOf(*game), 30);
}

}  // namespace
}  // namespace bots
