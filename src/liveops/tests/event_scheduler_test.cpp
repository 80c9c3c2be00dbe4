/*
 * Runs the event scheduler with a scripted server, a clock set by hand and a temporary folder, and
 * checks which events it stores, tells of and drops. Device holds what survives a restart, App
 * holds the services of one run, and EventsTest joins the two. A test scripts an answer, usually
 * with Announce, calls Initialize, then moves the clock and calls Pass so that the scheduler
 * notices. The outcome is read from Told, which empties itself, and from Stored.
 */
#include <gmock/gmock.h>

#include <boost/algorithm/string/join.hpp>

#include "backend/door.h"
#include "base/testing/temporary_folder.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "engine/testing/memory_resources.h"
#include "engine/testing/scripted_web.h"
#include "foundation/data/data_source_overrides.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/fake_app_info_provider.h"
#include "liveops/events/composers.h"

namespace liveops::events {
namespace {

using base::DateTime;
using base::TimeSpan;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

const DateTime noon = DateTime::Utc(2026, 1, 15, 12);

// What outlasts the program.
struct Device {
  std::shared_ptr<base::testing::TemporaryFolder> folder = std::make_shared<base::testing::TemporaryFolder>();
  std::shared_ptr<base::ManualClock> clock = std::make_shared<base::ManualClock>(noon);
  std::shared_ptr<engine::testing::ScriptedWeb> web = std::make_shared<engine::testing::ScriptedWeb>();
  // Initialised from web, so it must stay below it. A test that sets another way has to do so
  // before the App is made, because Process hands it over on construction.
  std::shared_ptr<engine::IWeb> way = web;  // to the servers
};

// What services stand on from one start of the program to its end.
struct Process : foundation::IDateTimeProvider, foundation::ITickableService {
  explicit Process(const Device& device) : context({device.clock, nullptr, 0}) {
    resources->texts["OrdellAppData"] = R"({"server_url_staging": "https://velmor.invalid"})";
    context.Set<engine::IResources>(resources);
    context.Set(std::make_shared<engine::Folders>(engine::Folders{{}, {}, device.folder->Path()}));
    context.Set(device.way);
    loggers.Settings().SetLogLevel(foundation::LogLevel::Verbose);
  }
  DateTime UtcNow() const override { return base::Context::Current().Clock().UtcNow(); }
  base::Event<>& SecondElapsed() override { return secondElapsed; }

  base::Context context;
  std::shared_ptr<engine::testing::MemoryResources> resources = std::make_shared<engine::testing::MemoryResources>();
  base::Event<> secondElapsed;
  foundation::LoggerFactory& loggers = foundation::LoggerFactory::Default();
};

struct App : Process {
  explicit App(const Device& device) : Process(device) {
    // Subscribed before Initialize, so that nothing told during it is missed. The word is captured
    // by value because the handler outlives this call.
    const auto follow = [this](base::Event<std::int32_t>& event, std::string what) {
      event.SubscribeForever([this, what](std::int32_t id) { told.push_back(what + " " + std::to_string(id)); });
    };
    follow(scheduler.EventStarted(), "started");
    follow(scheduler.EventEnded(), "ended");
    follow(scheduler.EventRemoved(), "removed");
    follow(scheduler.EventCompleted(), "completed");
    module.eventService->Initialized().SubscribeForever([this] { told.push_back("initialized"); });
  }
  // Runs for each App that a test makes, restarts included, so a logged exception that was not
  // expected fails the test.
  ~App() { EXPECT_EQ(context.Log().Count(base::ConsoleLevel::Exception), exceptions); }

  // A frame for each second is enough here.
  void Pass(int seconds = 1) {
    for (; seconds > 0; --seconds) {
      context.Step(1);
      secondElapsed();
    }
  }
  // Since the last time.
  std::vector<std::string> Told() { return std::exchange(told, {}); }
  // "7:3": event 7 was started and joined.
  std::vector<std::string> Stored() const {
    // The number is the sum of the state bits: 1 for started, 2 for joined, 4 for ended. So "7:5"
    // is an event that started and ended without being joined.
    std::vector<std::string> events;
    for (const auto& event : module.eventRepository.All())
      events.push_back(std::to_string(event->Id()) + ":" + std::to_string(int(event->state)));
    return events;
  }
  bool HasLogged(const std::string& part) { return context.Log().Contains(part); }

