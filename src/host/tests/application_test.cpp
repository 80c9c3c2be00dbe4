/*
 * Plays whole sessions of the program and checks what has to hold between them and across
 * services: saved games, the pay for a won game, races, ads, settings, analytics and the order of
 * shutdown. A test creates an App over the fixture's data folder, lets a robot or a number of
 * steps bring it to a certain moment, and then looks at the host's services, the log or the files.
 * A restart is one App after another over the same folder, and a kill is a copy of the folder
 * taken while the App still runs. Waits are counted in frames, so a test has to step until the
 * effect it looks for can have happened.
 */
#include "host/application.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <array>
#include <fstream>

#include "base/waits.h"
#include "engine/device/native_plugins.h"
#include "engine/storage/files.h"
#include "game/app/debug_game_factory.h"
#include "game/model/round.h"
#include "game/persistence/game_saver.h"
#include "host/testing/robot.h"
#include "host/tests/app.h"
#include "leaderboards/screens/leaderboard_info_popup.h"
#include "table/testing/card_grip.h"

namespace host {
namespace {

using testing::App;

struct ApplicationTest : testing::AppTest {
  // The player has come far enough, and a game has begun. `andThen` is done just before the app is closed.
  void JoinRace(const std::function<void(Host&)>& andThen = {}) const {
    // The file is changed while no App runs, so that the next start reads the new amount. It is
    // read first and written back whole, which keeps the finished tutorials that the fixture put
    // there.
    const auto file = data.Path() / "preferences.json";
    auto player = engine::ReadJson<base::Json>(file);
    player["inventory_xp_quantity"] = "5000";
    std::ofstream(file) << player;
    App app(data.Path());
    for (int frame = 0; frame < 240; ++frame) app.Step();
    Detach(app.Application().OnNewGame("next"));
    app.Step();
    auto& host = app.Application().Host();
    // A fatal assertion leaves only this function: `andThen` is skipped then, but the calling test
    // goes on.
    ASSERT_EQ(host.Leaderboards().State(), leaderboards::ILeaderboards::State::Active);
    if (andThen) andThen(host);
  }
  // And one card is missing to win the game.
  void JoinRaceBeforeVictory() const {
    JoinRace([](Host& host) {
      // This is done after the last step of the running app, so no later frame of its own game can
      // save over the prepared one. The next App over this folder opens with it.
      const auto game = game::DebugGameFactory(host.GameFactory()).From250GameOneCardWinAway();
      game::GameSaver(host.Save()).SaveNew(*game->model, *game->config);
    });
  }
};

TEST_F(ApplicationTest, KilledInTheMiddleOfATrickTheGameGoesOnThere) {
  base::testing::TemporaryFolder copy;
  std::vector<game::Trick> tricks;
  {
    App app(data.Path());
    // With these habits at zero the robot keeps off the table's side buttons, the back key and
    // pauses, and so stays with this game.
    testing::Robot robot(app.Engine(), 3, {.sideways = 0, .backKey = 0, .pause = 0});
    robot.PlayUntil([&] {
      const auto* tricks = app.Round()->Tricks();
      return tricks && tricks->size() >= 3 && tricks->back().plays.size() == 2;
    });
    // A copy by value, as the round belongs to the app that ends with this block. Until here the
    // outer list was empty; the lambda above has a `tricks` of its own.
    tricks = *app.Round()->Tricks();
    app.Step();
    // Copied while the app still runs, so nothing that it writes on closing gets into the copy.
    // That is what makes this a kill and not an orderly end.
    std::filesystem::copy(data.Path(), copy.Path(), std::filesystem::copy_options::recursive);
  }
  App again(copy.Path());
  ASSERT_TRUE(again.Application().IsPlayable());
  // The files are a frame younger than the remembered tricks, and the new app has run frames of
  // its own, so the game may be further on but never behind. With three tricks remembered, the
  // last holding two plays, the third trick found here has to begin with the same two.
  ASSERT_GE(again.Round()->Tricks()->size(), tricks.size());
  const auto& plays = tricks.back().plays;
  const auto& goesOn = (*again.Round()->Tricks())[tricks.size() - 1].plays;
  EXPECT_TRUE(std::equal(plays.begin(), plays.end(), goesOn.begin()));
}

struct Earnings {
  // Takes the values as they are now, so two of these can be compared later. The score is looked
  // up by the player's present rank, and therefore stays the player's own when a win moves them up
  // the table.
  explicit Earnings(Host& host)
      : experience(host.Inventory().QuantityOf("xp")),
        points(host.Leaderboards().GetLeaderboard().at(host.Leaderboards().Rank()).score) {}
  std::int64_t experience;
  std::int32_t points;
};

// Before its result is shown, while it is, and when it was closed. The race lies in a file of its own, which may be
// written earlier or later.
TEST_F(ApplicationTest, AWonGameIsPaidOnceWheneverTheAppIsKilled) {
  JoinRaceBeforeVictory();
  constexpr auto races = "EventScheduler/EventRepository.json";
  // Serves for a whole folder and for a single file. Overwriting is needed below, where the race
  // file of one moment replaces the one that came with another.
  const auto copyTo = [](const std::filesystem::path& from, const std::filesystem::path& to) {
    std::filesystem::copy(from, to,
                          std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing);
  };
  // In this order: the game is finished, the race points have risen, the experience has risen.
  std::array<base::testing::TemporaryFolder, 3> moments;
  std::optional<Earnings> earned;
  {
    App app(data.Path());
    auto& host = app.Application().Host();
    const Earnings before(host);
    testing::Robot robot(app.Engine(), 3, {.sideways = 0, .backKey = 0, .pause = 0});
    // One more frame passes between reaching the moment and copying the files.
    const auto playUntil = [&](base::testing::TemporaryFolder& moment, const std::function<bool()>& isReached) {
      robot.PlayUntil(isReached);
      app.Step();
      copyTo(data.Path(), moment.Path());
    };
    // The game is picked out once, when the lambda is made. Asking app.Game() each time would lead
    // to another game as soon as one has begun.
    playUntil(moments[0], [game = &app.Game()] { return game->rules.IsFinished(); });
    EXPECT_EQ(Earnings(host).points, before.points);
    playUntil(moments[1], [&] { return Earnings(host).points > before.points; });
    // The points come before the experience, so this moment catches a game that is paid only by
    // half.
    EXPECT_EQ(Earnings(host).experience, before.experience);
    playUntil(moments[2], [&] { return Earnings(host).experience > before.experience; });
    earned.emplace(host);
  }
  // All nine pairs are tried. With killed 2 and written 0, the experience is already paid while
  // the race file doesn't know the points yet; with 0 and 2 it is the other way round. A failure
  // prints both digits, so "20" names the first of these.
  for (std::size_t killed = 0; killed < moments.size(); ++killed) {
    for (std::size_t written = 0; written < moments.size(); ++written) {
      base::testing::TemporaryFolder copy;
      copyTo(moments[killed].Path(), copy.Path());
      copyTo(moments[written].Path() / races, copy.Path() / races);
      // The frames that the constructor runs until the game is playable are all the time there is
      // to make up for what is missing, and nothing may be paid a second time.
      App again(copy.Path());
      ASSERT_TRUE(again.Application().IsPlayable());
      const Earnings found(again.Application().Host());
      EXPECT_EQ(found.points, earned->points) << killed << written;
      EXPECT_EQ(found.experience, earned->experience) << killed << written;
    }
  }
}

TEST_F(ApplicationTest, AWonGameIsPaidAlsoIfThePlayerWantsAnotherBeforeItsResult) {
  JoinRaceBeforeVictory();
  App app(data.Path());
  auto& host = app.Application().Host();
  const Earnings before(host);
  testing::Robot robot(app.Engine(), 3, {.sideways = 0, .backKey = 0, .pause = 0});
  robot.PlayUntil([game = &app.Game()] { return game->rules.IsFinished(); });
  // The result of the won game hasn't been closed by anybody here, so the pay has to come on the
  // way to the next game.
  Detach(app.Application().OnNewGame("top_game_screen"));
  app.Step();
  // Shows that Game() is already the new one, and that the gains below were not simply read before
  // the change.
  EXPECT_FALSE(app.Game().rules.IsFinished());
  EXPECT_GT(Earnings(host).points, before.points);
  EXPECT_GT(Earnings(host).experience, before.experience);
  EXPECT_EQ(host.Statistics().GetAllFinishedGamesCount(), 1);
}

// The race has ended during the game, and its end comes before the next one.
TEST_F(ApplicationTest, TheEndOfARaceCountsTheGameThatWasWonLast) {
  JoinRaceBeforeVictory();
  App app(data.Path());
  auto& application = app.Application();
  const Earnings before(application.Host());
  testing::Robot robot(app.Engine(), 3, {.sideways = 0, .backKey = 0, .pause = 0});
  robot.PlayUntil([game = &app.Game()] { return game->rules.IsFinished(); });
  // The cast holds because App gives its context a ManualClock.
  auto& clock = static_cast<base::ManualClock&>(base::Context::Current().Clock());
  // The clock jumps after the win and before the next game is asked for, so the race is over when
  // the points of that win are due.
  clock.Set(clock.UtcNow().AddDays(3));
  Detach(application.OnNewGame("top_game_screen"));
  const auto isShown = [&] {
    return dynamic_cast<leaderboards::LeaderboardInfoPopup*>(application.navigation->Top()) != nullptr;
  };
  for (int frame = 0; frame < 90 && !isShown(); ++frame) app.Step();
  ASSERT_TRUE(isShown());
  // Checked while the popup is open: the points have to be in the race by the time its end is
  // shown.
  EXPECT_GT(Earnings(application.Host()).points, before.points);
}

TEST_F(ApplicationTest, OpenedTwiceOnlyOneGoesOn) {
  {
    App app(data.Path());
    try {
      // The exception comes out of the constructor, so there is never a second App to clean up.
      // FAIL is reached only if both could start.
      App second(data.Path());
      FAIL();
    } catch (const std::runtime_error& error) {
      EXPECT_THAT(error.what(), ::testing::HasSubstr("Velmor"));
    }
    EXPECT_TRUE(app.Application().IsPlayable());
  }
  // The folder is free again once the first App is gone.
  EXPECT_TRUE(App(data.Path()).Application().IsPlayable());
}

TEST_F(ApplicationTest, WhatQuittingKeepsIsOnTheDiskBeforeTheProgramGoes) {
  App app(data.Path());
  app.End();
  // Read while the App still exists, so it can't be its destructor that wrote the file.
  EXPECT_THAT(engine::ReadFile(data.Path() / "preferences.json").value(), ::testing::HasSubstr("funnel_length"));
}

TEST_F(ApplicationTest, ASaveThatCantBeReadMakesRoomForANewGame) {
  {
    // One start and end, so that the preferences exist as the program itself leaves them.
    App app(data.Path());
  }
  const auto file = data.Path() / "preferences.json";
  auto preferences = engine::ReadJson<base::Json>(file);
  // The text is still valid JSON; it is the seed that is no number. The failure therefore comes
  // from reading the game and not from parsing the file.
  preferences["game_round_1"] = R"({"seed":"no number","dealer":"e"})";
  std::ofstream(file) << preferences;

  App app(data.Path());
  EXPECT_TRUE(app.HasLogged("The saved game can't go on"));
  EXPECT_TRUE(app.Application().IsPlayable());
  // The source tells a game begun by this start from one that was taken up again.
  EXPECT_EQ(app.Game().config->Get<std::string>("source"), "App_Start");
}

// ---- The servers

TEST_F(ApplicationTest, FromTheFirstGameOnThePlayerHasAnAccountAndFetchedSettings) {
  App app(data.Path());
  auto& host = app.Application().Host();
  EXPECT_TRUE(host.RemoteConfigProvider().FetchedConfigAppliedTask().IsCompleted());
  ASSERT_TRUE(host.AppInfoProvider().AccountInfo());
  EXPECT_EQ(host.AppInfoProvider().AccountInfo()->publicId->size(), 8u);
  // Well below the second that a start waits when no server answers, so the settings came in time
  // and the wait didn't just run out.
  EXPECT_LT(base::Context::Current().Frames().realTime, 0.2);
}

TEST_F(ApplicationTest, TheLiveOpsServiceHearsWhoPlaysAndHowWell) {
  App app(data.Path());
  auto& host = app.Application().Host();
  for (int frame = 0; frame < 5; ++frame) app.Step();
  EXPECT_TRUE(host.VelmorLiveOps().InitTask().IsCompleted());
  const auto& kept = base::Context::Current().Get<engine::IPreferences>();
  EXPECT_EQ(kept.GetString("QLX_LiveOps_UsedId"), host.AppInfoProvider().AccountInfo()->publicId);
  EXPECT_EQ(kept.GetString("QLX_LiveOps_Attributes"), R"({"current_level":1})") << "goes with the next request";
}

TEST_F(ApplicationTest, WithoutAServerTheFirstGameWaitsASecondForSettingsAndNoLaterOne) {
  // No server is expected to answer there. The 120 frames of the constructor are about two
  // seconds, enough to outlast the wait of one.
  App app(data.Path(), {.arguments = {"velmor", "--server=http://127.0.0.1:1"}});
  const auto& frames = base::Context::Current().Frames();
  ASSERT_TRUE(app.Application().IsPlayable());
  EXPECT_NEAR(frames.realTime, 1, 0.15);
  const auto* first = &app.Game();
  const double start = frames.realTime;
  // No step follows: the new game has to be there when the call returns. A wait of even one frame
  // would leave the old game in place and fail the next check.
  Detach(app.Application().OnNewGame("next"));
  EXPECT_NE(&app.Game(), first);
  EXPECT_EQ(frames.realTime, start);
}

// ---- Advertisements

void Wait(App& app, double seconds) {
  // A frame counts as a sixtieth of a second: 0.1 seconds are 6 frames, 4.9 are 294.
  for (int frame = 0; frame < seconds * 60; ++frame) app.Step();
}

TEST_F(ApplicationTest, AnAdComesOnlyWhenThePlayerAsksForAnAid) {
  App app(data.Path());
  auto& ads = app.Application().Host().AdManager();
  Wait(app, 0.1);
  EXPECT_TRUE(ads.HasCachedRewardedVideo());
  for (const auto* placement : {"game_start", "game_end", "session_resume"})
    EXPECT_FALSE(ads.ShowInterstitial(placement).wasShown);
  EXPECT_FALSE(ads.CanShowBanner());
}

TEST_F(ApplicationTest, AnAdThatIsSeenToItsEndEarnsTheReward) {
  App app(data.Path());
  Wait(app, 0.1);
  const auto result = app.Application().Host().AdManager().ShowRewardedVideo("rewarded_hint_bid");
  // Together with the 0.2 seconds below this encloses the end of the ad: still running after 294
  // frames, done after 306, which is 5.1 seconds.
  Wait(app, 4.9);
  EXPECT_FALSE(result.task.IsCompleted());
  Wait(app, 0.2);
  ASSERT_TRUE(result.task.IsCompleted());
  EXPECT_TRUE(result.task.Result());
}

TEST_F(ApplicationTest, ATouchOnAnAdPlaysNoCard) {
  App app(data.Path());
  // Looks the hand up anew at each call, and gives an empty list while there is no game view, so
  // it can be asked at any time.
  const auto hand = [&] {
    const auto& table = app.Engine().Scene().Find<table::DefaultGameScreen>()->Logic().Game()->gameView;
    return table ? table->hands[0]->Cards() : table::CardList();
  };
  // Any card that isn't locked against dragging, or null when the player can't play.
  const auto legal = [&] {
    const auto cards = hand();
    const auto found = std::ranges::find_if(cards, [](const auto& card) { return !card->CardDragLocked(); });
    return found != cards.end() ? *found : nullptr;
  };
  // Without impatience the robot also leaves the table alone while there is nothing to play.
  testing::Robot robot(app.Engine(), 3, {.sideways = 0, .impatient = 0, .backKey = 0, .pause = 0});
  robot.PlayUntil([&] { return app.Round()->Tricks() && legal(); });
  Wait(app, 1);
  // The point is worked out once and used for both touches, so the ad above the table is all that
  // differs between them.
  const auto card = table::testing::GripOf(*legal());
  const auto cardsLeftByTouch = [&] {
    // Press and release lie a frame apart, so the program sees them one after the other. The half
    // second gives a played card time to leave the hand before the cards are counted.
    app.Engine().Input().Press(card);
    app.Step();
    app.Engine().Input().Release(card);
    Wait(app, 0.5);
    return hand().size();
  };
  const auto ad = app.Application().Host().AdManager().ShowRewardedVideo("rewarded_hint_trick");
  Wait(app, 1);
  const auto count = hand().size();
  EXPECT_EQ(cardsLeftByTouch(), count);
  Wait(app, 5);
  ASSERT_TRUE(ad.task.IsCompleted());
  // The same touch now plays a card. Without this check, a touch that missed the card would pass
  // the first one just as well.
  EXPECT_EQ(cardsLeftByTouch(), count - 1);
}

TEST_F(ApplicationTest, WhereNoAdIsThePlayerGetsTheGameBackWithATouch) {
  App app(data.Path());
  Wait(app, 0.1);
  auto& ads = app.Application().Host().modules.ads;
  // The network takes the request but never brings the ad to the screen, so only the player can
  // end the wait.
  ads.network->mood.framesToShow = sdk::AdNetworkMood::never;
  const auto isBlocked = [&] { return app.Application().adBlocker->IsRunning(); };
  const auto touch = [&] {
    const auto middle = app.Engine().Camera().ScreenSize() / 2;
    app.Engine().Input().Press(middle);
    app.Step();
    app.Engine().Input().Release(middle);
    app.Step();
  };
  const auto result = ads.adManager.ShowRewardedVideo("rewarded_hint_bid");
  app.Step();
  EXPECT_TRUE(isBlocked());
  // A touch right after the request changes nothing; only the one after five seconds ends the
  // wait. This keeps a hasty tap from giving up an ad that is merely slow.
  touch();
  EXPECT_FALSE(result.task.IsCompleted());
  // Lets real time pass without stepping the frames that Wait would need for it.
  app.Engine().PassRealTime(5);
  touch();
  EXPECT_TRUE(result.task.IsCompleted());
  EXPECT_FALSE(isBlocked());
}

// ---- The remote settings

TEST_F(ApplicationTest, TheShippedSettingsMakeTheGameWholeWithoutANetwork) {
  App app(data.Path());
  auto& host = app.Application().Host();
  const auto text = base::Context::Current().Get<engine::IResources>().LoadText("RemoteConfig").value();
  const auto& registry = host.modules.remoteConfig.registry;
  const auto result = liveops::RemoteConfigProcessor::ProcessConfigs(text, registry, true);
  ASSERT_FALSE(result.IsError()) << *result.errorMessage;
  // Goes through the registry and not through the text, so a setting that is registered but not
  // shipped is found too.
  for (const auto& definition : registry.ConfigDefinitions())
    EXPECT_TRUE(result.value.configs.at(definition.configType)) << definition.typeName;

  // From here on it counts what the running host hands out, not the result worked out above.
  auto& settings = host.RemoteConfigProvider();
  EXPECT_TRUE(settings.Get<meta::XpConfig>()->enabled);
  EXPECT_TRUE(settings.Get<meta::AvatarsCustomisationConfig>()->enabled);
  const auto difficulty = settings.Get<bots::DynamicDifficultyConfig>();
  EXPECT_TRUE(difficulty->enabled);
  EXPECT_LE(difficulty->avgGamesNumber, difficulty->minGamesPlayed) << "the opponents would follow later than promised";
  EXPECT_TRUE(settings.Get<meta::RateUsFlowConfig>()->enabled);
  EXPECT_TRUE(settings.Get<device::HapticConfig>()->enabled);
  EXPECT_TRUE(settings.Get<game::TramConfig>()->enabled);
  EXPECT_TRUE(settings.Get<game::PlayerIconAnimationEnabledConfig>()->enabled);
  // Being enabled isn't enough: with `free` at 0 a setting fails as well.
  const auto isGivenAway = [](const meta::IPowerUpConfig& config) { return config.enabled && config.free > 0; };
  EXPECT_TRUE(isGivenAway(*settings.Get<meta::BidHintPowerUpConfig>()));
  EXPECT_TRUE(isGivenAway(*settings.Get<meta::TrickHintPowerUpConfig>()));
  EXPECT_TRUE(isGivenAway(*settings.Get<meta::ChangeHandPowerupConfig>()));
  EXPECT_TRUE(isGivenAway(*settings.Get<meta::PlayedCardsPowerupConfig>()));
  EXPECT_TRUE(isGivenAway(*settings.Get<meta::ReplayRoundConfig>()));
}

TEST_F(ApplicationTest, AnalyticsHearsWhatBecomesOfFetchedSettings) {
  App app(data.Path());
  auto& host = app.Application().Host();
  // Raised first, as the checks below find the events only if the log takes them in.
  host.LoggerFactory().Settings().SetLogLevel(foundation::LogLevel::Verbose);
  host.RemoteConfigProvider().HandleFetchedConfig("{}");
  EXPECT_TRUE(app.HasLogged("Remote_Config_Invalid"));
  host.RemoteConfigProvider().HandleFetchedConfig(R"({"configs": {"localizations": {"url": ""}}})");
  // The event for the refused settings is there at once; the one for saved settings is looked for
  // a frame later.
  app.Step();
  EXPECT_TRUE(app.HasLogged("Remote_Config_Saved"));
}

TEST_F(ApplicationTest, AnalyticsHearsHowLongTheFirstFrameTook) {
  struct Watch final : engine::IStartupTimePlugin {
    std::int64_t GetElapsedTimeSinceInitMs() override { return 700; }
    std::int64_t GetElapsedTimeSinceProcessStartMs() override { return 900; }
  };
  // The plugin has to be in place before the first frame, and the App's constructor already runs
  // that one. Setting it afterwards would be too late.
  const auto useWatch = [] {
    base::Context::Current().Get<engine::Plugins>().Set<engine::IStartupTimePlugin>(std::make_shared<Watch>());
  };
  // The log level comes as an argument for the same reason: raising it on the host, as the test
  // before does, would miss an event from the start.
  App app(data.Path(), {.arguments = {"velmor", "--qlxloglevel=Info"}, .beforeTheStart = useWatch});
  // 700 serves for both `time` and `engine`, while 900, counted from the start of the process,
  // goes to `sysctl`.
  EXPECT_TRUE(app.HasLogged(R"({"time":700,"engine":700,"sysctl":900)"));
}

TEST_F(ApplicationTest, AnalyticsHearsOnceWhetherThePlayerMayBeFollowed) {
  for (int start = 0; start < 2; ++start) {
    App app(data.Path());
    // The count is kept in the folder, so a second event at the second start would make it 2.
    EXPECT_EQ(app.Application().Host().Analytics().EventCounter().TryGetEventCount("LAT"), 1);
  }
}

TEST_F(ApplicationTest, TheRacesOfThisWeekAndTheNextAreThereFromTheFirstGameOn) {
  App app(data.Path());
  for (int frame = 0; frame < 10; ++frame) app.Step();
  std::vector<std::int32_t> ids;
  for (const auto& event : app.Application().Host().EventRepository().All()) ids.push_back(event->Id());
  // The order is compared too. The ids can be written down because the App's clock is set by hand
  // and doesn't follow the machine's.
  EXPECT_EQ(ids, (std::vector{20260112, 20260119, 1}));
}

// ---- The end

struct UsesTheHostInTheEnd {
  // Runs when the coroutine that holds it is finished or destroyed, and adds 1 if a Host can still
  // be found at that moment, otherwise 0.
  ~UsesTheHostInTheEnd() { served += base::Context::Current().Find<Host>() != nullptr; }
  int& served;
};

// There are two for a player whose clock was wrong.
TEST_F(ApplicationTest, WhoComesBackAfterRacesSeesTheirEndsBeforeTheFirstGame) {
  using State = enum leaderboards::ILeaderboards::State;
  const auto file = data.Path() / "preferences.json";
  // JoinRace has already made one race active; joining this event as well gives the player two.
  JoinRace([](Host& host) { host.EventScheduler().JoinEvent(20260112); });
  auto player = engine::ReadJson<base::Json>(file);
  player.erase("config");  // no game was left open
  std::ofstream(file) << player;

  // After ten days both races are over. Their popups hold up the first game, so the constructor
  // may return before it is playable, and the loop below goes on from there.
  App app(data.Path(), {.daysLater = 10});
  auto& application = app.Application();
  auto& leaderboards = application.Host().Leaderboards();
  std::vector<std::int32_t> ended;
  for (int frame = 0; frame < 240 && !application.IsPlayable(); ++frame) {
    auto* end = dynamic_cast<leaderboards::LeaderboardInfoPopup*>(application.navigation->Top());
    // A popup stays on top while it closes; without this check the same end would be counted again
    // in the following frames.
    if (end && !end->IsClosing()) {
      // Read before the click, which lets the program go on to the next race.
      ended.push_back(leaderboards.ActiveLeaderboardId());
      end->OnContinueClicked();
    }
    app.Step();
  }
  EXPECT_THAT(ended, ::testing::UnorderedElementsAre(1, 20260112));
  EXPECT_TRUE(application.IsPlayable());
  EXPECT_NE(leaderboards.State(), State::Finished);
}

TEST_F(ApplicationTest, FlowsThatStillWaitGoBeforeTheServicesThatTheyUse) {
  int served = 0;
  // Both values are parameters and not captures: a coroutine copies its parameters into its own
  // frame, whereas captures stay in the lambda object.
  const auto wait = [](int* served, base::Task<> end) -> base::Task<> {
    const UsesTheHostInTheEnd guard{*served};
    co_await end;
  };
  {
    App app(data.Path());
    // One flow waits for a delay that is far from over, the other for a worker. No step follows,
    // so the end of the App finds them as they are.
    Detach(wait(&served, base::Delay(1000)));
    Detach(wait(&served, base::RunOnWorker([] {})));
  }
  // 2 means that both guards were destroyed, and both while the Host was still there. A flow that
  // was left over or went too late would lower the sum.
  EXPECT_EQ(served, 2);
}

// ---- Popups before a game

TEST_F(ApplicationTest, TheSplashStaysBehindThemWhileThePlayerIsAway) {
  // Takes away the consent that the fixture wrote, so the start stops before the first game.
  std::filesystem::remove_all(data.Path() / "AppInfo");
  App app(data.Path());
  ASSERT_FALSE(app.Application().IsPlayable());
  app.Engine().Suspend(1000);
  for (int frame = 0; frame < 60; ++frame) app.Step();
  EXPECT_TRUE(app.Application().navigation->Splash().Object().IsActive());
}

// Wants to be shown every time, and stays open until the test completes `closed`. `shown` counts
// how often a new game got as far as the popup.
struct SlowPopup : ui::IPopup {
  std::string Name() const override { return "Rate_Us"; }
  bool ShouldIncrementAppStartCount(std::int32_t) override { return false; }
  bool ShouldShow(const ui::TriggerCondition&) override { return true; }
  base::Task<> Show(std::string) override {
    ++shown;
    return closed.Get();
  }
  base::Completion<> closed;
  int shown = 0;
};

TEST_F(ApplicationTest, OneGameAtATimeIsOnItsWay) {
  App app(data.Path());
  auto& application = app.Application();
  const auto popup = std::make_shared<SlowPopup>();
  application.Host().PopupManager().RegisterPopup(popup);

  Detach(application.OnNewGame("first"));
  // Asked for while the first request still waits for the popup. It is dropped and not queued:
  // after the popup closes, `shown` is still 1 and the game's source is "first".
  Detach(application.OnNewGame("second"));
  app.Step();
  EXPECT_EQ(popup->shown, 1);
  popup->closed.Set();
  app.Step();
  EXPECT_EQ(popup->shown, 1);
  EXPECT_EQ(app.Game().config->Get<std::string>("source"), "first");

  // With the first game there the way is free again, so this request reaches the popup at once,
  // without a step.
  Detach(application.OnNewGame("third"));
  EXPECT_EQ(popup->shown, 2);
}

TEST_F(ApplicationTest, ThePlayerIsSignedInFromTheStart) {
  App app(data.Path());
  auto& achievements = app.Application().Host().AchievementManager();
  // The task has to be complete as soon as it is returned; no frame is stepped in between.
  EXPECT_TRUE(achievements.Reporter().LoadAchievementDescriptions().IsCompleted());
}

TEST_F(ApplicationTest, APopupThatFailsDoesntCostTheGame) {
  App app(data.Path());
  const auto popup = std::make_shared<SlowPopup>();
  // The error is set beforehand, so Show returns a task that has already failed. The failure has
  // to end up in the log while the new game begins all the same.
  popup->closed.SetError(std::make_exception_ptr(std::runtime_error("no store")));
  app.Application().Host().PopupManager().RegisterPopup(popup);
  Detach(app.Application().OnNewGame("again"));
  EXPECT_TRUE(app.HasLogged("no store"));
  EXPECT_EQ(app.Game().config->Get<std::string>("source"), "again");
}

}  // namespace
}  // namespace host
