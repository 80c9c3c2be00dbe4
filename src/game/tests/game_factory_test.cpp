/*
 * Checks how games are put together: which settings reach the configuration, which features join
 * and in what order, and what survives a resume. Adjustable services stand in for the outside
 * world, and tests change their fields between two games to see what the factory picks up.
 * Configurations are mostly built first and then turned into a game, whose start writes the save
 * that resuming reads. The tutorial tests rebuild the game from that save before each card, and
 * once more from damaged decks.
 */
#include "game/app/game_factory.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/testing/context_test.h"
#include "game/app/game_config.h"
#include "game/app/headless_app.h"
#include "game/flow/onboarding_states.h"
#include "game/persistence/game_save_keys.h"
#include "game/testing/waiting_seats.h"
#include "game/testing/witness.h"

namespace game {
namespace {

using ::testing::ElementsAre;

// Its fields are read when the factory asks, so a test may change them after the factory is built.
// Hard mode starts at an error chance of 10 and normal mode at 30, and an adjustment takes off 5.
// The adjustment needs the left-hand opponent's entry to be set, as it is dereferenced.
struct AdjustableServices : testing::WaitingSeats {
  FeatureSwitches Switches() const override { return switches; }
  IBotHintConfig ErrorsOf(bool hardMode) const override {
    IBotHintConfig table;
    table.leftHandOpponent = HintConfig{.tryDumpErrorChance = hardMode ? 10 : 30};
    return table;
  }
  bool AdjustsDifficulty() const override { return adjusts; }
  DdaAdjustment AdjustDifficulty(IBotHintConfig& table) override {
    table.leftHandOpponent->tryDumpErrorChance -= 5;
    return DdaAdjustment::Increase;
  }

  FeatureSwitches switches;
  bool adjusts = false;
};

class GameFactoryTest : public base::testing::ContextTest {
 protected:
  // Moves the saved position past the twenty onboarding deals, after which configurations are
  // those of an ordinary game.
  void EndFirstRounds() { app_.save.Set("seed_bank_index", 20); }

  AdjustableServices services_;
  HeadlessApp app_{services_};
  // A reference to the app's own factory, so it has to be declared after the app.
  GameFactory& factory_ = app_.Factory();
};

TEST_F(GameFactoryTest, ANewGameFollowsTheSettings) {
  app_.settings.SetHardModeEnabled(true);
  app_.settings.SetScoreTarget(ScoreTarget::Target500);
  auto first = GameConfig(factory_.CreateConfig("App_Start"));
  EXPECT_EQ(first.ScoreTarget(), ScoreTarget::Target500);
  // The save is still empty, so this is a beginner's game, with the chosen deals and the lowered
  // bid suggestions.
  EXPECT_TRUE(first.IsOn(GameConfig::OnboardingSeedKey));
  EXPECT_TRUE(first.PlayersHintConfig()->partner->lowerSuggestedBidByOne);

  EndFirstRounds();
  services_.adjusts = true;
  for (int game = 0; game < 2; ++game) {  // no game hands its adjusted table on to the next
    auto config = factory_.CreateConfig("App_Start");
    // Hard mode gives 10 and the adjustment makes it 5. Were the table shared between games, the
    // second pass would find 0.
    EXPECT_EQ(config->Get<BotHardHintConfig>("bot_config")->leftHandOpponent->tryDumpErrorChance, 5);
    EXPECT_FALSE(config->Get<IBotHintConfig>("bot_config")->player->lowerSuggestedBidByOne);
    // The fallback differs from the expected value, so an absent key would fail the check.
    EXPECT_EQ(config->Get<DdaAdjustment>("dda_adjustment", DdaAdjustment::Unchanged), DdaAdjustment::Increase);
    EXPECT_FALSE(config->ContainsKey("change_hand") || config->ContainsKey("high_bid_game"));
  }

  auto tutorial = factory_.CreateBidOnboardingConfig("App_Start");
  // The tutorial keeps its own target and difficulty, although the settings still say 500 and hard
  // mode.
  EXPECT_EQ(tutorial->Get<ScoreTarget>("target_score"), ScoreTarget::Target250);
  EXPECT_FALSE(GameConfig(tutorial).HardModeEnabled());
}

TEST_F(GameFactoryTest, AGameKeepsItsSeedOrDrawsOne) {
  auto config = std::make_shared<Config>();
  // A seed already in the configuration is kept. The one made by CreateConfig gets its seed when
  // the game is created, from 1 to 10000 with both ends included.
  config->Set("seed", 1234);
  EXPECT_EQ(GameConfig(factory_.CreateNormal(config)->config).Seed(), 1234);
  auto drawn = GameConfig(factory_.CreateNormal(factory_.CreateConfig("App_Start"))->config).Seed();
  EXPECT_TRUE(drawn >= 1 && drawn <= 10000) << drawn;
}

// Writes its name down on registering, which makes the order of joining visible. The list is held
// by reference and must outlive the feature.
class Named : public IFeature {
 public:
  Named(std::vector<std::string>& names, std::string name) : names_(names), name_(std::move(name)) {}
  void Register(const Config&, Game&) override { names_.push_back(name_); }