  foundation::testing::FakeAppInfoProvider appInfo;
  OrdellComposer ordell{appInfo, loggers};
  EventSchedulerComposer module{loggers, ordell.ordell, *this, *this};
  EventScheduler& scheduler = module.eventScheduler;
  std::vector<std::string> told;
  std::size_t exceptions = 0;  // that the test expects
};

class EventsTest : public ::testing::Test {
 protected:
  // An event that begins and ends so many hours from noon.
  static std::string Race(int id, double begin, double end, const std::string& more = {}) {
    // The least that passes validation: a type key, parameters and one activity with a config_ref.
    // Whatever is in more comes right after end_at and so must begin with a comma.
    return R"({"type_key": "leaderboard", "parameters": {}, "activities": [{"config_ref": "week"}], "event_id": )" +
           std::to_string(id) + R"(, "start_at": )" + Moment(begin) + R"(, "end_at": )" + Moment(end) + more + "}";
  }
  // For 0.5 this gives 1768478400 + 1800 = 1768480200.
  static std::string Moment(double hours) { return std::to_string(noon.AddHours(hours).UnixSeconds()); }

  void Announce(const std::vector<std::string>& events, const std::string& more = {}) {
    // Answers to the same address are used up in the order they were scripted, so each Initialize
    // that asks needs its own.
    device.web->Answer("events/current", 200, R"({"events": [)" + boost::join(events, ", ") + "]" + more + "}");
  }
  void Restart() {
    // The old App must be gone before the new one reads the folder; plain assignment would build
    // the new one first.
    app.reset();
    app = std::make_unique<App>(device);
  }
  // All that the server has to say.
  void Initialize() {
    app->module.Initialize();
    app->Pass(3);
  }

