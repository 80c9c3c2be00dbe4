/*
 * Tests the services that tell a program about its app, device, log, versions and sessions. Most
 * fixtures build on a test context whose clock, device facts and plugins a test can change, and a
 * service is usually built after those are set. A restart is played by building a second service
 * on the same folder or data source, often after a Step that lets background writes reach the
 * disk. Session tests drive the clock and the lifecycle events together, since a service sees time
 * through both.
 */
#include "analytics/testing/recording_analytics.h"
#include "base/testing/context_test.h"
#include "engine/device/device.h"
#include "engine/device/simulated_plugins.h"
#include "engine/storage/files.h"
#include "engine/testing/engine_test.h"
#include "engine/testing/memory_resources.h"
#include "foundation/app/app_info_provider.h"
#include "foundation/app/device_info_provider.h"
#include "foundation/app/lifecycle_events.h"
#include "foundation/app/session_decorators.h"
#include "foundation/app/session_service.h"
#include "foundation/app/system_date_time_provider.h"
#include "foundation/i_validatable.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/context_dates.h"
#include "foundation/testing/fake_app_info_provider.h"
#include "foundation/testing/fake_lifecycle_events.h"
#include "foundation/testing/memory_data_source.h"
#include "foundation/testing/persistent_folder.h"

namespace foundation {

// The default of -1 is invalid on purpose: SamplePart{} fails its check, while SamplePart{1}
// passes.
struct SamplePart {
  std::int32_t count = -1;
  void Validate(ValidationResult& result) const { result.NotNegative("Count", count); }
};

// Holds a valid, an absent and an invalid part in this order, and no name, so validation has to
// find exactly two errors.
struct SampleWhole {
  std::vector<std::optional<SamplePart>> parts{SamplePart{1}, std::nullopt, SamplePart{}};
  std::optional<std::string> name;
  void Validate(ValidationResult& result) const {
    result.NotEmpty("Name", name);
    result.Check("Parts", parts);
  }
};

namespace {

using base::DateTime;
using base::TimeSpan;

// ---- Lifecycle

class LifecycleTest : public engine::testing::EngineTest {};

// The scene is destroyed before anything happens, which shows that the events don't hang on an
// object of that scene.
TEST_F(LifecycleTest, FollowsTheApp) {
  AppLifecycleComposer composer;
  auto& events = composer.LifecycleEvents();
  std::string seen;
  events.ApplicationPauseEvent().SubscribeForever([&](bool isPaused) { seen += isPaused ? "pause " : "resume "; });
  events.ApplicationFocusEvent().SubscribeForever([&](bool hasFocus) { seen += hasFocus ? "focus " : "blur "; });
  int updates = 0, seconds = 0;
  events.UpdateEvent().SubscribeForever([&](float) { ++updates; });
  composer.TickableService().SecondElapsed().SubscribeForever([&] { ++seconds; });

  GetScene().DestroyScene();
  EXPECT_TRUE(StepUntil(events.AsyncYieldInstruction(base::EndOfFrame())));
  GetEngine().SetFocused(false);
  GetEngine().SetPaused(true);
  GetEngine().SetPaused(false);
  // No frame passes between the calls and this check, so focus and pause have to be reported at
  // once and in order.
  EXPECT_EQ(seen, "blur pause resume ");
  EXPECT_EQ(updates, 1);
  StepFor(1);
  EXPECT_EQ(seconds, 1);
}

// Time left over from a frame is carried on: 0.5 + 0.25 + 0.5 = 1.25 gives the first tick and
// leaves 0.25, which the next 0.75 fills up to the second. A long frame of 2.5 gives one tick, not
// two, but its rest lets the following 0.5 tick again. The frame lengths are exact in binary, so
// no rounding blurs the borders.
TEST(TickableService, CountsWholeSeconds) {
  base::Context context;
  testing::FakeLifecycleEvents lifecycle;
  TickableService service(lifecycle);
  int seconds = 0;
  service.SecondElapsed().SubscribeForever([&] { ++seconds; });
  const std::pair<float, int> frames[] = {{0.5f, 0}, {0.25f, 0}, {0.5f, 1}, {0.75f, 2}, {2.5f, 3}, {0.5f, 4}};
  for (const auto& [frame, expected] : frames) {
    lifecycle.update(frame);
    EXPECT_EQ(seconds, expected);
  }
}

// ---- Logging

class LoggerTest : public base::testing::ContextTest {
 protected:
  // A logger's handler tests false when its level is off, so the letters show which levels can
  // write: "EW" means errors and warnings.
  static std::string Levels(ILogger& logger) {
    return std::string(logger.Error() ? "E" : "") + (logger.Warning() ? "W" : "") + (logger.Info() ? "I" : "") +
           (logger.Verbose() ? "V" : "");
  }
  // Called before a LoggerFactory is built, so that its settings find the option from the start.
  void StartWith(const std::string& level) {
    const auto options = std::make_shared<engine::SimulatedCommandLine>();
    options->options["qlxloglevel"] = level;
    GetContext().Get<engine::Plugins>().Set<engine::ICommandLinePlugin>(options);
  }
};

TEST_F(LoggerTest, HasOneLoggerForEachPrefix) {
  auto& factory = LoggerFactory::Default();
  EXPECT_EQ(LoggerFactory::CreateFullPrefix({"QLXSDK", "Http"}), "[QLXSDK][Http] ");
  // Empty tags and tags of blanks leave no brackets behind. That is why {"A"} and {"A", ""} below
  // share one logger: the full prefix is the key.
  EXPECT_EQ(LoggerFactory::CreateFullPrefix({"", " ", "Http"}, "Flow"), "[Http]<Flow> ");
  EXPECT_EQ(LoggerFactory::CreateFullPrefix({}), "");
  // Code without a logger of its own and code that asks for no tags write through the same object.
  EXPECT_EQ(&factory.GetLogger(), &Log::Logger());
  EXPECT_EQ(&factory.GetLogger({"A"}), &factory.GetLogger({"A", ""}));

  factory.GetLogger<SampleWhole>({"QLXSDK"}).Error()->Log("broken");
  EXPECT_EQ(GetContext().Log().Lines().back().text, "[QLXSDK]<SampleWhole> broken");
  EXPECT_EQ(GetContext().Log().Lines().back().level, base::ConsoleLevel::Error);
  // Hides the outer type from here on. Both have the short name SampleWhole and so the same
  // prefix, but they are different types, and the factory refuses to give one the logger of the
  // other.
  struct SampleWhole {};
  EXPECT_THROW(factory.GetLogger<SampleWhole>({"QLXSDK"}), std::bad_cast);
}

// The logger is fetched once, before the level changes. Callers may keep a reference, so a change
// has to reach loggers that exist already, also on the way back from Verbose to Error.
TEST_F(LoggerTest, HasHandlersUpToTheLevel) {
  auto& factory = LoggerFactory::Default();
  auto& logger = factory.GetLogger({"A"});
  EXPECT_EQ(Levels(logger), "E");
  const std::pair<LogLevel, const char*> levels[] = {
      {LogLevel::Warning, "EW"}, {LogLevel::Info, "EWI"}, {LogLevel::Verbose, "EWIV"}, {LogLevel::Error, "E"}};
  for (const auto& [level, expected] : levels) {
    factory.Settings().SetLogLevel(level);
    EXPECT_EQ(Levels(logger), expected);
  }
}

// The name of a level counts in any case, and so does its number: "1" is Warning. An unknown word
// or a number out of range leaves no override, so the level set by code stands.
TEST_F(LoggerTest, LetsTheCommandLineDecide) {
  const std::pair<const char*, const char*> cases[] = {{"vERBOSE", "EWIV"}, {"1", "EW"}, {"loud", "E"}, {"7", "E"}};
  for (const auto& [argument, expected] : cases) {
    StartWith(argument);
    LoggerFactory factory;
    // Asks for the lowest level after the start; "EWIV" for "vERBOSE" then proves that the option
    // wins over a later call.
    factory.Settings().SetLogLevel(LogLevel::Error);
    EXPECT_EQ(Levels(factory.GetLogger()), expected) << argument;
  }
  EXPECT_TRUE(GetContext().Log().Contains("[QLXSDK] Using --qlxloglevel override \"vERBOSE\""));
  EXPECT_TRUE(GetContext().Log().Contains("[QLXSDK] Unknown --qlxloglevel argument \"loud\""));
}

// ---- Validation and versions

TEST(Validation, SaysWhereSomethingIsWrong) {
  // The absent part is skipped without an error but keeps its index, so the invalid one is
  // reported as Parts[2]. A dot joins the path and a colon ends it, while AddErrors takes its
  // texts as they are.
  ValidationResult result;
  ValidateWithPrefix(SampleWhole(), result, "Events");
  result.AddErrors({"one", "two"});
  EXPECT_EQ(result.Errors(), (std::vector<std::string>{"Events: Name is null or empty",
                                                       "Events.Parts[2]: Count is negative", "one", "two"}));
  // Zero is the border: it is not negative and so passes.
  EXPECT_FALSE(Validate(SamplePart{0}).IsError());
}

// Numbers compare as numbers, so 1.9.0 comes before 1.10.0 and beta.2 would come before beta.10. A
// pre-release comes before its release, and one without a number before the same with one.
TEST(SemanticVersion, IsReadAndCompared) {
  const char* ordered[] = {"1.0",          "1.9.0",         "1.10.0",     "2.0.0-alpha.2", "2.0.0-Beta",
                           "2.0.0-beta.1", "2.0.0-beta.10", "2.0.0-rc.1", "2.0.0",         "2.0.1"};
  for (std::size_t i = 1; i < std::size(ordered); ++i)
    EXPECT_LT(SemanticVersion(ordered[i - 1]), SemanticVersion(ordered[i])) << ordered[i];
  // "1.0" is accepted and filled up to three parts, although "1.2" is refused further down.
  EXPECT_EQ(SemanticVersion("1.0").ToString(), "1.0.0");
  EXPECT_EQ(SemanticVersion("2.0.0-RC.1"), SemanticVersion("2.0.0-rc.1"));
  // What follows a second hyphen doesn't count, so "beta-1" is no way to number a beta; "beta.1"
  // is.
  EXPECT_EQ(SemanticVersion("2.0.0-beta-1"), SemanticVersion("2.0.0-beta"));
  // Each of these has to end in the same exception type, also the number that doesn't fit into 32
  // bits, so that callers need to catch just one.
  for (const char* wrong : {"", "1.2", "1.2.3.4", "1.2.x", "1.2.3+7", "99999999999.0.0", "2.0.0-beta.x", "2.0.0-a.1.2"})
    EXPECT_THROW(SemanticVersion{wrong}, std::invalid_argument) << wrong;
}

// ---- What the app knows of itself

class AppInfoTest : public base::testing::ContextTest {
 protected:
  // The resources are in place before a test builds its first provider, and a test may still add
  // texts to them until then.
  void SetUp() override { GetContext().Set<engine::IResources>(resources_); }

