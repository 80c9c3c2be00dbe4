/*
 * Sets up what a game screen needs, with test doubles for the device, the ads and the analytics,
 * and runs real games on it. Start, Resume and the tutorial calls get a game from the app's
 * factory, open a screen for it, register the screen's logic with it and only then start it. After
 * that a test steps the engine and calls Act whenever IsWaitingForPlayer says so. The members
 * depend on each other and are built in the order of their declaration, so that order matters.
 */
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
#include "game/app/tram_manager.h"
#include "leaderboards/register_components.h"
#include "leaderboards/testing/sample_race.h"
#include "meta/power_ups/rewarded_ad_item_provider.h"
#include "meta/register_components.h"
#include "meta/testing/fixed_avatars.h"
#include "meta/testing/menu_services.h"
#include "meta/testing/player.h"
#include "table/register_components.h"
#include "table/screen/game_screen_factory.h"
#include "ui/register_components.h"
#include "ui/testing/navigation.h"

namespace table::testing {

// Real games on their screen, against thinking computer players. Only the person is missing.
class GameScene {
 public:
  using Texts = game::DictionarySave::Texts;
  // Whatever a player may have besides the cards: aids, experience, avatars.
  enum class Extras { None, All };

  // A second scene over the same texts is the app after a restart.
  explicit GameScene(engine::Engine& engine, std::shared_ptr<Texts> saved = std::make_shared<Texts>(),
                     Extras extras = Extras::None)
      : engine_(engine), player(extras == Extras::All ? remote : WithoutExtras(remote), computers_, std::move(saved)) {
    app.save.Set("seed_bank_index", game::SeedBank::OnboardingSeedBank().Size());  // past a player's first rounds
  }

  // The seed goes into the configuration, so a test can ask for the same game again.
  void Start(std::int32_t seed) {
    Open(seed);
    game->start();
  }
  // Takes the game from what the app has saved, so it needs the texts of a scene in which one was
  // under way.
  void Resume() { Start(app.Factory().ResumeNormal()); }
  // A game that never starts, for who tells the table what to show.
  void Open(std::int32_t seed) {
    auto config = app.Factory().CreateConfig("test");
    config->Set(game::GameConfig::SeedKey, seed);
    config->Set(game::GameConfig::AvatarsEnabledKey, true);
    // The configuration is complete before the game is created from it.
    Open(app.Factory().CreateNormal(std::move(config)));
  }
  void Start(std::shared_ptr<game::Game> next) {
    Open(std::move(next));
    game->start();
  }
  // A new player's first two games.
  void StartTutorial() { Teach(app.Factory().CreateOnboarding(app.Factory().CreateOnboardingConfig("test"))); }
  void ResumeTutorial() { Teach(app.Factory().ResumeOnboarding()); }
  void StartBidTutorial() { Start(app.Factory().CreateNormal(app.Factory().CreateBidOnboardingConfig("test"))); }
  // As whoever asks for the next game does.
  void Leave() {
    // A finished game stays in the scene and only the logic is released. One still running is told
    // to leave.
    if (game && game->rules.IsFinished()) return screen->Logic().Release();
    // The member is already null while leave runs, so whatever that sets off finds no game here.
    // The exchanged pointer keeps the game alive until the call returns.
    if (game) std::exchange(game, nullptr)->leave();
  }

  // ---- The person at the table
  bool IsWaitingForPlayer() const;
  // Does what the game waits for.
  void Act();
  // In screen coordinates. The engine moves on by two steps.
  void Tap(engine::Vector2 point);
  // Of the player, in the middle of a trick or before it; empty while it isn't their turn.
  CardList LegalCards() const;
  // All of the player, once there is a table.
  const CardList& Hand() const { return Logic().Game()->gameView->hands[0]->Cards(); }

  template <class TScreen>
  TScreen* Top() const {
    // Null when another kind of screen is on top, and also when nothing is open.
    return dynamic_cast<TScreen*>(navigation->Top());
  }
  // Of the normal screen, so a game must have been opened first. The tutorial's logic is reached
  // through its own screen.
  DefaultViewLogic& Logic() const { return screen->Logic(); }

 private:
  // Creating the screen closes all that were open. The logic exists once the screen is pushed, so
  // it can be registered right after, and a caller may start the game from then on.
  void Open(std::shared_ptr<game::Game> next) {
    game = std::move(next);
    screen = factory_.CreateDefault(game);
    Register(screen->Logic());
  }
  // The same steps on the tutorial's screen, but with the start included. The normal screen's
  // reference is left as it was.
  void Teach(std::shared_ptr<game::Game> next) {
    game = std::move(next);
    tutorial = factory_.CreateOnboarding(game);
    Register(tutorial->Logic());
    game->start();
  }
  // The view is made known twice: to the game itself, and to its actions as a handler of their
  // results. Both have to happen before the start, or the view would miss the first results.
  void Register(IViewLogic& view) const {
    game->Register(view);
    game->actions.RegisterHandler(view);
  }

  engine::Engine& engine_;
  // Stands before the player, whose constructor takes it.
  bots::ComputerPlayers computers_;

