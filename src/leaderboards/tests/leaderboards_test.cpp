/*
 * Runs the leaderboard service over an in-process server, a clock set by hand and storage that
 * survives a restart, and checks joining, scoring, prizes and the change from race to race. A
 * Device holds clock, folder and preferences; an App wires the services up over it, and a new App
 * on the same Device acts as a restart of the program. The tests reach level 4, play through
 * App::Win, then move the clock or disturb the storage and look at the race, its scores and the
 * inventory.
 */
#include "leaderboards/leaderboards.h"

#include <gmock/gmock.h>

#include <limits>

#include "analytics/testing/recording_analytics.h"
#include "backend/door.h"
#include "base/testing/temporary_folder.h"
#include "engine/storage/folders.h"
#include "engine/storage/memory_preferences.h"
#include "engine/storage/resources.h"
#include "engine/testing/scripted_web.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/context_dates.h"
#include "foundation/testing/fake_app_info_provider.h"
#include "foundation/testing/memory_data_source.h"
#include "game/app/game_config.h"
#include "game/app/save_data_source.h"
#include "game/kernel/save.h"
#include "liveops/events/composers.h"
#include "meta/avatars/avatars_customisation_manager.h"
#include "meta/inventory.h"

namespace leaderboards {
namespace {

using base::DateTime;
using base::TimeSpan;
using foundation::testing::MemoryDataSource;
using liveops::events::EventState;
using State = enum ILeaderboards::State;

// Noon in the week that began on Monday the 12th, so the weekly race 20260112 has 84 hours left.
// Many expected numbers below rest on this date.
const DateTime thursday = DateTime::Utc(2026, 1, 15, 12);

// Has no base class, so a handler for std::exception doesn't take it, while one for everything
// does.
struct Killed {};

// The process dies as soon as the disk has the player's state, or the next change of it fails.
struct MortalPreferences : engine::MemoryPreferences {
  // A flag is cleared before its throw, so the fault hits one call and later ones work again, also
  // in an App that is restarted on the same Device.
  bool killsAfterSave = false, failsToChange = false;
  void Save() override {
    if (std::exchange(killsAfterSave, false)) throw Killed();
  }
  void Changed() override {
    if (std::exchange(failsToChange, false)) throw std::runtime_error("no memory");
  }
};

// What outlasts the program.
struct Device {
  base::testing::TemporaryFolder folder;
  std::shared_ptr<base::ManualClock> clock = std::make_shared<base::ManualClock>(thursday);
  MortalPreferences preferences;
  bool hasFixedAnswer = false;  // in place of the server's: it is there at once
};

// All that competitions stand on, over the servers that the game itself plays.
struct App : foundation::ITickableService {
  explicit App(Device& itsDevice) : device(itsDevice), context({device.clock, nullptr, 0}) {
    context.Set<engine::IResources>(std::make_shared<engine::Resources>("assets/resources"));
    context.Set(std::make_shared<engine::Folders>(engine::Folders{{}, {}, device.folder.Path()}));
    // The server is asked with the App's own dates, so it moves in time with the device's clock.
    // The lambda holds this, which is why an App must stay where it was built.
    context.Set<engine::IWeb>(
        std::make_shared<backend::Door>(web, std::make_shared<backend::Server>(), [this] { return dates.UtcNow(); }));
    experience.Init();
    avatars.Initialize();
    ordell.emplace(appInfo, loggers);
    events.emplace(loggers, ordell->ordell, dates, *this);
    leaderboards.emplace(Leaderboards::Services{{events->eventRepository, events->eventScheduler, dates, analytics,
                                                 avatars, names, PlaytimeCalculator(logger), ScoreCalculator(logger)},
                                                *events->eventService,
                                                events->onboardingManager,
                                                inventory,
                                                experience,
                                                config,
                                                state,
                                                device.preferences});
    ordell->Initialize();
    events->Initialize();
    // Raised before the leaderboards' Init, so the event service reports itself ready before they
    // have started.
    if (device.hasFixedAnswer) events->eventService->Initialized()();
    leaderboards->Init();
    // Tests meet the app after three ticked seconds, not in the middle of its start.
    Pass(3);
  }