  // A start of the app in this version.
  std::unique_ptr<AppInfoProvider> Start(const std::string& version = "1.2.0") {
    // Set first, so that the provider built below starts with this version.
    GetContext().Get<engine::Device>().Facts().appVersion = version;
    auto info = std::make_unique<AppInfoProvider>(
        debug_, AppInfoProvider::Sources{[] { return "ad-id"; }, [] { return "de"; }});
    Step();  // a worker writes
    return info;
  }

  // Shared by all starts within one test: what one provider writes here, the next one reads.
  testing::PersistentFolder folder_;
  std::shared_ptr<engine::testing::MemoryResources> resources_ = std::make_shared<engine::testing::MemoryResources>();
  // Providers keep using this object, so a test can change the record or the error code after the
  // start.
  testing::MemoryDataSource<DebugConfig> debug_;
};

TEST_F(AppInfoTest, RemembersTheInstall) {
  const auto first = Start();
  EXPECT_TRUE(first->FirstStartup());
  // Without a stored version the current one also counts as the previous one.
  EXPECT_EQ(first->PreviousAppVersion(), first->AppVersion());
  EXPECT_EQ(testing::FakeAppInfoProvider().AppVersion(), first->AppVersion());
  // The length of a UUID written with hyphens: 32 digits and 4 hyphens.
  EXPECT_EQ(first->InstallId().size(), 36u);
  EXPECT_NE(first->InstallId(), first->ExternalId());
  EXPECT_FALSE(first->GameServerToken());
  first->SetGameServerToken("SECRET");
  liveops::AccountInfo account{"player-1", {}};
  account.extensionData.members["country"] = "DE";
  first->SetAccountInfo(account);
  // Lets the token and the account reach the file; the second start reads them from there.
  Step();

  // Moves the clock so that the install date can be told from the date of the second start.
  Clock().Pass(1000);
  const auto second = Start("1.3.0");
  EXPECT_EQ(second->AppStartCount(), 2);
  EXPECT_EQ(second->PreviousAppVersion().ToString(), "1.2.0");
  EXPECT_EQ(second->InstallId(), first->InstallId());
  EXPECT_EQ(second->ExternalId(), first->ExternalId());
  EXPECT_EQ(second->InstallDate(), DateTime::Utc(2026, 1, 15, 12));
  EXPECT_EQ(second->GameServerToken(), "SECRET");
  EXPECT_EQ(second->AccountInfo()->publicId, "player-1");
  EXPECT_EQ(second->AccountInfo()->extensionData.members["country"], "DE");
  // The previous version is that of the last start, not the last different one: after 1.2.0, 1.3.0
  // and 1.3.0 again it is 1.3.0.
  EXPECT_EQ(Start("1.3.0")->PreviousAppVersion().ToString(), "1.3.0");

  // Pins the format on disk. Changed member names or another date format would make the records of
  // installed apps unreadable.
  const auto text = engine::ReadFile(folder_.Path() / "AppInfo/AppInfoData.json").value();
  EXPECT_NE(text.find("\"install_date\": \"2026-01-15T12:00:00Z\""), text.npos) << text;
  EXPECT_NE(text.find("\"game_server_token\": \"SECRET\""), text.npos) << text;
}

// "1.2" is no valid version. It must not stop the start or cost the rest of the record: the
// counter still goes from 4 to 5.
TEST_F(AppInfoTest, TakesAVersionThatMakesNoSenseForNone) {
  engine::WriteFile(folder_.Path() / AppInfoData::Path, R"({"app_start_count": 4, "app_version": "1.2"})");
  const auto info = Start();
  EXPECT_EQ(info->AppStartCount(), 5);
  EXPECT_EQ(info->PreviousAppVersion(), info->AppVersion());
}

// Slashes before the address are dropped, and the one at its end doesn't double before "api/v4/".
// An empty staging address means no address at all, while a value outside the enum throws.
TEST_F(AppInfoTest, KnowsItsServers) {
  resources_->texts["AppData"] = R"({"app_id": "app", "production_base_uri": "//https://game.example/",
      "production_signature_key": "KEY", "staging_base_uri": "", "environment": "Production"})";
  const auto info = Start();
  EXPECT_EQ(info->AppId(), "app");
  EXPECT_EQ(info->BuildVariant(), "default");
  EXPECT_EQ(info->GameRuntimeUri(), "https://game.example/api/v4/");
  EXPECT_EQ(info->SignatureKey(), "KEY");
  EXPECT_EQ(info->GetGameRuntimeUri(Environment::Staging), std::nullopt);
  EXPECT_THROW(info->GetBaseUri(foundation::Environment(2)), std::out_of_range);

