/*
 * Runs the app from its splash to the first game and then from one game to the next. Run() builds
 * the host with its services, waits a while for settings and popups, and resumes the saved game or
 * makes a new one; StartGame() gives it a screen and lets it play, and Leave() clears it away.
 * controller_ holds the current game, and isStartingGame_ keeps two starts from running into each
 * other. The object can be destroyed while a coroutine waits, hence the checks of IsAlive().
 * Nearly everything uses host_, so SetUpHost() has to come first.
 */
#include "host/application.h"

#include "ads/debug_screen/debug_screen.h"
#include "analytics/i_event_names.h"
#include "base/busy.h"
#include "base/waits.h"
#include "engine/engine.h"
#include "engine/i_preferences.h"
#include "engine/scene/prepare_templates.h"
#include "engine/storage/files.h"
#include "foundation/app/command_line.h"
#include "foundation/logger_factory.h"
#include "game/model/round.h"
#include "game/persistence/game_loader.h"
#include "game/persistence/game_saver.h"
#include "game/rules/onboarding_add_on.h"
#include "host/old_data.h"
#include "leaderboards/screens/leaderboard_info_popup.h"

namespace host {
namespace {

// Settings that are longer on their way count for a later game.
constexpr double longestWaitForSettings = 1;  // seconds
constexpr double longestWaitForEnd = 1.5;

// Drops the popup's answer, since ShowOverSplash() takes a task without a result.
base::Task<> EndOf(base::Task<bool> popup) { co_await popup; }

std::string BoolWord(bool value) { return value ? "TRUE" : "FALSE"; }

}  // namespace

// ---- From the start of the app to its first game

void Application::Start() { Detach(Run()); }

base::Task<> Application::Run() {
  auto& engine = engine::Engine::Current();
  engine.Input().isMultiTouchEnabled = false;
  engine.targetFrameRate = 60;
  co_await base::EndOfFrame();  // the player sees the splash before anything that takes time
  if (!IsAlive()) co_return;
  SetUpHost();
  navigation->Splash().Show();
  host_->LoggerFactory().Settings().SetLogLevel(host_->AppData().DebugLogLevel());
  SetUpGameScreen();
  // Detached, as it may wait for the game server, which must not hold up the first game.
  Detach(ShowDebugPanel());
  if (host_->AppInfoProvider().FirstStartup()) host_->Analytics().SendFunnelAnalyticsEvent("app_start_1", "0.00");

  // Held to the end of Run(), so until the first game is on, OnNewGame() and StartPreparedGame()
  // return at once.
  const base::Busy busy(isStartingGame_);
  co_await PrepareFirstGame();
  if (!IsAlive()) co_return;
  // A saved game goes first: finished competitions are shown here only when there is none to
  // resume, and otherwise wait for the next new game.
  if (!co_await ResumeGame()) {
    co_await ShowFinishedCompetitions();
    if (IsAlive()) co_await NewGame("App_Start");
  }
  if (!IsAlive()) co_return;
  navigation->Splash().Hide();
  isPlayable_ = true;
  host_->Telemetry().NotifyGameIsPlayable();
  SendAppStart();
}

ui::ScreenTemplateNamesContainer Application::ReadScreenNames() const {
  return engine::ReadJson<ui::ScreenTemplateNamesContainer>(engine::Engine::Current().Assets() / "settings" /
                                                            (screenTemplateNames + ".json"));
}

// In the frames to come, so that none has to make one as it opens.
void Application::PrepareScreens() const {
  std::vector<std::string> names;
  for (const auto& screen : ReadScreenNames().screenTemplateNameConfigs)
    if (engine::Engine::Current().Templates().Has(screen.templateName)) names.push_back(screen.templateName);
  names.emplace_back("GameLostPopup");  // the popup of a game's result chooses it by itself
  Detach(engine::PrepareTemplates(std::move(names)));
}

void Application::SetUpHost() {
  const auto touches = std::make_shared<device::HapticFeedbackProvider>();
  base::Context::Current().Set<device::IHapticFeedbackProvider>(touches);
  // Done before the host is built, so that its services find data that has already been migrated.
  HostPersistentMigrator().Migrate();
  host_ =
      std::make_shared<host::Host>(SceneParts{navigation, screenManager, ReadScreenNames(), adBlocker, touches.get()});
  base::Context::Current().Set(host_);
  host_->Initialize();
  host_->ZendeskManager().AddCustomField("Seed", [this] { return LastSeed(); });

  auto& remoteConfig = host_->RemoteConfigProvider();
  subscriptions_.push_back(
      remoteConfig.ConfigFetched().Subscribe([&remoteConfig] { remoteConfig.ApplyFetchedConfig(); }));
  auto& session = host_->SessionService();
  subscriptions_.push_back(session.SessionResumed().Subscribe([this] { OnSessionResumed(); }));
  subscriptions_.push_back(session.SessionEnded().Subscribe([this] { OnSessionEnded(); }));
  // Kept because others need it later: TellWhoPlays() and ShowDebugPanel() wait for it, and
  // SendAppStart() reports whether it was slow or failed.
  initCall_ = host_->GameServer().Connect();
  host_->AppsflyerManager().SetDebugEnabled(host_->AppData().AppsflyerDebugEnabled());
  Detach(TellWhoPlays());
}

// The live-ops service knows the player by the name that the game server gives.
base::Task<> Application::TellWhoPlays() {
  co_await *initCall_;
  if (!IsAlive()) co_return;
  const auto account = host_->AppInfoProvider().AccountInfo();
  const auto publicId = account ? account->publicId.value_or("") : "";
  if (!publicId.empty()) host_->VelmorLiveOps().SetUserId(publicId);
}

void Application::SetUpGameScreen() {
  using Items = meta::ItemTypes;
  table::GameScreenServices services{
      .settings = host_->Settings(),
      .save = host_->Save(),
      .appData = host_->AppData(),
      .analytics = host_->Analytics(),
      .adManager = host_->AdManager(),
      .soundManager = *soundManager,
      .hapticManager = host_->HapticFeedbackManager(),
      .statistics = host_->Statistics(),
      .avatarsCustomisationManager = host_->AvatarsCustomisationManager(),
      .leaderboards = host_->Leaderboards(),
      .userAttributes = host_->VelmorLiveOps(),
      .tramManager = host_->TramManager(),
      .rateUsFlowController = host_->RateUsFlowController(),
      .sessionLengthProvider = host_->SessionLengthProvider(),
      .bannerOffset = navigation->BannerOffset(),
      .rewardedTrickHintProvider = RewardWith(Items::TrickHint, host_->HintConfigManager()),
      .rewardedBidHintProvider = RewardWith(Items::BidHint, host_->HintConfigManager()),
      .rewardedChangeHandPowerUpProvider = RewardWith(Items::ChangeHand, host_->ChangeHandPowerUpManager()),
      .rewardedReplayRoundPowerUpProvider = RewardWith(Items::ReplayRound, host_->ReplayRoundPowerupManager()),
      .rewardedPlayedCardsProvider = RewardWith(Items::PlayedCards, host_->PlayedCardsManager()),
      .buildNumber = host_->AppInfoProvider().BuildNumber(),
      .newGame = [this](std::string source) { Detach(OnNewGame(std::move(source))); },
      .zendeskManager = &host_->ZendeskManager(),
  };
  gameScreenFactory_.emplace(*navigation, std::make_shared<table::GameScreenIntent>(std::move(services)));
}

// The placement is named after what it earns.
template <class TManager>
meta::IRewardedAdItemProvider& Application::RewardWith(std::string_view itemType, TManager& manager) {
  // The list holds pointers, so the references returned earlier stay good while it grows. The
  // manager gets the item type with the reward, which lets one manager serve both TrickHint and
  // BidHint.
  rewards_.push_back(std::make_unique<meta::RewardedAdItemProvider>(
      host_->AdManager(), itemType, [&manager](std::string_view type) { manager.ReceiveRewarded(type); },
      "rewarded_" + std::string(itemType)));
  return *rewards_.back();
}

// Whether to wait for the chosen deals is decided before new settings count.
base::Task<> Application::PrepareFirstGame() {
  // A feature that the settings switch on during the wait doesn't hold up this start, and one that
  // they switch off is still waited for.
  const bool waitsForHighBids = host_->HighBidSeedManager().Enabled();
  const bool waitsForChangedHands = host_->ChangeHandPowerUpManager().Enabled();
  co_await WaitForSettings();
  if (!IsAlive()) co_return;
  host_->RateUsFlowController().ApplyRemoteConfig();
  host_->PopupManager().IncrementAppStartCount();
  PrepareScreens();
  co_await ShowPopups("App_Start");
  if (!IsAlive()) co_return;
  if (waitsForHighBids) co_await host_->HighBidSeedManager().ReadyTask();
  if (waitsForChangedHands) co_await host_->ChangeHandPowerUpManager().ReadyTask();
}

base::Task<> Application::WaitForSettings() {
  // Whichever comes first ends the wait. Settings that come later are still applied by the
  // subscription from SetUpHost().
  co_await WhenAny(host_->RemoteConfigProvider().FetchedConfigAppliedTask(), base::Delay(longestWaitForSettings));
}

void Application::SendAppStart() {
  const auto& session = host_->SessionService();
  // This figure is in milliseconds, so 2.5 seconds give 2500. The next is in whole seconds without
  // the breaks: a session of 90 with 20 of break gives 70.
  const auto milliseconds = std::int64_t(base::Context::Current().Frames().realTime * 1000);
  const auto played = std::int64_t((session.SessionDuration() - session.SessionTotalBreakDuration()).TotalSeconds());
  // A call that failed counts as late too; InitCall is named as the cause in both cases and left
  // out otherwise.
  const bool isLate = !initCall_->IsCompleted() || initCall_->IsFailed();
  host_->Analytics().SendAppStartEvent(std::to_string(milliseconds), std::to_string(played), BoolWord(isLate),
                                       isLate ? std::optional<std::string>("InitCall") : std::nullopt,
                                       BoolWord(host_->AppInfoProvider().FirstStartup()));
}

// ---- For testers

void Application::ClearPrefs() { base::Context::Current().Get<engine::IPreferences>().DeleteAll(); }

// Whoever plays the real game never sees it. The remote settings can ask for it, too.
base::Task<> Application::ShowDebugPanel() {
  const auto& app = host_->AppInfoProvider();
  // The debug argument or Staging shows the panel at once; elsewhere the call to the server has to
  // end before IsDebugMode() is asked.
  if (!foundation::CommandLine::Get("debug") && app.Environment() != foundation::Environment::Staging) {
    co_await base::WaitUntil([call = *initCall_] { return call.IsCompleted(); });
    if (!IsAlive() || !app.IsDebugMode()) co_return;
  }
  debug.Show(DebugContext());
}

debug::DebugPanelContext Application::DebugContext() {
  auto& modules = host_->modules;
  // startGame and currentGame go through this object when they are called, so the panel gets the
  // game of that moment, not the one at its opening.
  return {
      .appData = host_->AppData(),
      .gameFactory = host_->GameFactory(),
      .save = host_->Save(),
      .startGame = [this](std::shared_ptr<game::Game> game) { Detach(StartPreparedGame(std::move(game))); },
      .currentGame = [this] { return controller_.game; },
      .statistics = modules.statistics.statistics,
      .inventory = host_->Inventory(),
      .xpConfigManager = host_->XpConfigManager(),
      .achievementManager = host_->AchievementManager(),
      .avatarsManager = host_->AvatarsCustomisationManager(),
      .rateUsFlowController = host_->RateUsFlowController(),
      .leaderboards = modules.leaderboards.leaderboards,
      .navigation = *navigation,
      .screenManager = *screenManager,
      .popupManager = host_->PopupManagerDebugger(),
      .soundManager = *soundManager,
      .hapticManager = host_->HapticFeedbackManager(),
      .notifications = host_->PushNotifications(),
      .zendeskManager = host_->ZendeskManager(),
      .appInfo = host_->AppInfoProvider(),
      .dates = host_->DateTimeProvider(),
      .loggerSettings = host_->LoggerFactory().Settings(),
      .analytics = host_->Analytics(),
      .setAttributionLogs = [this](bool areOn) { host_->AppsflyerManager().SetDebugEnabled(areOn); },
      .adManager = host_->AdManager(),
      .adNetworks = modules.ads.manager,
      .adsPreferences = modules.ads.adsPreferences,
      .advertisingIdManager = host_->AdvertisingIdManager(),
      .showAdsDebugScreen = [&manager = modules.ads.manager] { ads::DebugScreen::Show(manager); },
  };
}

// It is saved like one that the player has begun. Until the next frame there is no other.
base::Task<> Application::StartPreparedGame(std::shared_ptr<game::Game> game) {
  if (isStartingGame_ || game->rules.IsFinished()) co_return;
  const base::Busy busy(isStartingGame_);
  // Comes before SaveNew(), so that nothing the old game does as it is left can follow the new
  // save.
  Leave();
  game::GameSaver(host_->Save()).SaveNew(*game->model, *game->config);
  co_await StartGame(std::move(game));
  co_await base::NextFrame();
}

// ---- Which game is next

base::Task<> Application::OnNewGame(std::string source) {
  if (isStartingGame_) co_return;
  const base::Busy busy(isStartingGame_);
  co_await ShowFinishedCompetitions();
  if (IsAlive()) co_await NewGame(std::move(source));
}

// Each is paid once the player has seen it, with the game that is left. There may be several if the clock was wrong.
base::Task<> Application::ShowFinishedCompetitions() {
  auto& leaderboards = host_->Leaderboards();
  const auto isFinished = [&leaderboards] {
    return leaderboards.State() == leaderboards::ILeaderboards::State::Finished;
  };
  // One that has ended while the app was closed is noticed a moment after the start.
  if (leaderboards.TimeLeft() < base::TimeSpan() && !isFinished()) {
    co_await WhenAny(base::WaitUntil(isFinished), base::DelayRealtime(longestWaitForEnd));
    if (!IsAlive()) co_return;
  }
  while (isFinished()) {
    Leave();
    co_await ShowOverSplash("The end of a competition", [this, &leaderboards] {
      const auto popup = navigation->Push<leaderboards::LeaderboardInfoPopup>(
          {.leaderboards = leaderboards,
           .analytics = host_->Analytics(),
           .avatarsCustomisationManager = host_->AvatarsCustomisationManager(),
           .source = analytics::VelmorScreenNames::Confirmation});
      // The lambda is no coroutine itself: it hands back the task of EndOf(), which owns the
      // popup's task, so the captures aren't needed once the lambda has returned.
      return EndOf(popup->CloseTask());
    });
    if (!IsAlive()) co_return;
    // This is what moves on from the finished competition; while the state stays Finished, the
    // loop shows the popup again.
    leaderboards.UpdateActiveLeaderboard();
  }
}

// A save that can't be read is lost, but never holds up the player.
base::Task<bool> Application::ResumeGame() {
  try {
    Leave();
    const auto game = LoadGame();
    // No save and a game that is already over both give false, as does an error, and Run() then
    // goes on to a new game.
    if (!game || FinaliseIfGameIsFinished(*game)) co_return false;
    co_await StartGame(game);
    co_return true;
  } catch (...) {
    base::Context::Current().Log().Exception(std::current_exception(), "The saved game can't go on");
  }
  co_return false;
}

std::shared_ptr<game::Game> Application::LoadGame() const {
  const game::GameLoader loader(host_->Save());
  // A normal save wins over one with a custom deck. The latter is resumed as onboarding only while
  // the tutorial isn't completed, and as a normal game after that.
  if (loader.HasNormalSave()) return host_->GameFactory().ResumeNormal();
  if (!loader.HasCustomDeckSave()) return nullptr;
  return host_->AppData().TutorialCompleted() ? host_->GameFactory().ResumeNormal()
                                              : host_->GameFactory().ResumeOnboarding();
}

// A game that was over when the app went is brought to its end unseen.
bool Application::FinaliseIfGameIsFinished(const game::Game& game) {
  if (!game.rules.IsFinished()) return false;
  // Either function may be empty. start runs before leave, as in a game that was played, but no
  // screen is made. The result true keeps ResumeGame() from playing it.
  if (game.start) game.start();
  if (game.leave) game.leave();
  return true;
}

// A new player passes through three kinds of game: onboarding until the tutorial is completed,
// then a normal game with the bid onboarding config, then one with the usual config. The active
// competition is updated only for the last.
base::Task<> Application::NewGame(Source source) {
  Leave();
  auto& factory = host_->GameFactory();
  const auto& player = host_->AppData();
  if (player.TutorialCompleted() && player.BidTutorialCompleted()) host_->Leaderboards().UpdateActiveLeaderboard();
  if (!player.TutorialCompleted())
    return StartGame(factory.CreateOnboarding(factory.CreateOnboardingConfig(std::nullopt)));
  auto config =
      player.BidTutorialCompleted() ? factory.CreateConfig(source) : factory.CreateBidOnboardingConfig(source);
  return StartGame(factory.CreateNormal(std::move(config)));
}

base::Task<> Application::StartGame(std::shared_ptr<game::Game> game) {
  host_->PopupManager().IncrementGameStartCount();
  co_await ShowPopups("Game_Start");
  if (!IsAlive()) co_return;
  controller_ = {game};
  if (gameScreen_) engine::Engine::Current().Dissolve();
  if (game->rules.GetAddOn<game::OnboardingAddOn>())
    gameScreen_ = gameScreenFactory_->CreateOnboarding(game);
  else
    gameScreen_ = gameScreenFactory_->CreateDefault(game);
  auto& view = gameScreen_->Logic();
  // The screen has to be joined to the game before Play(), or it could miss what happens first.
  game->Register(view);
  game->actions.RegisterHandler(view);
  debug.OnGameStarted(game);
  controller_.Play();
}

base::Task<> Application::ShowPopups(std::string source) {
  // source is copied, because the parameter is gone once this returns, while the task may still be
  // waiting.
  return ShowOverSplash("The popups of " + source, [this, source] { return host_->PopupManager().ShowPopups(source); });
}

// A popup that fails has had its chance; the game goes on.
base::Task<> Application::ShowOverSplash(std::string what, std::function<base::Task<>()> show) {
  // Popups must be seen while the splash still covers what lies behind them. It goes back on top
  // after a failure too, which is logged and not passed on, so callers see no error.
  navigation->Splash().MoveBehindPopups();
  try {
    co_await show();
  } catch (...) {
    base::Context::Current().Log().Exception(std::current_exception(), what);
  }
  if (IsAlive()) navigation->Splash().MoveAboveAll();
}

// A finished game stays until the next one takes its place; only its table goes.
void Application::Leave() {
  // ShowFinishedCompetitions() and NewGame() both call this before one new game. After an
  // unfinished game the second call finds nothing and returns; a finished one is still there, so
  // controller_.Leave() runs again and has to bear it.
  if (!controller_.game) return;
  const bool isFinished = controller_.game->rules.IsFinished();
  controller_.Leave();
  if (!isFinished) {
    engine::Engine::Current().Dissolve();  // the cards lie there still
    controller_ = {};
  } else if (gameScreen_ && gameScreen_->Logic().IsAlive()) {
    // controller_ isn't emptied here, so LastSeed() and the debug panel still get the finished
    // game.
    gameScreen_->Logic().Release();
  }
}

// Whoever helps the player can deal these cards again.
std::string Application::LastSeed() const {
  if (!controller_.game) return "";
  const auto rounds = game::GameModel(*controller_.game->model).Rounds();
  return rounds && !rounds->empty() ? std::to_string(rounds->back()->Seed()) : "";
}

// ---- The session and the end

void Application::OnSessionResumed() {
  auto& ads = host_->AdManager();
  if (!ads.AdInProgress()) ads.ShowInterstitial("session_resume");
}

// Before the first game, popups need the splash behind them.
void Application::OnSessionEnded() {
  // isPlayable_ is set near the end of Run(), so up to then the splash stays.
  if (isPlayable_) navigation->Splash().Hide();
}

void Application::Destroyed() {
  // The handlers go first, as they call this object, and the game goes before the services it
  // uses.
  subscriptions_.clear();
  controller_ = {};
  // There is no host if the app goes during the first wait in Run(), before SetUpHost().
  if (!host_) return;
  host_->SessionLengthProvider().SaveSessionLength();
  host_->HapticFeedbackManager().StopAll();
  host_.reset();  // a flow that still waits for one of the services would keep them all
}

}  // namespace host
