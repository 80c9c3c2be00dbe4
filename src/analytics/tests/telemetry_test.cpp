/*
 * Runs Telemetry on an engine whose frames and clock the tests push forward, and reads what it
 * tells as recorded events. Start and StartWith begin a new run with given settings, Change alters
 * the settings of a running one, and Pass lets frames go by so that the measuring windows fill up.
 * Traces go to one simulated plugin and heat comes from another, both registered before a
 * Telemetry is made. The last tests put in plugins that throw, send traces of other code through,
 * and hear an EditorReporter complain about bad names.
 */
#include "analytics/telemetry/telemetry.h"

#include <gmock/gmock.h>

#include <cmath>
#include <fstream>
#include <map>
#include <thread>

#include "ads/testing/fake_ad_manager.h"
#include "analytics/telemetry/device_helpers.h"
#include "analytics/telemetry/editor_reporter.h"
#include "analytics/testing/recording_analytics.h"
#include "engine/device/device.h"
#include "engine/device/plugins.h"
#include "engine/testing/engine_test.h"
#include "foundation/app/device_info_provider.h"
#include "foundation/app/lifecycle_events.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/memory_data_source.h"
#include "foundation/testing/persistent_folder.h"
#include "sdk/performance_traces.h"
#include "sdk/thermal_status.h"

namespace analytics {
namespace {

using ::testing::ElementsAre;
using ::testing::FloatNear;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

const std::vector<std::string> everything{
    "FirstLoadTime", "SubsequentLoadTime", "FrameStability", "FrameStabilityAverage", "RuntimeMemory", "ThermalState",
    "Battery",       "ResumeTime",         "AppInstallSize", "DataDownloadVolume"};

// Registers the plugin under its interface but returns its own type, so a test can steer it. A
// second call for the same interface takes the place of the first.
template <class Plugin, class Interface>
std::shared_ptr<Plugin> UsePlugin() {
  auto plugin = std::make_shared<Plugin>();
  base::Context::Current().Get<engine::Plugins>().Set<Interface>(plugin);
  return plugin;
}

struct Startup final : foundation::IStartupTimeProvider {
  std::int64_t sinceLaunch = 1234;
  std::int64_t GetTimeSinceManualStartupMs() const override {
    return std::llround(base::Context::Current().Frames().realTime * 1000);
  }
  std::int64_t GetTimeSinceProcessLaunchMs() const override { return sinceLaunch; }
};

// A phone that is measured while its frames go by.
struct TelemetryTest : engine::testing::EngineTest {
  TelemetryTest() {
    GetEngine().targetFrameRate = 60;
    loggers.Settings().SetLogLevel(foundation::LogLevel::Verbose);
  }

  // A second call in one test is a new run, but events, traces and the frame clock keep what they
  // have. Later checks therefore look at the last value, count on, or clear the events first.
  void Start(TelemetryConfig settings, bool isFirstStartup = true) {
    config.record = std::move(settings);
    telemetry.reset();
    telemetry.emplace(TelemetryServices{events, ads, app, startup, logger, isFirstStartup}, config);
    telemetry->Initialize();
  }
  void StartWith(std::vector<std::string> metrics, bool isFirstStartup = true) {
    // Switched on, weak devices included, and a rate of 1, which leaves no device out.
    Start({true, true, 1, std::move(metrics)}, isFirstStartup);
  }
  void Change(const TelemetryConfig& settings) { config.Save(settings); }
  void Pass(double seconds, double perFrame = 0.05) {
    // Half a frame of slack swallows the rounding of the sum. One second at 0.05 makes 20 steps;
    // without the slack, a sum just short of 1 would add a 21st.
    for (double passed = 0; passed < seconds - perFrame / 2; passed += perFrame) Step(perFrame);
  }
  // "Telemetry_FPS_Average" and its numbers.
  std::vector<float> Told(const std::string& event) const {
    std::vector<float> values;
    for (const auto& each : events.events)
      if (each.name == "Telemetry_" + event) values.push_back(*each.payload.at("value_float").As<float>());
    return values;
  }
  bool HasLogged(std::string_view part) { return GetContext().Log().Contains(part); }
  engine::DeviceFacts& Facts() { return GetContext().Get<engine::Device>().Facts(); }