  // The debug flag is loaded at each call. A failed load counts as false, even though the record
  // still says true.
  EXPECT_FALSE(info->IsDebugMode());
  debug_.record.isDebugMode = true;
  EXPECT_TRUE(info->IsDebugMode());
  debug_.errorCode = ErrorCode::DataSourceEmpty;
  EXPECT_FALSE(info->IsDebugMode());
}

TEST_F(AppInfoTest, RemembersTheConsent) {
  DataRegulationsInfoProvider provider;
  EXPECT_EQ(provider.GdprConsentStatus(), GdprConsentStatus::NotDetermined);
  int changes = 0;
  provider.GdprConsentStatusChanged().SubscribeForever([&](GdprConsentStatus) { ++changes; });
  provider.DenyGdprConsent();
  provider.DenyGdprConsent();
  // The second denial changes nothing in the value but is reported all the same, so subscribers
  // must bear repeats.
  EXPECT_EQ(changes, 2);
  Step();
  EXPECT_EQ(DataRegulationsInfoProvider().GdprConsentStatus(), GdprConsentStatus::Denied);
}

TEST_F(AppInfoTest, KnowsTheDevice) {
  struct Speechless : engine::ILanguageCodePlugin {
    std::string GetDefaultLocale() override { throw std::runtime_error("no answer"); }
  };
  auto& facts = GetContext().Get<engine::Device>().Facts();
  facts.dpi = 320;
  facts.systemLanguage = "fr-FR";
  DeviceInfoProvider device;
  // 320 dpi comes out as a scale of 2.
  EXPECT_EQ(device.ScaleFactor(), 2);
  EXPECT_EQ(device.LanguageCode(), "fr-FR");
  EXPECT_EQ(device.MemoryInfo().TotalMemoryMb(), 6144);
  // If the plugin throws, the exception is logged and the answer is "en-US", not the system
  // language set above.
  GetContext().Get<engine::Plugins>().Set<engine::ILanguageCodePlugin>(std::make_shared<Speechless>());
  ExpectException("no answer");
  EXPECT_EQ(device.LanguageCode(), "en-US");
}