 public:
  // Also built before the player, so that WithoutExtras can empty it before the player is made
  // from it.
  meta::testing::RemoteSettings remote;
  meta::testing::Player player;
  // A shorthand for a part of the player, not an app of its own.
  game::HeadlessApp& app = player.app;
  analytics::testing::RecordingAnalytics& analytics = player.analytics;
  foundation::testing::MemoryDataSource<game::TramConfig> tramConfig{{.enabled = true, .showToggle = true}};
  game::TramManager tram{tramConfig, app.save};
  foundation::testing::MemoryDataSource<meta::RateUsFlowConfig> rateUsConfig;
  meta::RateUsFlowController rateUs{rateUsConfig, app.save};
  foundation::testing::FakeSessionInfoProvider session;
  game::SessionLengthProvider sessionLength{session, app.save};
  // Making it also registers the component types. The intent below takes the banner's offset from
  // it, and the factory keeps a reference to it.
  engine::Ref<ui::ResourcesNavigationScreen> navigation = MakeNavigation(engine_);
  device::testing::SilentSounds sounds;
  device::testing::StillHaptics haptics;
  ads::NoAds ads;
  meta::testing::FixedAvatars avatars;
  leaderboards::testing::SampleRace leaderboards;  // none at first
  meta::RewardedAdItemProvider trickHintAds = AdsFor(player.hints, meta::ItemTypes::TrickHint);
  // Shares its manager with the trick hints; the item type tells the two apart.
  meta::RewardedAdItemProvider bidHintAds = AdsFor(player.hints, meta::ItemTypes::BidHint);
  meta::RewardedAdItemProvider changeHandAds = AdsFor(player.changeHand, meta::ItemTypes::ChangeHand);
  meta::RewardedAdItemProvider replayRoundAds = AdsFor(player.replayRound, meta::ItemTypes::ReplayRound);
  meta::RewardedAdItemProvider playedCardsAds = AdsFor(player.playedCards, meta::ItemTypes::PlayedCards);
  std::vector<std::string> newGames;  // who asked for one
  // Refers to the services above, so it comes after them. A request for a new game is only noted
  // in newGames: the test decides whether to open one.
  std::shared_ptr<GameScreenIntent> intent = std::make_shared<GameScreenIntent>(
      GameScreenServices{.settings = app.settings,
                         .save = app.save,
                         .appData = app.appData,
                         .analytics = analytics,
                         .adManager = ads,
                         .soundManager = sounds,
                         .hapticManager = haptics,
                         .statistics = player.statistics,
                         .avatarsCustomisationManager = avatars,
                         .leaderboards = leaderboards,
                         .userAttributes = player.userAttributes,
                         .tramManager = tram,
                         .rateUsFlowController = rateUs,
                         .sessionLengthProvider = sessionLength,
                         .bannerOffset = navigation->BannerOffset(),
                         .rewardedTrickHintProvider = trickHintAds,
                         .rewardedBidHintProvider = bidHintAds,
                         .rewardedChangeHandPowerUpProvider = changeHandAds,
                         .rewardedReplayRoundPowerUpProvider = replayRoundAds,
                         .rewardedPlayedCardsProvider = playedCardsAds,
                         .buildNumber = "1",
                         .newGame = [this](std::string source) { newGames.push_back(std::move(source)); }});
  // Null until a game is opened, and again after Leave has ended one that wasn't finished.
  std::shared_ptr<game::Game> game;
  engine::Ref<DefaultGameScreen> screen;
  engine::Ref<OnboardingGameScreen> tutorial;

 private:
  static ui::ResourcesNavigationScreen& MakeNavigation(engine::Engine& engine) {
    // One type stands for the whole set: if the engine knows it, an earlier scene has registered
    // them all. That lets a second scene run on the same engine, as after a restart.
    if (!engine.Types().Find("table.GameView")) {
      ui::RegisterComponents(engine.Types());
      device::RegisterComponents(engine.Types());
      meta::RegisterComponents(engine.Types());
      leaderboards::RegisterComponents(engine.Types());
      RegisterComponents(engine.Types());
    }
    return ui::testing::MakeNavigation(engine.Scene().Root());
  }
  // Changes the settings in place and hands back the same object, so it can be used in the
  // constructor's initializer list, ahead of the player.
  static meta::testing::RemoteSettings& WithoutExtras(meta::testing::RemoteSettings& settings) {
    settings.bidHint.record = {};
    settings.trickHint.record = {};
    settings.changeHand.record = {};
    settings.replayRound.record = {};
    settings.playedCards.record = {};
    settings.xp.record = {};
    settings.avatars.record = {};
    return settings;
  }

  template <class TManager>
  meta::RewardedAdItemProvider AdsFor(TManager& manager, std::string_view itemType) {
    // What an ad earns goes to the manager under its item type. The manager is held by reference
    // and has to outlive the provider, which the order of the members sees to.
    return {ads, itemType, [&manager](std::string_view type) { manager.ReceiveRewarded(type); }, "rewarded"};
  }

  // Comes last, as it needs both the navigation and the intent.
  GameScreenFactory factory_{*navigation, intent};
};

}  // namespace table::testing