 private:
  std::vector<std::string>& names_;
  std::string name_;
};

TEST_F(GameFactoryTest, FeaturesJoinInTheirOrderWhereTheGameWantsThem) {
  std::vector<std::string> names;
  auto add = [&](FeaturePlace place, std::string name) {
    // The name is captured by value because this function runs long after the call to add has
    // returned, while the list is shared on purpose.
    factory_.SetFeature(place, [&names, name] { return std::make_shared<Named>(names, name); });
  };
  // Added in a mixed order on purpose: the place decides when a feature joins, not the order of
  // these calls.
  add(FeaturePlace::GameplayTracking, "tracking");
  add(FeaturePlace::Xp, "xp");
  add(FeaturePlace::ChangeHand, "change hand");
  add(FeaturePlace::GameStat, "statistics");
  add(FeaturePlace::DynamicDifficulty, "difficulty");
  EndFirstRounds();
  factory_.CreateNormal(factory_.CreateConfig("App_Start"));
  // With the switches off, three of the five stay out. The exchange empties the list for the next
  // game.
  EXPECT_THAT(std::exchange(names, {}), ElementsAre("statistics", "tracking"));
  services_.switches = {.xp = true, .changeHand = true};
  services_.adjusts = true;
  auto game = factory_.CreateNormal(factory_.CreateConfig("App_Start"));
  EXPECT_THAT(std::exchange(names, {}), ElementsAre("statistics", "change hand", "difficulty", "xp", "tracking"));

  // Of all that can be switched from afar, a resumed game follows experience alone.
  game->start();
  // Back to everything switched off. Change of hand and difficulty still join the resumed game,
  // which shows that they come from its saved configuration.
  services_ = {};
  factory_.ResumeNormal();
  EXPECT_THAT(names, ElementsAre("statistics", "change hand", "difficulty", "tracking"));
}

TEST_F(GameFactoryTest, BeginnersMeetFullBidsAfterTheLastChosenDeal) {
  struct Changes : IActionHandler<ConfigChangeActionResult> {
    void Handle(const ConfigChangeActionResult& result) override {
      // Adds one when the hint table is among the changed keys, so other changes of configuration
      // do not count.
      count += static_cast<int>(std::ranges::count(result.changedKeys, GameConfig::PlayersHintConfigKey));
    }
    int count = 0;
  } changes;
  NoGameServices players;
  HeadlessApp app(players);
  // Two onboarding deals are left, 18 and 19, so the change has to fall within the four rounds
  // played below.
  app.save.Set("seed_bank_index", 18);
  app.appData.SetDebugBotReplacesPlayer(true);
  app.settings.SetScoreTarget(ScoreTarget::Target500);
  auto config = app.Factory().CreateConfig("App_Start");
  auto game = app.Factory().CreateNormal(config);
  game->actions.RegisterHandler(changes);
  app.Play(*game, 4);
  // The table changes once, when the deals run out, and not again in the rounds after.
  EXPECT_EQ(changes.count, 1);
  auto table = GameConfig(game->config).PlayersHintConfig();
  for (auto& seat : {table->player, table->leftHandOpponent, table->partner, table->rightHandOpponent})
    EXPECT_FALSE(seat->lowerSuggestedBidByOne);
  // The game moved on to a configuration of its own; the object it was created from is untouched.
  EXPECT_TRUE(GameConfig(config).PlayersHintConfig()->player->lowerSuggestedBidByOne);
}

TEST_F(GameFactoryTest, TheTutorialSurvivesEveryKillAndEndsByItself) {
  app_.save.Set("wecome_popup_result", true);
  auto game = factory_.CreateOnboarding(factory_.CreateOnboardingConfig(std::nullopt));
  auto witness = std::make_unique<testing::Witness>(*game);
  game->start();
  auto person = game->input.GetController(0);
  // No card is accepted before the player has made the opening choice.
  EXPECT_FALSE(person->Send<PlayAction>(PlayInput{}));
  EXPECT_TRUE(person->Send<OnboardingPlayerChoiceAction>());
  EXPECT_THAT(witness->Take(),
              ElementsAre("StartOnboardingCommand", "StartGameCommand", "GameStartedEvent", "StartRoundCommand",
                          "TrickStartCommand", "TrickStateEnteredEvent", "PlayStartCommand"));

  // Two tricks of four cards make up the tutorial. Before each card the game is built again from
  // the save, as after a kill, and the new witness shows that it resumes and does not start over.
  for (int card = 0; card < 8; ++card) {
    game = factory_.ResumeOnboarding();
    witness = std::make_unique<testing::Witness>(*game);
    game->start();
    EXPECT_THAT(witness->Take(), ElementsAre("ResumeGameCommand", "TrickStateEnteredEvent", "PlayStartCommand"));
    auto& core = CoreOf(*game);
    auto seat = core.GetCurrentRound()->Turn();
    // Checked before each card, so the tutorial cannot count as completed before the eighth.
    EXPECT_FALSE(app_.appData.TutorialCompleted());
    game->input.GetController(seat)->Send<PlayAction>(PlayInput{core.AvailableCards(seat).front()});
  }
  // The loop has already taken the steps of the last resume, so this is what the eighth card alone
  // sets off, down to the end of the game.
  EXPECT_THAT(witness->Take(), ElementsAre("PlayCommand", "TrickFinishCommand", "RoundFinishedCommand",
                                           "RoundFinishEvent", "GameFinishEvent", "GameFinishedCommand"));
  EXPECT_TRUE(app_.appData.TutorialCompleted());
  EXPECT_FALSE(app_.appData.BidTutorialCompleted());
  // With the configuration gone from the save there is nothing to resume. The next attempt
  // therefore yields a new game, whose source names the failure, and no error is logged.
  EXPECT_FALSE(app_.save.ContainsKey("config"));

  auto another = factory_.ResumeOnboarding();
  EXPECT_EQ(another->config->Get<std::string>("source"), "failed_to_resume_onboarding_game");
  EXPECT_EQ(GetContext().Log().Count(base::ConsoleLevel::Error), 0);
}

TEST_F(GameFactoryTest, ATutorialGoesOnOnlyWithAWholeDeck) {
  app_.save.Set("wecome_popup_result", true);
  const auto game = factory_.CreateOnboarding(factory_.CreateOnboardingConfig(std::nullopt));
  game->start();
  game->input.GetController(0)->Send<OnboardingPlayerChoiceAction>();
  auto deal = app_.save.Get<SavedDeal>("game_round_1");
  // Kept aside so that each damaged text starts from the full deck and not from the one before.
  const auto whole = deal.deck.value();
  // Four cards only, the deck twice over, and a deck of the right length in which the first card
  // has become a second ace of spades. The last one shows that counting cards is not enough.
  for (const auto& damaged : {whole.substr(0, 8), whole + whole, "AS" + whole.substr(2)}) {
    deal.deck = damaged;
    app_.save.Set("game_round_1", deal);
    EXPECT_THROW(factory_.ResumeOnboarding(), std::invalid_argument) << damaged;
  }
}

}  // namespace
}  // namespace game