TEST_F(AppInfoTest, CanMoveTheDate) {
  EXPECT_EQ(SystemDateTimeProvider().UtcNow(), Clock().UtcNow());
  // Saved before the provider is built, which then starts at the stored date and runs on with real
  // time: 90 seconds later it is 00:01:30.
  PersistentDataSource<DateTimeSettings>(DateTimeProviderConstants::DateTimeSettingsDataPath)
      .Save({true, DateTime::Utc(2030, 1, 1)});
  SystemDateTimeProvider moved;
  GetContext().PassRealTime(90);
  EXPECT_EQ(moved.UtcNow().ToText(), "2030-01-01T00:01:30Z");
}

// ---- Sessions

class SessionTest : public base::testing::ContextTest {
 protected:
  // Subscribes before Initialize, because "started" is raised in there and would be missed
  // afterwards.
  std::unique_ptr<SessionService> Start() {
    auto service = std::make_unique<SessionService>(source_, date_, lifecycle_, analytics_);
    service->SessionStarted().SubscribeForever([this] { seen_ += "started "; });
    service->SessionEnded().SubscribeForever([this] { seen_ += "ended "; });
    service->SessionResumed().SubscribeForever([this] { seen_ += "resumed "; });
    service->Initialize();
    return service;
  }
  // Goes second by second, so that clock and updates advance together as they do in a running app.
  void Play(int seconds) {
    for (int second = 0; second < seconds; ++second) {
      Clock().Pass(1);
      lifecycle_.update(1);
    }
  }
  // No updates come while the app is paused; the service learns of the gap only from the clock.
  // Negative seconds play a clock that was set back.
  void StayAway(double seconds) {
    lifecycle_.pause(true);
    Clock().Pass(seconds);
    lifecycle_.pause(false);
  }
  std::string LastEvent() { return analytics_.Texts().back(); }