  base::Event<>& SecondElapsed() override { return secondElapsed; }
  void Pass(int seconds = 1) {
    for (; seconds > 0; --seconds) {
      // The context steps first, so what it brings is there when the listeners of the second are
      // called.
      context.Step(1);
      secondElapsed();
    }
  }
  // For a date that comes while the app is open. The tick after it lets the services notice the
  // new date; a closed app gets its date through the clock and Restart instead.
  void Reach(DateTime date) {
    device.clock->Set(date);
    Pass();
  }
  // Level 4 is 300 xp. It overwrites the quantity rather than adding to it, so calling it after a
  // prize would wipe that prize out.
  void ReachLevel(int level) { inventory.Set("xp", (level - 1) * 100); }
  // As the table does it before a game and after it was won.
  LeaderboardChange Win() {
    // Pays a finished race and joins the next one before the game counts, so a single Win can
    // close one race and score in another.
    leaderboards->UpdateActiveLeaderboard();
    game::GameResult result({});
    result.SetWinner(game::Players::ThisTeam);
    const auto config = std::make_shared<game::Config>();
    config->Set(game::GameConfig::XpKey, true);
    config->Set(game::GameConfig::ScoreKey, game::ScoreTarget::Target250);
    // A game that counts for nothing gives an empty change with a ScoreChange of 0, which the
    // tests use to recognise it.
    return leaderboards->CountGame(result, game::GameConfig(config)).value_or(LeaderboardChange());
  }
  int Count(std::string_view event) const {
    return int(std::ranges::count(analytics.events, event, &analytics::AnalyticsEventProxy::name));
  }

  // Stays before context, whose initialiser reads the clock through it.
  Device& device;
  base::Context context;
  engine::testing::ScriptedWeb web;
  base::Event<> secondElapsed;
  foundation::testing::ContextDates dates;
  foundation::testing::FakeAppInfoProvider appInfo;
  foundation::LoggerFactory& loggers = foundation::LoggerFactory::Default();
  foundation::ILogger& logger = loggers.GetLogger();
  analytics::testing::RecordingAnalytics analytics;

  // Inventory and leaderboard state go through this into the device's preferences, while the
  // events are kept as files in its folder. Tests can therefore lose one and keep the other.
  game::PrefsSave save{device.preferences};
  meta::Inventory inventory{save};
  static meta::XpConfig Levels() {
    meta::XpConfig levels;
    levels.enabled = true;
    // ReachLevel counts on these 100 xp for a level.
    levels.levelConfigs = {{1, 100, {}}, {50, 0, {}}};
    return levels;
  }
  MemoryDataSource<meta::XpConfig> levels{Levels()};
  meta::XpConfigManager experience{levels, inventory, save};
  MemoryDataSource<meta::AvatarsCustomisationConfig> avatarsConfig{{true}};
  MemoryDataSource<meta::AvatarsBank> avatarsBank{{{{"default", "a"}, {"luna", "b"}, {"reed", "c"}}}};
  MemoryDataSource<meta::AvatarsCustomisationManagerState> avatarsState;
  meta::AvatarsCustomisationManager avatars{avatarsConfig, avatarsBank, avatarsState};
  DefaultNamesProvider names;
  // The level that opens the competitions, which the tests reach with ReachLevel(4).
  MemoryDataSource<LeaderboardConfig> config{{4}};
  game::SaveDataSource<LeaderboardsState> state{LeaderboardsState::Key, save};