  foundation::testing::PersistentFolder folder;
  std::shared_ptr<sdk::SimulatedPerformanceTraces> traces =
      UsePlugin<sdk::SimulatedPerformanceTraces, sdk::IPerformanceTraces>();
  std::shared_ptr<sdk::SimulatedThermalStatus> heat = UsePlugin<sdk::SimulatedThermalStatus, sdk::IThermalStatus>();
  testing::RecordingAnalytics events;
  ads::testing::FakeAdManager ads;
  foundation::ILifecycleEvents& app =
      foundation::LifecycleEventsFactory::CreateAsComponentOnNewSceneObject<foundation::LifecycleEvents>();
  Startup startup;
  foundation::LoggerFactory loggers;
  foundation::ILogger& logger = loggers.GetLogger({"QLXSDK", "Telemetry"});
  foundation::testing::MemoryDataSource<TelemetryConfig> config;
  // Declared last, so that it is destroyed before the members it was given.
  std::optional<Telemetry> telemetry;
};

// ---- Who takes part

TEST_F(TelemetryTest, TheSettingsChooseDevices) {
  // Knowing the number lets the test set the rate right at the edge: a rate equal to it takes
  // part, the next smaller float does not.
  const float number = base::RepeatableRandom(1).NextFloat();  // this device's
  Start({});                                                   // it draws once in a run
  const auto takesPart = [&](const TelemetryConfig& settings) {
    Change(settings);
    return traces->isEnabled;
  };
  EXPECT_FALSE(traces->isEnabled);
  EXPECT_TRUE(takesPart({true, false, number, {}}));
  EXPECT_FALSE(takesPart({true, false, std::nextafter(number, 0.f), {}}));
  EXPECT_TRUE(HasLogged("discarded due to activation rate of"));
  EXPECT_FALSE(takesPart({false, true, 1, {}}));

  Facts().operatingSystem = "Debian GNU/Linux 12 (bookworm)";
  Start({true, false, 1, {}});
  EXPECT_FALSE(traces->isEnabled);
  EXPECT_TRUE(HasLogged("discarded due to LowEndDevice rules"));
  EXPECT_TRUE(takesPart({true, true, 1, {}}));
}

TEST_F(TelemetryTest, WeakDevicesAreKnownByTheirSystemOrTheirHardware) {
  struct Case {
    const char* system;
    engine::Vector2 screen;
    int megabytes, processors;
    bool isWeak;
  };
  // The system can decide alone: Android OS 12 is weak even with 8192 MB and 8 processors, while
  // 8.1.0 with 3072 MB is not. With Android OS 13 the hardware matters: 720x1280 with 1536 MB is
  // not weak, 480x854 with 1024 MB is.
  for (const auto& [system, screen, megabytes, processors, isWeak] :
       {Case{"Android OS 12", {1080, 2400}, 8192, 8, true}, Case{"Android OS 13", {1080, 2400}, 3072, 8, false},
        Case{"Android OS 13", {720, 1280}, 1536, 4, false}, Case{"Android OS 13", {480, 854}, 1024, 4, true},
        Case{"Android OS 8.1.0", {1080, 2400}, 3072, 8, false}, Case{"Linux", {1080, 1200}, 4096, 2, true}}) {
    Facts().operatingSystem = system;
    Facts().pixelSize = screen;
    Facts().memoryMegabytes = megabytes;
    Facts().processorCount = processors;
    EXPECT_EQ(IsThisALowEndDevice(logger), isWeak) << system << ", " << megabytes << " MB";
  }
}

TEST_F(TelemetryTest, TellsWhoSpeaksTooEarlyOrTwice) {
  telemetry.emplace(TelemetryServices{events, ads, app, startup, logger, true}, config);
  telemetry->NotifyGameIsPlayable();
  telemetry->StartTrace("loading");
  EXPECT_TRUE(HasLogged("Cannot invoke Telemetry.NotifyGameIsPlayable before Telemetry is initialized."));
  EXPECT_TRUE(HasLogged("Cannot invoke Telemetry.StartTrace before"));
  telemetry->Initialize();
  EXPECT_FALSE(HasLogged("already"));
  telemetry->Initialize();
  EXPECT_TRUE(HasLogged("Telemetry is already initialized."));
}

// ---- What is measured

TEST_F(TelemetryTest, MeasuresEverythingAsOftenAsAgreed) {
  StartWith(everything);
  telemetry->NotifyGameIsPlayable();
  telemetry->NotifyGameIsPlayable();
  // Forty minutes of frames hold 40 windows of one minute and 8 of five, yet the table below has 6
  // frame rates and 6 battery readings, and 5 returns out of 40: these are limited. Heat changes
  // once a minute and is told all 40 times.
  for (int minute = 0; minute < 40; ++minute) {
    Pass(58);
    heat->TurnTo(minute % 2);
    GetEngine().Suspend(30);
    Pass(2);
  }
  std::map<std::string, int> times;
  for (const auto& event : events.events) ++times[event.name];
  EXPECT_THAT(times, (std::map<std::string, int>{{"Telemetry_First_Load_Time", 1},
                                                 {"Telemetry_FPS_Stability", 6},
                                                 {"Telemetry_FPS_Average", 6},
                                                 {"Telemetry_Runtime_Memory_Use", 6},
                                                 {"Telemetry_ThermalState", 40},
                                                 {"Telemetry_Battery_Consumption", 6},
                                                 {"Telemetry_Game_Resume_Time", 5},
                                                 {"Telemetry_Install_Storage_Size", 1},
                                                 {"Telemetry_Data_Download_Volume", 1}}));
  events.events.clear();
  // Not the first startup, so neither size is told.
  StartWith({"AppInstallSize", "DataDownloadVolume"}, false);
  Pass(70);
  EXPECT_THAT(events.Texts(), IsEmpty());
}

TEST_F(TelemetryTest, TheLoadTimeWaitsUntilSomebodyWantsIt) {
  Start({}, false);
  // Nobody wants the time yet, so it is kept until the settings ask for it. The second, equal
  // Change must not send it again.
  telemetry->NotifyGameIsPlayable();
  EXPECT_THAT(events.Texts(), IsEmpty());
  Change({true, true, 1, {{"SubsequentLoadTime"}}});
  Change({true, true, 1, {{"SubsequentLoadTime"}}});
  EXPECT_THAT(events.Texts(), ElementsAre("Telemetry_Subsequent_Load_Time {} {value_string: null, value_float: 1234}"));
  EXPECT_THAT(traces->calls, ElementsAre("start [QLX] 1+ Load Time"));
  // The trace runs as long as the load took, 1234 ms: still open after 1.2 seconds, closed after
  // 1.3.
  Pass(1.2);
  EXPECT_EQ(traces->calls.size(), 1u);
  Pass(0.1);
  EXPECT_THAT(traces->calls.back(), "stop [QLX] 1+ Load Time");
}

TEST_F(TelemetryTest, AnImpossibleLoadTimeIsTheEnginesOwn) {
  Pass(2);
  // -1 and 300,001 ms are not believed, and the engine's own 2 seconds stand in; 300,000 itself
  // still counts. No frame goes by in this loop, so the 2 seconds stay the same.
  for (const std::int64_t sinceLaunch : {-1, 300'000, 300'001}) {
    startup.sinceLaunch = sinceLaunch;
    StartWith({"FirstLoadTime"});
    telemetry->NotifyGameIsPlayable();
  }
  EXPECT_THAT(Told("First_Load_Time"), ElementsAre(FloatNear(2000, 1), 300'000, FloatNear(2000, 1)));
}

TEST_F(TelemetryTest, FramesAreFewOnlyBelowWhatTheDisplayCanDo) {
  StartWith({"FrameStability", "FrameStabilityAverage"});
  Pass(60.1, 1.0 / 50);
  Pass(30, 1.0 / 50);
  // Half of this minute is slow, and stability says 50: it weighs time, not frames, as 600 of 2100
  // frames would be 29 percent. The average is (1500 + 600) / 60 = 35.
  Pass(30, 1.0 / 20);
  EXPECT_THAT(Told("FPS_Stability"), ElementsAre(0, FloatNear(50, 2)));
  EXPECT_THAT(Told("FPS_Average"), ElementsAre(FloatNear(50, 0.5), FloatNear(35, 1)));
  GetEngine().targetFrameRate = 30;
  StartWith({"FrameStability"});
  Pass(60.1, 1.0 / 40);
  EXPECT_EQ(Told("FPS_Stability").back(), 0);
}

TEST_F(TelemetryTest, TheTargetIsARateThatTheDisplayShowsEvenly) {
  struct Case {
    int target;
    unsigned display;
    int expected;
  };
  // The answer is the largest whole fraction of the display's rate that does not exceed the
  // target: 90 / 2 = 45, and 144 / 3 = 48 because 144 / 2 = 72 is too many. Without a positive
  // target or a known display rate it is 30.
  for (const auto& [target, display, expected] :
       {Case{60, 60, 60}, Case{60, 90, 45}, Case{60, 120, 60}, Case{60, 144, 48}, Case{-1, 60, 30}, Case{60, 0, 30},
        Case{0, 60, 30}}) {
    GetEngine().targetFrameRate = target;
    Facts().refreshRateNumerator = display;
    EXPECT_EQ(GetActualTargetFrameRate(), expected) << target << " at " << display;
  }
}

TEST_F(TelemetryTest, ChargingUsesNothingUp) {
  StartWith({"Battery"});
  // Use is measured from the last believed level. The first window goes from a full battery to
  // 0.75. Charging tells 0 and moves the mark to 0.9. The Unknown window and the level of -1 tell
  // nothing and leave the mark alone, so the last one gives 0.9 - 0.65 = 0.25.
  const std::pair<float, engine::BatteryStatus> windows[] = {{0.75f, engine::BatteryStatus::Discharging},
                                                             {0.9f, engine::BatteryStatus::Charging},
                                                             {0.8f, engine::BatteryStatus::Unknown},
                                                             {-1, engine::BatteryStatus::Discharging},
                                                             {0.65f, engine::BatteryStatus::Discharging}};
  for (const auto& [level, status] : windows) {
    Facts().batteryLevel = level;
    Facts().batteryStatus = status;
    Pass(300.1);
  }
  EXPECT_THAT(Told("Battery_Consumption"), ElementsAre(0.25, 0, FloatNear(0.25, 1e-6)));
}

TEST_F(TelemetryTest, OnlyAPlayersReturnIsMeasured) {
  StartWith({"ResumeTime"});
  auto& engine = GetEngine();
  const auto leave = [&](double secondsWithoutFocus) {
    engine.SetFocused(false);
    Clock().Pass(secondsWithoutFocus);
    engine.Suspend(100);
    engine.SetFocused(true);
    Step(0.05);
    return Told("Game_Resume_Time").size();
  };
  EXPECT_EQ(leave(0.5), 1u);
  // Focus was gone for 1.5 seconds before the app was suspended, and such a return is not
  // measured; half a second was still fine.
  EXPECT_EQ(leave(1.5), 1u);
  ads.adWillBeShown({});
  // The announced advertisement excuses one return, and the next is measured again. Once it was
  // shown, there is nothing left to excuse.
  EXPECT_EQ(leave(0), 1u);
  EXPECT_EQ(leave(0), 2u);
  ads.adWillBeShown({});
  ads.adWasShown({});
  EXPECT_EQ(leave(0), 3u);
  // The one frame of 0.05 seconds after the return, not the 100 seconds away.
  EXPECT_THAT(Told("Game_Resume_Time").front(), FloatNear(50, 1));
}

TEST_F(TelemetryTest, HeatComesFromAThreadOfThePhone) {
  StartWith({"ThermalState"});
  const auto turnTo = [&](int status) {
    // The status comes from a foreign thread. Joining it first makes sure that the status is in
    // place when the frames go by.
    std::thread([&] { heat->TurnTo(status); }).join();
    Pass(10.1);
  };
  turnTo(0);
  turnTo(0);
  // No frame goes by between this 1 and the 0 after it, so the change back arrives before the 1
  // could be told.
  heat->TurnTo(1);
  turnTo(0);
  turnTo(2);
  turnTo(5);
  turnTo(6);
  std::vector<std::string> states;
  for (const auto& event : events.events) states.push_back(event.payload.at("value_string").ToText());
  EXPECT_THAT(states, ElementsAre("Nominal", "Nominal", "Serious", "Critical", "Unknown"));

  Change({});
  EXPECT_FALSE(heat->listener);
  // Android has had thermal status listeners since API level 29, so at 28 none may be set.
  heat->apiLevel = 28;
  StartWith({"ThermalState"});
  EXPECT_FALSE(heat->listener);
}

TEST_F(TelemetryTest, SizesAreThoseOfWholeFolders) {
  const auto write = [&](const std::filesystem::path& path, std::size_t bytes) {
    std::filesystem::create_directories((folder.Path() / path).parent_path());
    std::ofstream(folder.Path() / path) << std::string(bytes, '.');
  };
  write("files/save", 1000);
  write("files/deep/down/picture", 1000);
  write("cache", 100);
  write("assets/card", 1023);
  // Leads back to the top: following it would count files again or never end.
  std::filesystem::create_directory_symlink(folder.Path(), folder.Path() / "files/round");
  auto& folders = GetContext().Get<engine::Folders>();
  folders = {folder.Path() / "assets", {}, folder.Path() / "files"};
  StartWith({"AppInstallSize", "DataDownloadVolume"});
  EXPECT_THAT(events.Texts(), IsEmpty());
  Pass(59);
  // The 1023 is the size of assets/card, not a rounding up: program and assets are added, then
  // rounded down to kilobytes.
  const auto program = float((std::filesystem::file_size("/proc/self/exe") + 1023) >> 10);
  EXPECT_THAT(Told("Install_Storage_Size"), ElementsAre(program));
  EXPECT_THAT(Told("Data_Download_Volume"), IsEmpty());
  Pass(2);
  // The whole folder above files counts, without following the link: 1000 + 1000 + 100 + 1023 =
  // 3123 bytes, rounded down to 3 kilobytes. Without the 100 bytes of cache it would be 2.
  EXPECT_THAT(Told("Data_Download_Volume"), ElementsAre(3));

  folders.assets = folder.Path() / "nowhere";
  StartWith({"AppInstallSize"});
  Pass(1);
  EXPECT_EQ(Told("Install_Storage_Size").size(), 2u);
  EXPECT_TRUE(HasLogged("GetDirectorySize: Path " + folders.assets.string() + " not found"));
}

// ---- What goes wrong

struct BrokenTraces final : sdk::IPerformanceTraces {
  // Throws when traces are switched; the other methods do nothing, so the failure can come from
  // here alone.
  void SetEnabled(bool) override { throw std::runtime_error("no such class"); }
  void StartTrace(const std::string&) override {}
  void StopTrace(const std::string&) override {}
  void SetAttribute(const std::string&, const std::string&, const std::string&) override {}
  void SetMetric(const std::string&, const std::string&, std::int64_t) override {}
};

struct BrokenHeat final : sdk::IThermalStatus {
  int ApiLevel() override { throw std::runtime_error("melted"); }
  void AddStatusListener(Listener) override {}
  void RemoveStatusListener() override {}
};

TEST_F(TelemetryTest, APluginThatFailsCostsOnlyItself) {
  // Has to come before StartWith, as Telemetry turns to its plugins while it starts.
  UsePlugin<BrokenTraces, sdk::IPerformanceTraces>();
  UsePlugin<BrokenHeat, sdk::IThermalStatus>();
  StartWith(everything);
  telemetry->NotifyGameIsPlayable();
  // The same settings again must not tell the load time or the install size twice.
  Change(config.record);
  Pass(61);
  ExpectException("[QLXSDK][Telemetry] TraceReporter initialization error: no such class");
  ExpectException("[QLXSDK][Telemetry] ThermalStatus initialization error: melted");
  for (const auto* event : {"First_Load_Time", "FPS_Average", "Runtime_Memory_Use", "Install_Storage_Size"})
    EXPECT_EQ(Told(event).size(), 1u) << event;
}

TEST_F(TelemetryTest, NamesThatNobodyKnowsAreTold) {
  // One name is known and one is not: the mismatch is logged, and the known metric is still
  // measured.
  StartWith({"FrameStability", "FrameAverage"});
  EXPECT_TRUE(HasLogged("Mismatch detected"));
  Pass(61);
  EXPECT_EQ(events.events.size(), 1u);
}

// ---- Traces of others

TEST_F(TelemetryTest, WhatOthersMeasureGoesToThePhoneWhileItIsWanted) {
  const auto trace = [&] {
    telemetry->StartTrace("deal");
    telemetry->SetAttribute("deal", "kind", "chosen");
    telemetry->SetMetric("deal", "cards", 52);
    telemetry->StopTrace("deal");
  };
  Start({});
  trace();
  EXPECT_THAT(traces->calls, IsEmpty());
  // Traces of others need the switch but no metric. What was traced before is not made up for.
  Change({true, true, 1, {}});
  trace();
  EXPECT_THAT(traces->calls, ElementsAre("start deal", "deal: kind = chosen", "deal: cards = 52", "stop deal"));
}

TEST_F(TelemetryTest, DevelopersHearWhatTheServicesWouldRefuse) {
  loggers.Settings().SetLogLevel(foundation::LogLevel::Warning);
  EditorReporter reporter(logger);
  // A bad name, but the reporter is not enabled yet and keeps quiet.
  reporter.StartTrace(" off");
  reporter.SetEnabled(true);
  reporter.StartTrace("deal");
  reporter.SetAttribute("deal", "kind_1", "chosen cards");
  reporter.SetMetric("deal", "cards", 52);
  EXPECT_THAT(GetContext().Log().Lines(), IsEmpty());

  reporter.StartTrace("deal");
  reporter.StartTrace("_deal");
  reporter.SetAttribute("deal", "a kind", "chosen");
  reporter.SetAttribute("deal", std::string(33, 'a'), "chosen");
  // The value is checked before the trace: round is not active, yet the space at the end is what
  // gets reported.
  reporter.SetAttribute("round", "kind", "chosen ");
  reporter.SetAttribute("round", "kind", "chosen");
  reporter.SetMetric("round", "cards", 52);
  reporter.StopTrace("deal");
  reporter.StopTrace("deal");
  std::vector<std::string> lines;
  // Cuts off the prefix up to the first space; a line without one is kept whole, as npos + 1 is 0.
  for (const auto& line : GetContext().Log().Lines()) lines.push_back(line.text.substr(line.text.find(' ') + 1));
  EXPECT_THAT(lines, ElementsAre("Trace with name 'deal' is already active.", "Name cannot start with underscore",
                                 "Invalid trace name: _deal", "Name Must be alphanumeric or contain only '_'",
                                 "Invalid attribute name 'a kind'.", "Name length cannot exceed 32 characters",
                                 "Invalid attribute name '" + std::string(33, 'a') + "'.",
                                 "Name cannot start or end with spaces", "Invalid attribute value 'chosen '.",
                                 "Cannot set attribute. No active trace with name 'round'.",
                                 "Cannot set metric. No active trace with name 'round'.",
                                 "No active trace with name 'deal' to stop."));
}

}  // namespace
}  // namespace analytics