  // Declared before source_ and therefore destroyed after it: the source may still write when it
  // ends.
  testing::PersistentFolder folder_;
  BackgroundDataSource<SessionInfoData> source_{SessionConstants::SessionInfoDataPath};
  testing::ContextDates date_;
  testing::FakeLifecycleEvents lifecycle_;
  analytics::testing::RecordingAnalytics analytics_;
  std::string seen_;
};

TEST_F(SessionTest, LastsWhileThePlayerComesBackInTime) {
  auto service = Start();
  EXPECT_EQ(seen_, "started ");
  EXPECT_EQ(service->SessionId(), 1);
  EXPECT_EQ(analytics_.events.size(), 1u);
  EXPECT_TRUE(source_.Load().result.sessionStartTime == Clock().UtcNow());

  // Adds up to 100 + 300 - 50 + 20 = 370 seconds for the session, of which 300 - 50 + 20 = 270 are
  // breaks. The duration includes the breaks, and a clock set back is subtracted from both.
  Play(100);
  lifecycle_.pause(false);
  StayAway(300);
  EXPECT_EQ(seen_, "started resumed ") << "a resume without a pause is none";
  EXPECT_EQ(service->SessionLastBreakDuration(), TimeSpan::FromSeconds(300));
  EXPECT_EQ(service->SessionState(), "background");
  StayAway(-50);
  StayAway(20);
  EXPECT_EQ(service->SessionTotalBreakDuration(), TimeSpan::FromSeconds(270));
  EXPECT_EQ(service->SessionDuration(), TimeSpan::FromSeconds(370));

  // The new service takes the session from the same source_, so its id goes on; the state shows
  // that the process is new.
  service = Start();
  EXPECT_EQ(service->SessionId(), 1) << "also over a restart";
  EXPECT_EQ(service->SessionState(), "fresh");

  // One second above the 300 that were still a break. The old session ends, and the 301 seconds
  // count for neither its duration nor its breaks.
  StayAway(301);
  EXPECT_EQ(service->SessionId(), 2);
  EXPECT_TRUE(seen_.ends_with("ended started ")) << seen_;
  EXPECT_EQ(service->LifetimeSessionDuration(), TimeSpan::FromSeconds(370));
  EXPECT_EQ(service->LifetimeSessionBreakDuration(), TimeSpan::FromSeconds(270));
  const auto texts = analytics_.Texts();
  // The end is dated back to the last moment in the session, 12:00:00 plus 370 seconds, although
  // it is sent at 12:11:11. session_length is the time without breaks, 370 - 270 = 100, and time
  // is the whole in milliseconds.
  EXPECT_EQ(texts[texts.size() - 2],
            "Session_End {argument_type: count, argument_value: 1} {count: 1, time: 370000, session_length: 100, "
            "customTimestamp: 2026-01-15T12:06:10.0000000Z}");
  EXPECT_EQ(LastEvent(), "Session_Start {argument_type: count, argument_value: 2} {state: background, count: 2}");
}