  // Optional because they can be built only once the constructor has put resources, folders and
  // web into the context. The order matters at the end too: leaderboards go first, then the events
  // they refer to, then ordell.
  std::optional<liveops::events::OrdellComposer> ordell;
  std::optional<liveops::events::EventSchedulerComposer> events;
  std::optional<Leaderboards> leaderboards;
};

class LeaderboardsTest : public ::testing::Test {
 protected:
  Leaderboards& Service() { return *app->leaderboards; }
  void Restart() {
    // Without the reset, the assignment would build the new App while the old one was still alive
    // on the same Device.
    app.reset();
    app = std::make_unique<App>(device);
  }

  // Declared before app, which keeps a reference to it, and so destroyed after it.
  Device device;
  std::unique_ptr<App> app = std::make_unique<App>(device);
};

// From the first start to the level that the second prize brings.
TEST_F(LeaderboardsTest, BringAPlayerFromOneRaceToTheNext) {
  // At level 1 the win counts for no race.
  app->Win();
  EXPECT_EQ(Service().State(), State::Locked);
  EXPECT_EQ(Service().UnlockLevel(), 4);

  app->ReachLevel(4);
  const auto first = app->Win();
  ASSERT_EQ(Service().State(), State::Active);
  EXPECT_EQ(Service().ActiveLeaderboardId(), 1);
  EXPECT_EQ(first.currentLeaderboard.size(), 9u);
  EXPECT_EQ(first.ScoreChange(), 12);
  // A better place is a smaller number.
  EXPECT_LT(first.currentRank, first.oldRank);
  // The first race lasts 48 hours from joining. The tolerance of 6 minutes covers the seconds
  // ticked since.
  EXPECT_NEAR(Service().TimeLeft().TotalHours(), 48, 0.1);
  for (int i = 0; i < 20; ++i) app->Win();
  EXPECT_EQ(Service().Rank(), 1);

  // It ends while the app is closed.
  device.clock->Set(thursday.AddDays(2).AddHours(1));
  Restart();
  ASSERT_EQ(Service().State(), State::Finished);
  const auto before = app->inventory.QuantityOf("xp");
  EXPECT_EQ(Service().Reward().at(0).quantity, 400);
  // This Win first collects the 400 of race 1 and then scores in the weekly race, which has 20
  // players instead of 9.
  app->Win();
  EXPECT_EQ(app->inventory.QuantityOf("xp"), before + 400);
  EXPECT_EQ(app->Count("Event_Complete"), 1);
  EXPECT_EQ(Service().ActiveLeaderboardId(), 20260112);
  EXPECT_EQ(Service().GetLeaderboard().size(), 20u);

  app->Reach(DateTime::Utc(2026, 1, 19, 0, 1));
  // The recorder belongs to the App, so this counts since the last Restart: race 1 was closed
  // after it, and the week ended just now.
  EXPECT_EQ(app->Count("Event_End"), 2) << "one for each race";
  Restart();
  app->Win();
  EXPECT_EQ(Service().ActiveLeaderboardId(), 20260119);
  EXPECT_EQ(app->Count("Event_Delivery"), 1) << "only the week that was new is told";
}

// The prize and the event lie in different files.
TEST_F(LeaderboardsTest, PayAPrizeOnceAlsoIfTheAppIsKilledMeanwhile) {
  app->ReachLevel(4);
  for (int i = 0; i < 20; ++i) app->Win();
  app->Reach(thursday.AddDays(2).AddHours(1));
  const auto before = app->inventory.QuantityOf("xp");
  // The throw comes with the save of the player's state, so the prize may be on disk while the
  // event's own file still says that it is owed.
  device.preferences.killsAfterSave = true;
  Service().UpdateActiveLeaderboard();
  // Minus three days is Monday the 12th, before race 1 was joined. 2.1 days is after its end, when
  // an unpaid race would be paid; the sum below allows one payment over both visits.
  for (const double days : {-3.0, 2.1}) {  // at first the clock is behind
    device.clock->Set(thursday.AddDays(days));
    Restart();
    Service().UpdateActiveLeaderboard();
  }
  EXPECT_EQ(app->inventory.QuantityOf("xp"), before + 400);
  EXPECT_EQ(Service().ActiveLeaderboardId(), 20260112);
}

// Whichever file was written first.
TEST_F(LeaderboardsTest, GoOnForWhoWasKilledJustAfterJoining) {
  app->ReachLevel(4);
  // Joins behind the service's back, so the event's file knows of it and the leaderboards' own
  // state doesn't.
  ASSERT_TRUE(app->events->eventScheduler.JoinEvent(1));
  Restart();
  EXPECT_EQ(Service().ActiveLeaderboardId(), 1);
  EXPECT_EQ(Service().GetLeaderboard().size(), 9u);
}

TEST_F(LeaderboardsTest, HoldUpNoGameWithAnError) {
  app->ReachLevel(4);
  EXPECT_EQ(app->Win().ScoreChange(), 12);
  device.preferences.failsToChange = true;
  // The failed change costs this game its points but doesn't escape as an exception, and the next
  // win counts again.
  EXPECT_EQ(app->Win().ScoreChange(), 0);
  EXPECT_EQ(app->Win().ScoreChange(), 12);
  app->Reach(thursday.AddDays(2).AddHours(1));
  device.preferences.failsToChange = true;
  EXPECT_NO_THROW(Service().UpdateActiveLeaderboard());
  Restart();
  EXPECT_EQ(app->Win().ScoreChange(), 12);
}

TEST_F(LeaderboardsTest, PayAPrizeOnceAlsoIfItCantBeShown) {
  app->ReachLevel(4);
  for (int i = 0; i < 20; ++i) app->Win();
  app->Reach(thursday.AddDays(2).AddHours(1));
  const auto before = app->inventory.QuantityOf("xp");
  // Throws on each change of a quantity, that is, when the prize is already being booked. The two
  // further updates must then neither pay again nor get stuck in race 1.
  const auto view = app->inventory.OnItemQuantityChanged().Subscribe(
      [](std::string_view, std::int64_t) { throw std::runtime_error("no memory"); });
  for (int i = 0; i < 3; ++i) Service().UpdateActiveLeaderboard();
  EXPECT_EQ(app->inventory.QuantityOf("xp"), before + 400);
  EXPECT_EQ(Service().ActiveLeaderboardId(), 20260112);
}

TEST_F(LeaderboardsTest, KeepTheTrophiesOfWhoLosesTheEventsFile) {
  app->ReachLevel(4);
  for (int i = 0; i < 3; ++i) app->Win();
  // The app goes first, so that it can't write the file again after its removal.
  app.reset();
  std::filesystem::remove(device.folder.Path() / "EventScheduler/EventRepository.json");
  Restart();
  // 48 points: the three wins from before the loss and this one, so the score must come from the
  // preferences.
  EXPECT_EQ(app->Win().currentLeaderboard.at(Service().Rank()).score, 4 * 12);
}

TEST_F(LeaderboardsTest, RememberThePlayerAlsoIfTheEventsComeFirst) {
  Service().MarkFtueAsShown();
  // The App in use was built without it; it takes effect with the Restart.
  device.hasFixedAnswer = true;
  Restart();
  app->ReachLevel(4);
  app->Win();
  EXPECT_FALSE(Service().ShouldShowFtue());
}

TEST_F(LeaderboardsTest, GoOnWithARaceThatIsAnnouncedOnceMore) {
  app->ReachLevel(4);
  app->Win();
  app->Reach(thursday.AddDays(3));
  // Closes race 1. The two files removed below are what records that, so after the restart the
  // event looks new.
  Service().UpdateActiveLeaderboard();
  app.reset();
  for (const char* lost : {"EventScheduler/CompletedEventRepository.json", "Onboarding/OnboardingData.json"})
    ASSERT_TRUE(std::filesystem::remove(device.folder.Path() / lost));
  Restart();
  const auto points = app->Win().ScoreChange();
  Restart();
  // Just the wins on both sides of the second restart count, nothing from the race that was
  // closed.
  EXPECT_EQ(app->Win().currentLeaderboard.at(Service().Rank()).score, 2 * points);
}

// With a clock that was ahead, the player joined a race or only saw it begin. The app stays open, or doesn't.
TEST_F(LeaderboardsTest, BringThePlayerBackFromTheFuture) {
  // A newcomer's race runs 48 hours from joining. Joined 0.01 days ahead, it ends 0.24 hours
  // later, hence 48.24; after 3650 days ahead it is brought back to 48. The others are in the
  // weekly race with its 84 hours.
  const struct {
    double daysAhead;
    bool isNewcomer, joins;
    std::int32_t race;
    double hoursLeft;
  } cases[] = {
      {3650, true, true, 1, 48},      {0.01, true, true, 1, 48.24},    {3650, false, true, 20260112, 84},
      {5, false, true, 20260112, 84}, {5, false, false, 20260112, 84},
  };
  // Each case runs twice: run / 2 picks it, and an odd run keeps the app open. Run 3 is the second
  // case with an open app.
  for (int run = 0; run < 2 * int(std::size(cases)); ++run) {
    const auto& each = cases[run / 2];
    const bool staysOpen = run % 2 == 1;
    SCOPED_TRACE(::testing::Message() << each.daysAhead << " days, " << each.isNewcomer << each.joins << staysOpen);
    Device phone;
    const auto visit = [&](DateTime date) {
      phone.clock->Set(date);
      // An open app just sees the date jump; otherwise a new one starts at that date. The first
      // visit of a run builds one in both modes, as app is empty then.
      if (staysOpen && app) return app->Pass(5);
      app.reset();
      app = std::make_unique<App>(phone);
    };
    app.reset();
    visit(thursday);
    visit(thursday.AddDays(each.daysAhead));
    app->ReachLevel(4);
    // Refers into the current app, so it must not be used after the next visit, which may replace
    // that app.
    auto& events = app->events->eventScheduler;
    if (!each.isNewcomer) ASSERT_TRUE(events.JoinEvent(1) && events.CompleteEvent(1));
    if (each.joins) app->Win();
    visit(thursday);
    const auto change = app->Win();
    EXPECT_EQ(Service().ActiveLeaderboardId(), each.race);
    EXPECT_NEAR(Service().TimeLeft().TotalHours(), each.hoursLeft, 0.1);
    // A newcomer keeps the win from the future and adds this one, 24. The others won in another
    // week's race or not at all, so they have 12.
    EXPECT_EQ(change.currentLeaderboard.at(change.currentRank).score, each.isNewcomer ? 24 : 12);
    visit(thursday.AddDays(7));
    app->Win();
    EXPECT_EQ(Service().ActiveLeaderboardId(), 20260119);
    // The app refers to phone, which ends with this pass of the loop.
    app.reset();
  }
}

TEST_F(LeaderboardsTest, GoOnAfterALookIntoTheFuture) {
  app->ReachLevel(4);
  app->Win();
  device.clock->Set(thursday.AddDays(30));
  Restart();
  // Looking at the state completes nothing; that takes UpdateActiveLeaderboard, which isn't called
  // here. So the race can go on when the clock returns.
  EXPECT_EQ(Service().State(), State::Finished);
  device.clock->Set(thursday.AddHours(1));
  Restart();
  EXPECT_NEAR(Service().TimeLeft().TotalHours(), 47, 0.1);
  const auto change = app->Win();
  EXPECT_EQ(change.currentLeaderboard.at(change.currentRank).score, 24);
}

TEST_F(LeaderboardsTest, WaitWhileTheClockIsBehind) {
  app->ReachLevel(4);
  ASSERT_TRUE(app->events->eventScheduler.JoinEvent(1) && app->events->eventScheduler.CompleteEvent(1));
  // Four days earlier is Sunday the 11th, in the week of the 5th, which starts at 12 points. Back
  // on Thursday the waiting race still has its 12 and reaches 24.
  for (const auto& [date, race, score] : {std::tuple(thursday, 20260112, 12),
                                          {thursday.AddDays(-4), 20260105, 12},
                                          {thursday.AddHours(1), 20260112, 24}}) {
    device.clock->Set(date);
    Restart();
    app->Win();
    EXPECT_EQ(Service().ActiveLeaderboardId(), race);
    EXPECT_EQ(Service().GetLeaderboard().at(Service().Rank()).score, score);
  }
}

// The clock was behind at the last visit before its end.
TEST_F(LeaderboardsTest, PayARaceThatEndedWhileItWaited) {
  app->ReachLevel(4);
  ASSERT_TRUE(app->events->eventScheduler.JoinEvent(1) && app->events->eventScheduler.CompleteEvent(1));
  for (int i = 0; i < 100; ++i) app->Win();
  device.clock->Set(thursday.AddDays(-7));
  Restart();
  app->Win();
  // Tuesday the 20th: both weeks are over, so two races are owed at once and are settled one
  // update at a time, the older first.
  device.clock->Set(thursday.AddDays(5));
  Restart();
  app->Pass();
  const auto before = app->inventory.QuantityOf("xp");
  for (const int race : {20260105, 20260112}) {
    EXPECT_EQ(Service().State(), State::Finished);
    EXPECT_EQ(Service().ActiveLeaderboardId(), race);
    Service().Refresh();  // as its end is shown
    Service().UpdateActiveLeaderboard();
  }
  // The two prizes together.
  EXPECT_EQ(app->inventory.QuantityOf("xp"), before + 1500);
  EXPECT_EQ(Service().ActiveLeaderboardId(), 20260119);
}

TEST_F(LeaderboardsTest, SurviveImpossibleRules) {
  app->ReachLevel(4);
  constexpr auto most = std::numeric_limits<std::int32_t>::max();
  // References into the live model, so the changed rules hold at once, without a restart.
  auto& race = *app->events->eventRepository.Get(1)->eventModel->activities.at(0).flexible;
  auto& rules = std::get<liveops::events::LeaderboardSchema>(*race.payload);
  rules.classic250ScoreReward = rules.hardModeScoreReward = most;
  race.rankedRewards.at(0).rewards.at(0).quantity = -most;
  // A second win at the maximum would overflow a 32-bit sum; the score has to stop there.
  for (int i = 0; i < 2; ++i) app->Win();
  EXPECT_EQ(Service().GetGameWinScore(250, true), most);
  EXPECT_EQ(Service().GetLeaderboard().at(1).score, most);
  EXPECT_TRUE(Service().Reward().empty()) << "a prize takes nothing away";
}

TEST_F(LeaderboardsTest, GiveTheTesterTheNextWin) {
  app->ReachLevel(4);
  app->Win();
  Service().DebugSet250GameReward(300);
  // Asking uses the value up: the first call gives 300, the next one the usual 18.
  EXPECT_EQ(Service().GetGameWinScore(250, true), 300);
  EXPECT_EQ(Service().GetGameWinScore(250, true), 18);
  EXPECT_EQ(Service().GetGameWinScore(100, true), 6);
  Service().DebugSetPositionAfterWin(3);
  const auto change = Service().IncreasePlayerScore(12);
  EXPECT_EQ(change.currentRank, 3);
  EXPECT_EQ(change.currentLeaderboard.at(3).name, "YOU");
  EXPECT_EQ(change.currentLeaderboard.at(1).score, 800);
  // The staged change shows place 3, but neither it nor its 12 points are stored. The 12 here come
  // from the Win above.
  EXPECT_EQ(Service().GetLeaderboard().at(Service().Rank()).score, 12);
}

}  // namespace
}  // namespace leaderboards