  Device device;
  std::unique_ptr<App> app = std::make_unique<App>(device);
};

// ---- What the server says

TEST_F(EventsTest, AsksUntilTheServerTellsOfEvents) {
  device.web->Answer("api/v3/init", 200, "{}");
  // Neither a 503 nor an object without events settles the matter, so the third request of this
  // kind brings the event. With the one to init that makes four.
  device.web->Answer("events/current", 503);
  device.web->Answer("events/current", 200, "{}");
  Announce({Race(7, 1, 2)});
  app->ordell.Initialize();
  app->Pass();
  app->module.Initialize();
  app->Pass(20);
  EXPECT_THAT(app->Told(), IsEmpty());
  app->Pass(5);
  EXPECT_THAT(app->Told(), ElementsAre("initialized"));
  EXPECT_THAT(app->Stored(), ElementsAre("7:0"));
  EXPECT_EQ(device.web->requests.size(), 4u);
}

TEST_F(EventsTest, TakesTheAnswerThatCameAtTheStart) {
  device.web->Answer("api/v3/init", 200, R"({"events": [)" + Race(7, 1, 2) + "]}");
  app->ordell.Initialize();
  app->Pass();
  app->module.Initialize();
  EXPECT_THAT(app->Stored(), ElementsAre("7:0"));
  EXPECT_EQ(device.web->requests.size(), 1u);

  // A list of onboarding events alone counts as news, unlike the empty object in the test above.
  // Event 7 is not announced any more and was not joined, so it goes.
  device.web->Answer("api/v3/init", 200, R"({"onboarding_events": []})");
  Detach(app->module.eventService->Reinitialize());
  app->Pass();
  EXPECT_THAT(app->Stored(), IsEmpty());
}

TEST_F(EventsTest, LoadsOnboardingEventsFromTheirFiles) {
  const auto onboarding = [](const std::string& urls) { return R"(, "onboarding_events": [)" + urls + "]"; };
  // Of the five files, one never arrives, one is missing and one holds null. The other two are
  // stored after event 7, in the order of their addresses.
  Announce({Race(7, 1, 2)},
           onboarding(R"({"configuration_cdn": "https://cdn/silent"}, {"configuration_cdn": "https://cdn/1"},
      {"configuration_cdn": "https://cdn/none"}, {"configuration_cdn": "https://cdn/rubbish"}, {"configuration_cdn": "https://cdn/2"})"));
  device.web->NeverAnswer("cdn/silent");
  device.web->Answer("cdn/1", 200, Race(1, 1, 2), 3);
  device.web->Answer("cdn/none", 404, "{}");
  device.web->Answer("cdn/rubbish", 200, "null");
  device.web->Answer("cdn/2", 200, Race(2, 1, 2));
  app->module.Initialize();
  app->Pass(40);
  EXPECT_THAT(app->Stored(), ElementsAre("7:0", "1:0", "2:0"));
  EXPECT_TRUE(app->HasLogged("Failed to load event from CDN: https://cdn/silent. Error code: 400."));
  EXPECT_TRUE(app->HasLogged("Failed to load event from CDN: https://cdn/none. Error code: 400."));
  // This request succeeded, hence 200; it is the text that holds no event. The silent file and the
  // missing one are both reported as 400.
  EXPECT_TRUE(app->HasLogged("Failed to load event from CDN: https://cdn/rubbish. Error code: 200."));
}

// Or who begins with the usual races would never get the newcomer's.
TEST_F(EventsTest, AnOnboardingEventOutlastsALostRequest) {
  const std::string forNewcomers = R"(, "onboarding": {"type": "LeaderboardOnboardingSchema"})";
  // Answered once for two starts, so on the second start this file cannot be fetched and event 2
  // comes from storage.
  device.web->Answer("cdn/2", 200, Race(2, -1, 9, forNewcomers));
  for (const int end : {8, 9}) {
    Restart();
    device.web->Answer("cdn/1", 200, Race(1, -1, end, forNewcomers));
    Announce({}, R"(, "onboarding_events": [{"type_key": "leaderboard", "configuration_cdn": "https://cdn/1"},
        {"type_key": "leaderboard", "configuration_cdn": "https://cdn/2"}])");
    Initialize();
    EXPECT_THAT(app->Stored(), ElementsAre("1:1", "2:1"));
    EXPECT_EQ(app->module.eventRepository.Get(1)->EndAt(), noon.AddHours(end)) << "the other one is up to date";
  }
  Restart();
  // Now neither address is announced, and both events go although they had started: nobody joined
  // them.
  Announce({});
  Initialize();
  EXPECT_THAT(app->Stored(), IsEmpty());
}

TEST_F(EventsTest, TakesEventsWithWordsOfANewerServer) {
  // The orientation "bottom" and the curve "Spring" are unknown but do not cost the player the
  // event. Event 8 began one second into 1970 and has no end, so it is started at once.
  Announce({Race(7, 1, 2), R"({"event_id": 8, "type_key": "leaderboard", "parameters": {}, "start_at": 1, "activities":
      [{"config_ref": "week", "flexible": {"payload": {"type": "LeaderboardSchema", "badge_orientation": "bottom",
      "bots_count": 1, "bot_configs": [{"progress_curve": "Spring"}]}}}]})"});
  Initialize();
  EXPECT_THAT(app->Stored(), ElementsAre("7:0", "8:1"));
}

TEST_F(EventsTest, TakesNoEndlessLists) {
  std::vector<std::string> races;
  for (int id = 1; id <= 1000; ++id) races.push_back(Race(id, 1, 2));
  // That is 1001 entries, of which 100 are asked for; with the request for the list itself there
  // are 101.
  Announce(races, R"(, "onboarding_events": [{})" + boost::join(std::vector<std::string>(1000, ", {}"), "") + "]");
  Initialize();
  EXPECT_EQ(app->Stored().size(), 100u);
  EXPECT_EQ(device.web->requests.size(), 101u);
}

TEST_F(EventsTest, FollowsTheServerInWhatThePlayerHasNotJoined) {
  Announce({Race(1, -2, 1), Race(2, -2, 1), Race(3, -2, 1), Race(4, 1, 2)});
  Initialize();
  EXPECT_THAT(app->Told(), ElementsAre("initialized", "started 1", "started 2", "started 3"));
  app->scheduler.JoinEvent(1);
  app->module.eventRepository.Get(2)->GetCustomData<LeaderboardsCustomData>();

  Restart();
  // Event 1 is missing here but joined, so it stays. Event 2 takes its new end, loses its data and
  // keeps its started state, so no second start is told. Event 3 is dropped, 4 is moved, and 5
  // fails on its onboarding schema.
  Announce({Race(2, -2, 5), Race(4, 3, 4), Race(5, 1, 2, R"(, "onboarding": {"type": "Quiz"})")});
  Initialize();
  EXPECT_THAT(app->Told(), ElementsAre("initialized", "removed 3"));
  EXPECT_THAT(app->Stored(), ElementsAre("1:3", "2:1", "4:0"));
  const auto& repository = app->module.eventRepository;
  EXPECT_EQ(repository.Get(2)->EndAt(), noon.AddHours(5));
  EXPECT_FALSE(repository.Get(2)->customData);
  EXPECT_TRUE(app->HasLogged("Found invalid event. Removing event. Error: Onboarding schema is invalid"));

  Restart();
  Announce({Race(1, -2, 5), Race(2, -2, 5)});
  Initialize();
  EXPECT_THAT(app->Stored(), ElementsAre("1:3", "2:1"));
  EXPECT_EQ(app->module.eventRepository.Get(1)->EndAt(), noon.AddHours(1)) << "joined events stay as they are";
}

TEST_F(EventsTest, RemovesWhatThePlayerHasMissed) {
  // Event 2 was over before it arrived, so it ends without ever starting. Event 1 ends at the very
  // moment its end time is reached.
  Announce({Race(1, -2, 1), Race(2, -3, -2)});
  Initialize();
  EXPECT_THAT(app->Told(), ElementsAre("initialized", "started 1", "ended 2"));
  device.clock->Set(noon.AddHours(1));
  app->Pass();
  EXPECT_THAT(app->Told(), ElementsAre("ended 1"));
  // Event 1 started and ended unjoined, so it is removed, and being announced again does not bring
  // it back.
  Announce({Race(1, -2, 1)});
  Initialize();
  EXPECT_THAT(app->Told(), ElementsAre("initialized", "removed 1"));
  EXPECT_THAT(app->Stored(), ElementsAre("2:4")) << "what ended unseen stays";
}

TEST_F(EventsTest, BringsBackWhatAClockAheadHasEnded) {
  const auto start = [&] {
    Restart();
    Announce({Race(7, -1, 2), Race(8, 3, 4), Race(9, 6, 9)});
    Initialize();
  };
  start();
  // Seven hours on, event 7 has started and ended (1 + 4), 8 has ended without starting (4) and 9
  // is running (1). With the clock set back, a new start brings all three to the states that fit
  // noon.
  device.clock->Set(noon.AddHours(7));
  app->Pass();
  EXPECT_THAT(app->Stored(), ElementsAre("7:5", "8:4", "9:1"));
  device.clock->Set(noon);
  start();
  EXPECT_THAT(app->Stored(), ElementsAre("7:1", "8:0", "9:0"));
}

TEST_F(EventsTest, TakesADevelopersEventInPlaceOfAFile) {
  auto& overrides = foundation::DataSourceOverridesRepository::Instance();
  overrides.AddOverride("liveops::events::EventModel", {true, "Quiz.json", {}, foundation::OverrideType::JsonFile});
  app->resources->texts["Quiz"] = Race(3, 1, 2);
  Announce({}, R"(, "onboarding_events": [{"configuration_cdn": "https://cdn/1"}])");
  Initialize();
  EXPECT_THAT(app->Stored(), ElementsAre("3:0"));
  EXPECT_EQ(device.web->requests.size(), 1u) << "nobody asks for the file";
}

// ---- The steps of a life

TEST_F(EventsTest, TakesEachStepOnce) {
  auto& scheduler = app->scheduler;
  const auto steps = {&EventScheduler::StartEvent,    &EventScheduler::JoinEvent,   &EventScheduler::EndEvent,
                      &EventScheduler::CompleteEvent, &EventScheduler::RemoveEvent, &EventScheduler::KillEvent};
  for (const auto step : steps) EXPECT_FALSE((scheduler.*step)(7)) << "there is no such event";

  Announce({Race(7, 1, 2), Race(8, 1, 2)});
  Initialize();
  EXPECT_FALSE(scheduler.CompleteEvent(7));
  // Called by hand, a step does not wait for its time: the event would begin in an hour. Each step
  // is taken once, and its repeat is refused.
  for (const auto step : {&EventScheduler::StartEvent, &EventScheduler::JoinEvent, &EventScheduler::EndEvent}) {
    EXPECT_TRUE((scheduler.*step)(7));
    EXPECT_FALSE((scheduler.*step)(7));
  }
  EXPECT_TRUE(scheduler.CompleteEvent(7));
  EXPECT_FALSE(scheduler.CompleteEvent(7));
  EXPECT_TRUE(scheduler.KillEvent(8));
  // Removal is told before completion, and a killed event is told of as removed only.
  EXPECT_THAT(app->Told(), ElementsAre("initialized", "started 7", "ended 7", "removed 7", "completed 7", "removed 8"));
  for (const char* line : {"started. Skipping starting", "joined. Skipping joining", "ended. Skipping ending"})
    EXPECT_TRUE(app->HasLogged(std::string("Event with id 7 has already ") + line));
  EXPECT_TRUE(app->HasLogged("Event with id 7 has not started. Skipping completion."));
}

TEST_F(EventsTest, EndsTheIntroductionOfAFeature) {
  auto& onboarding = app->module.onboardingManager;
  // The end at nine hours holds until the player joins; then the duration of 7200 seconds counts
  // from that moment.
  Announce(
      {Race(7, -1, 2), Race(1, -1, 9, R"(, "onboarding": {"type": "LeaderboardOnboardingSchema"}, "duration": 7200)")});
  Initialize();
  EXPECT_EQ(onboarding.GetState("leaderboard"), OnboardingState::Hidden);
  app->scheduler.JoinEvent(1);
  EXPECT_EQ(app->module.eventRepository.Get(1)->EndAt(), app->UtcNow().AddHours(2)) << "it lasts from now on";
  EXPECT_EQ(onboarding.GetState("leaderboard"), OnboardingState::Hidden);
  // Joining the onboarding event left the state alone; completing it finishes the introduction. An
  // event without onboarding, such as 7 below, finishes it as soon as it is joined.
  app->scheduler.CompleteEvent(1);
  EXPECT_EQ(onboarding.GetState("leaderboard"), OnboardingState::OnboardingCompleted);

  onboarding.SetState("leaderboard", OnboardingState::Unlocked);
  app->scheduler.JoinEvent(7);
  EXPECT_EQ(onboarding.GetState("leaderboard"), OnboardingState::OnboardingCompleted);
}

TEST_F(EventsTest, RemembersHowFarAnIntroductionIs) {
  std::vector<int> told;
  auto& onboarding = app->module.onboardingManager;
  // Ten times the length of the type plus the state: 4 * 10 + 1 = 41. It is told twice, so setting
  // the same state again is not skipped.
  onboarding.StateChanged().SubscribeForever(
      [&](const std::string& type, OnboardingState state) { told.push_back(int(type.size()) * 10 + int(state)); });
  for (int i = 0; i < 2; ++i) onboarding.SetState("quiz", OnboardingState::Foreshadowing);
  EXPECT_THAT(told, ElementsAre(41, 41));
  EXPECT_FALSE(onboarding.IsCooldowning("quiz"));
  EXPECT_EQ(onboarding.GetCooldownEndTime("race"), DateTime());
  onboarding.SetCooldown("quiz", TimeSpan::FromHours(1));

  Restart();
  // The App that wrote the file has been destroyed by now. The question about "race" added no
  // entry.
  EXPECT_EQ(engine::ReadFile(device.folder->Path() / "Onboarding/OnboardingData.json"),
            R"({
  "states": {
    "quiz": {
      "state": 1,
      "cooldown_end_time": "2026-01-15T13:00:00Z",
      "cooldown_start_time": "2026-01-15T12:00:00Z"
    }
  }
})");
  EXPECT_EQ(app->module.onboardingManager.GetState("quiz"), OnboardingState::Foreshadowing);
  EXPECT_TRUE(app->module.onboardingManager.IsCooldowning("quiz"));
  device.clock->Set(noon.AddHours(1));
  EXPECT_FALSE(app->module.onboardingManager.IsCooldowning("quiz"));
  // A day earlier is before the stored start, 12:00 on the 15th, so the cooldown does not count.
  // At the other side, the end itself is already outside it.
  device.clock->Set(noon.AddDays(-1));
  EXPECT_FALSE(app->module.onboardingManager.IsCooldowning("quiz")) << "it was set with a clock that was ahead";
}

// ---- What comes between

TEST_F(EventsTest, LosesOnlyWhatADamagedFileHeld) {
  Announce({Race(7, -1, 2), Race(8, -1, 2)});
  Initialize();
  app->scheduler.JoinEvent(7);
  app->scheduler.JoinEvent(8);
  app->scheduler.CompleteEvent(7);
  // The App is closed first, so that it cannot write its own data over the damaged text.
  app.reset();
  engine::WriteFile(device.folder->Path() / "EventScheduler/EventRepository.json", "[{]");

  app = std::make_unique<App>(device);
  // The load fails while the App is being constructed and logs one exception, which the destructor
  // then expects.
  app->exceptions = 1;
  EXPECT_TRUE(app->HasLogged("Failed to load event repository data."));
  Announce({Race(7, -1, 2), Race(8, -1, 2)});
  Initialize();
  // That event 7 was completed is known apart from this file, so it does not return. Event 8
  // returns as merely started, since its joining was recorded in the lost text.
  EXPECT_THAT(app->Stored(), ElementsAre("8:1"));
  EXPECT_EQ(app->module.onboardingManager.GetState("leaderboard"), OnboardingState::OnboardingCompleted);
}

TEST_F(EventsTest, NeverStartsAnEventWithoutAModel) {
  app.reset();
  engine::WriteFile(device.folder->Path() / "EventScheduler/EventRepository.json", R"([{"state": 0}])");
  app = std::make_unique<App>(device);
  // A second passes before Initialize, so the scheduler gets its tick while the event without a
  // model is still stored, and must not start it.
  app->Pass();
  Announce({});
  Initialize();
  EXPECT_THAT(app->Told(), ElementsAre("initialized"));
  EXPECT_THAT(app->Stored(), IsEmpty());
  EXPECT_TRUE(app->HasLogged("Found event without model. Removing event."));
}

// A player who joins what has started and completes what has ended, and whose program is killed once, at any moment.
TEST_F(EventsTest, NeverComeBack) {
  // Seven hours with two moments each make 14 places to be killed.
  for (int killedAt = 0; killedAt < 14; ++killedAt) {
    SCOPED_TRACE(killedAt);
    app.reset();
    device = {};
    int moment = 0;
    const auto start = [&] {
      app = std::make_unique<App>(device);
      Announce({Race(7, 1, 2)});
      Initialize();
    };
    const auto mayBeKilled = [&] {
      if (moment++ != killedAt) return;
      const bool isCompleted = app->module.completedEventRepository.IsCompleted(7);
      // The folder is copied while the App still runs, so the copy holds just what was on disk at
      // that moment. Whatever is written when the App is destroyed goes to the old folder and is
      // not read again.
      const auto files = std::make_shared<base::testing::TemporaryFolder>();
      std::filesystem::copy(device.folder->Path(), files->Path(), std::filesystem::copy_options::recursive);
      app.reset();
      device.folder = files;
      start();
      EXPECT_EQ(app->Stored().empty(), isCompleted);
    };
    start();
    // The event runs from hour 1 to hour 2, so there is one look before it, three during it and
    // three after it.
    for (const double hour : {0.5, 1.1, 1.2, 1.5, 2.1, 2.2, 3.0}) {
      device.clock->Set(noon.AddHours(hour));
      app->Pass();
      mayBeKilled();
      // A copy of the list, because CompleteEvent takes the event out of the repository during the
      // loop.
      for (const auto& event : Events(app->module.eventRepository.All())) {
        if (event->Is(EventState::Joined) && event->Is(EventState::Ended)) app->scheduler.CompleteEvent(event->Id());
        if (event->Is(EventState::Started)) app->scheduler.JoinEvent(event->Id());
      }
      mayBeKilled();
    }
    EXPECT_TRUE(app->module.completedEventRepository.IsCompleted(7));
    app.reset();
    start();
    EXPECT_THAT(app->Stored(), IsEmpty());
  }
}

// The game's own server has a race for each week, and one for newcomers that it announces for ever.
TEST_F(EventsTest, FollowOneAnotherWeekByWeek) {
  device.way = std::make_shared<backend::Door>(*device.web, std::make_shared<backend::Server>(),
                                               [clock = device.clock] { return clock->UtcNow(); });
  const auto start = [&] {
    Restart();
    app->ordell.Initialize();
    Initialize();
  };
  start();
  // The ids are the Mondays of the races. Noon is on Thursday the 15th, so the race of the 12th is
  // on and that of the 19th is waiting.
  EXPECT_THAT(app->Stored(), ElementsAre("20260112:1", "20260119:0", "1:1"));
  const auto* race = app->module.eventRepository.Get(20260112)->GetSchema<LeaderboardSchema>();
  ASSERT_TRUE(race);
  EXPECT_EQ(race->botConfigs.size(), 19u);

  ASSERT_TRUE(app->scheduler.JoinEvent(1));
  device.clock->Set(noon.AddDays(2));
  app->Pass();
  ASSERT_TRUE(app->scheduler.CompleteEvent(1));
  // The first join happens on Saturday the 17th. A jump of seven days lands on the 24th, past the
  // end of that race and inside the next, which can then be joined.
  for (const int week : {20260112, 20260119, 20260126, 20260202}) {
    EXPECT_TRUE(app->scheduler.JoinEvent(week)) << week;
    start();
    device.clock->Set(device.clock->UtcNow().AddDays(7));
    app->Pass();
    EXPECT_TRUE(app->module.eventRepository.Get(week)->Is(EventState::Ended)) << week;
    EXPECT_TRUE(app->scheduler.CompleteEvent(week)) << week;
  }
  start();
  EXPECT_THAT(app->Stored(), ElementsAre("20260209:1", "20260216:0"));

  // From February 14 this reaches March 7 without a restart, so the new races must come from what
  // the open app asks by itself.
  for (int day = 0; day < 21; ++day) {
    device.clock->Set(device.clock->UtcNow().AddDays(1));
    app->Pass(3);
  }
  EXPECT_THAT(app->Stored(), ElementsAre("20260302:1", "20260309:0")) << "the app stayed open";
}

TEST_F(EventsTest, AnOpenAppAsksOnceADay) {
  const auto asked = [&] { return device.web->requests.size(); };
  Announce({Race(7, 1, 2)});
  Initialize();
  app->Pass(100);
  EXPECT_EQ(asked(), 1u);

  // The next day's request goes here and stays open. On the second day it is still open, so no
  // other is sent: the one from the start plus this one make two.
  device.web->NeverAnswer("api/v3/init");
  for (const int day : {1, 2}) {
    device.clock->Set(noon.AddDays(day));
    app->Pass(5);
    EXPECT_EQ(asked(), 2u) << "never two at once";
  }
}

}  // namespace
}  // namespace liveops::events