TEST_F(SessionTest, SavesOnceASecond) {
  auto service = Start();
  int saves = 0;
  source_.Updated().SubscribeForever([&](const SessionInfoData&) { ++saves; });
  // Unlike the tick of whole seconds, a save starts the count anew: 1.2 seconds save once and the
  // 0.2 is dropped, so the following 0.9 isn't enough. It takes 0.9 + 0.2 for the second save.
  const std::pair<float, int> frames[] = {{0.4f, 0}, {0.4f, 0}, {0.4f, 1}, {0.9f, 1}, {0.2f, 2}};
  for (const auto& [frame, expected] : frames) {
    lifecycle_.update(frame);
    EXPECT_EQ(saves, expected);
  }
}

TEST_F(SessionTest, DecoratesEvents) {
  const auto service = Start();
  SessionNumberDecorator number(*service);
  LastShownScreenDecorator screen;
  // Runs both decorators on one event and returns its data. The screen decorator keeps what it
  // saw, so the order of the calls below matters.
  const auto decorated = [&](std::string name, analytics::Categories categories, analytics::EventValues data = {}) {
    analytics::AnalyticsEvent event{
        .name = std::move(name), .categories = std::move(categories), .data = std::move(data)};
    number.DecorateEvent(event);
    screen.DecorateEvent(event);
    return event.data;
  };
  using Values = analytics::EventValues;
  // No screen was shown yet, so "App_Start" takes its place.
  EXPECT_EQ(decorated("Session_Start", {"SessionState"}),
            (Values{{"session_number", 1}, {"screen_name", "App_Start"}}));
  decorated("Screen_Shown", {"Global"}, {{"screen_name", "Settings"}});
  EXPECT_EQ(decorated("Other", {"Global"}), (Values{{"session_number", 1}}));
  // The remembered screen replaces a name that the event brought along.
  EXPECT_EQ(decorated("Session_End", {"SessionState"}, {{"screen_name", "Old"}}),
            (Values{{"screen_name", "Settings"}, {"session_number", 1}}));
  // A screen event without a name also replaces the remembered one, so the session event then
  // carries null and not "Settings".
  decorated("Screen_Shown", {"Global"});
  EXPECT_EQ(decorated("Session_End", {"SessionState"}), (Values{{"session_number", 1}, {"screen_name", nullptr}}));
  // An event that has a session number already is refused, not overwritten.
  EXPECT_THROW(decorated("Twice", {"Global"}, {{"session_number", 5}}), std::invalid_argument);
}

}  // namespace
}  // namespace foundation
