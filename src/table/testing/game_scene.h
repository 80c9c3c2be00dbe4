#pragma once
#include <memory>
#include <string>
#include <vector>

#include "ads/no_ads.h"
#include "analytics/testing/recording_analytics.h"
#include "bots/game/computer_players.h"
#include "device/register_components.h"
#include "device/testing/silent_device.h"
#include "engine/engine.h"
#include "game/app/headless_app.h"
#include "meta/register_components.h"
#include "meta/testing/fixed_avatars.h"
#include "table/register_components.h"
#include "table/screen/game_screen_factory.h"
#include "ui/register_components.h"
#include "ui/screens/resources_navigation_screen.h"

namespace table::testing {

// Real games on their screen, against thinking computer players. Only the person is missing.
class GameScene {
 public:
  using Texts = game::DictionarySave::Texts;

  // A second scene over the same texts is the app after a restart.
  explicit GameScene(engine::Engine& engine, std::shared_ptr<Texts> saved = std::make_shared<Texts>())
      : engine_(engine), app(players, std::move(saved)) {
    if (!engine.Types().Find("table.GameView")) {
      ui::RegisterComponents(engine.Types());
      device::RegisterComponents(engine.Types());
      meta::RegisterComponents(engine.Types());
      RegisterComponents(engine.Types());
    }
    navigation = Instantiate("Navigation", engine.Scene().Root()).Get<ui::ResourcesNavigationScreen>();
    navigation->SetScreenTemplateProvider(std::make_shared<ByName>());
    factory_ = std::make_unique<GameScreenFactory>(*navigation, intent);
    app.save.Set("seed_bank_index", game::SeedBank::OnboardingSeedBank().Size());  // past a player's first rounds
  }

  void Start(std::int32_t seed) {
    Open(seed);
    game->start();
  }
  void Resume() {
    Open(app.Factory().ResumeNormal());
    game->start();
  }
  // A game that never starts, for who tells the table what to show.
  void Open(std::int32_t seed) {
    auto config = app.Factory().CreateConfig("test");
    config->Set(game::GameConfig::SeedKey, seed);
    config->Set(game::GameConfig::AvatarsEnabledKey, true);
    Open(app.Factory().CreateNormal(std::move(config)));
  }
  // As whoever asks for the next game does.
  void Leave() {
    if (game && game->rules.IsFinished()) return screen->Logic().Release();
    if (game) std::exchange(game, nullptr)->leave();
  }

  // ---- The person at the table
  bool IsWaitingForPlayer() const;
  // Does what the game waits for.
  void Act();
  void Tap(engine::Vector2 point);
  // Where the player's card can be touched beside those that cover it.
  engine::Vector2 PointOf(const CardView& card) const;
  // Of the player, in the middle of a trick or before it; empty while it isn't their turn.
  CardList LegalCards() const;

  template <class TScreen>
  TScreen* Top() const {
    return dynamic_cast<TScreen*>(navigation->Top());
  }
  DefaultViewLogic& Logic() const { return screen->Logic(); }

 private:
  // The template of each screen is named like its class.
  struct ByName : ui::IUIScreenTemplateProvider {
    engine::Template GetTemplateFor(const ui::ScreenType& type) override { return type.name; }
  };

  void Open(std::shared_ptr<game::Game> next) {
    game = std::move(next);
    screen = factory_->CreateDefault(game);
    game->Register(screen->Logic());
    game->actions.RegisterHandler(screen->Logic());
  }

  engine::Engine& engine_;
  bots::ComputerPlayers players;

 public:
  game::HeadlessApp app;
  analytics::testing::RecordingAnalytics analytics;
  device::testing::SilentSounds sounds;
  device::testing::StillHaptics haptics;
  ads::NoAds ads;
  meta::testing::FixedAvatars avatars;
  std::vector<std::string> newGames;  // who asked for one
  std::shared_ptr<GameScreenIntent> intent = std::make_shared<GameScreenIntent>(
      GameScreenServices{.settings = app.settings,
                         .save = app.save,
                         .appData = app.appData,
                         .analytics = analytics,
                         .adManager = ads,
                         .soundManager = sounds,
                         .hapticManager = haptics,
                         .newGame = [this](std::string source) { newGames.push_back(std::move(source)); },
                         .avatarsCustomisationManager = &avatars});
  engine::Ref<ui::ResourcesNavigationScreen> navigation;
  std::shared_ptr<game::Game> game;
  engine::Ref<DefaultGameScreen> screen;

 private:
  std::unique_ptr<GameScreenFactory> factory_;
};

}  // namespace table::testing
