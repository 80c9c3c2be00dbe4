/*
 * Plays the app with simulated parts and checks what it tells others: telemetry that reaches a
 * server, the request that names the player's origin, the notes on a crash report, and the log.
 * For telemetry, Prepare puts a local server behind the web interface, Play runs one session from
 * start to end, and Arrived reads back the file in which the server keeps its events. Two calls of
 * Play share the data folder and the events file, so the second is a later start of the same
 * install and its events are added to those of the first.
 */
#include <gmock/gmock.h>

#include <map>

#include "backend/door.h"
#include "engine/device/device.h"
#include "engine/device/plugins.h"
#include "engine/storage/files.h"
#include "engine/web/web.h"
#include "foundation/http/engine_http_connection.h"
#include "host/tests/app.h"
#include "sdk/adjust.h"
#include "sdk/crash_reports.h"
#include "sdk/thermal_status.h"

namespace host {
namespace {

using ::testing::AllOf;
using testing::App;
using ::testing::Each;
using ::testing::ElementsAre;
using ::testing::FloatNear;
using ::testing::Gt;
using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::SizeIs;

// The cast to a reference throws std::bad_cast if another implementation is registered, so a test
// can't go on with the wrong one.
template <class Simulation, class Interface>
Simulation& Simulated() {
  return dynamic_cast<Simulation&>(base::Context::Current().Get<engine::Plugins>().Get<Interface>());
}

struct FareTest : testing::AppTest {
  struct Arrivals {
    // The keys keep the prefix "Telemetry_", and the values stand in the order of their arrival.
    std::map<std::string, std::vector<float>> numbers;
    std::vector<std::string> texts;
  };

  // What the server knows of the app's fare, by the names of the events.
  Arrivals Arrived() const {
    Arrivals arrivals;
    std::ifstream lines(events.Path() / "events");
    for (std::string line; std::getline(lines, line);) {
      // The file has one JSON object per line.
      const auto event = base::ParseJson(line).value;
      const auto name = event["name"].get<std::string>();
      if (!name.starts_with("Telemetry_")) continue;
      const auto& text = event["payload"]["value_string"];
      // A null value_string marks a measurement that is a number, which is then read from
      // value_float.
      if (text.is_null())
        arrivals.numbers[name].push_back(event["payload"]["value_float"].get<float>());
      else
        arrivals.texts.push_back(text.get<std::string>());
    }
    return arrivals;
  }

  // A server that writes down what it learns, and a phone with a battery.
  void Prepare() const {
    auto& context = base::Context::Current();
    // The door gets the web that was there before and takes its place as IWeb, so requests of the
    // app pass through it. The server takes its time from the context's clock.
    context.Set<engine::IWeb>(std::make_shared<backend::Door>(
        context.Get<engine::Web>(),
        std::make_shared<backend::Server>(backend::Options{.events = events.Path() / "events"}),
        [&context] { return context.Clock().UtcNow(); }));
    context.Set(std::make_shared<engine::Device>());
  }

  // Ten minutes in which the phone grows warm and empty, with a short absence.
  void Play() const {
    App app(data.Path(), {.beforeTheStart = [this] { Prepare(); }});
    auto& device = base::Context::Current().Get<engine::Device>();
    for (int minute = 0; minute < 10; ++minute) {
      // A hundredth per minute gives the 0.05 that the test expects of Battery_Consumption, which
      // is the loss of five minutes.
      device.Facts().batteryLevel -= 0.01f;
      if (minute == 1) Simulated<sdk::SimulatedThermalStatus, sdk::IThermalStatus>().TurnTo(1);
      if (minute == 2) app.Engine().Suspend(20);
      // 600 steps of a tenth of a second are one minute at 10 frames per second, the value that
      // FPS_Average has to show.
      for (int frame = 0; frame < 60 * 10; ++frame) app.Engine().Step(1.0 / 10);
    }
    for (int frame = 0; frame < 60 * 10; ++frame) app.Step();  // until the last events are on their way
  }

  base::testing::TemporaryFolder events;
};

TEST_F(FareTest, TheServerLearnsHowTwoStartsWent) {
  Play();
  Play();
  auto [numbers, texts] = Arrived();
  // Taking a name out of the map lets the last check, that the map is empty, prove that no other
  // number has arrived.
  const auto take = [&numbers](const char* name) { return numbers.extract("Telemetry_" + std::string(name)).mapped(); };
  // Only the first start counts as a first load, and the second one is found under
  // Subsequent_Load_Time.
  EXPECT_THAT(take("First_Load_Time"), ElementsAre(Gt(0)));
  EXPECT_THAT(take("Subsequent_Load_Time"), ElementsAre(Gt(0)));
  // Twelve values from two sessions are six for each.
  EXPECT_THAT(take("FPS_Average"), AllOf(SizeIs(12), Each(FloatNear(10, 0.1))));
  EXPECT_THAT(take("FPS_Stability"), AllOf(SizeIs(12), Each(100)));
  EXPECT_THAT(take("Runtime_Memory_Use"), AllOf(SizeIs(12), Each(Gt(0))));
  EXPECT_THAT(texts, ElementsAre("Fair", "Fair"));
  EXPECT_THAT(take("Battery_Consumption"), AllOf(SizeIs(4), Each(FloatNear(0.05, 0.001))));
  EXPECT_THAT(take("Game_Resume_Time"), SizeIs(2));
  // The size and the download arrive once although the app has started twice.
  EXPECT_THAT(take("Install_Storage_Size"), ElementsAre(Gt(100)));
  EXPECT_THAT(take("Data_Download_Volume"), ElementsAre(Gt(0)));
  EXPECT_THAT(numbers, IsEmpty());
}

// ---- Who sent the player

struct InitCalls final : foundation::IHttpConnectionHandler {
  std::vector<std::string> bodies;
  void RequestStarted(const engine::WebRequest& request) override {
    if (request.url.ends_with("/init")) bodies.push_back(request.body);
  }
  void RequestFinished(const engine::WebRequest&) override {}
};

TEST_F(FareTest, TheServerLearnsOnceWhoSentThePlayer) {
  // Declared before the app and so destroyed after it, which keeps the registered handler alive as
  // long as the app runs.
  InitCalls calls;
  App app(data.Path());
  base::Context::Current().Get<foundation::HttpConnectionHandlers>().RegisterHandler(calls);
  // The same report comes twice, but a single request to /init may follow from it.
  for (int i = 0; i < 2; ++i) {
    Simulated<sdk::SimulatedAdjust, sdk::IAdjust>().Report({.network = "Card Friends", .campaign = "winter_evenings"});
    for (int frame = 0; frame < 60; ++frame) app.Step();
  }
  EXPECT_THAT(calls.bodies, ElementsAre(HasSubstr(R"("campaign":"winter_evenings")")));
  EXPECT_THAT(engine::ReadFile(data.Path() / "Attribution/AttributionData.json").value(), HasSubstr("Card Friends"));
}

// ---- What goes wrong

TEST_F(FareTest, ACrashReportSaysWhoPlaysAndWhichAdWasShown) {
  App app(data.Path());
  const auto wait = [&app](double seconds) {
    // The frame count is compared with a double, so 0.1 seconds are 6 frames.
    for (int frame = 0; frame < seconds * 60; ++frame) app.Step();
  };
  wait(0.1);
  app.Application().Host().AdManager().ShowRewardedVideo("rewarded_hint_bid");
  wait(6);
  // An exception in the log is enough to make a crash report; nothing has to be thrown.
  base::Context::Current().Log().Exception("out of cards");
  const auto& reports = Simulated<sdk::SimulatedCrashReportHandler, sdk::ICrashReportHandler>().reports;
  ASSERT_THAT(reports, SizeIs(1)) << reports[0].error;
  const auto& notes = reports[0].notes;
  EXPECT_EQ(notes.at("external_id"), app.Application().Host().AppInfoProvider().ExternalId());
  EXPECT_EQ(notes.at("ad_type"), "rewarded");
  // These values differ or may be empty, so only their presence is checked.
  for (const auto* key : {"idfv", "idfa", "rewarded_ts", "network", "creative_id", "successful_creative_id"})
    EXPECT_TRUE(notes.contains(key)) << key;
  const auto& adjust = Simulated<sdk::SimulatedAdjust, sdk::IAdjust>();
  EXPECT_THAT(adjust.adRevenues, SizeIs(1));
}

TEST_F(FareTest, APlayerReadsNothingOfAllThis) {
  App app(data.Path());
  for (int frame = 0; frame < 60; ++frame) app.Step();
  EXPECT_FALSE(app.HasLogged("QLXSDK"));
}

}  // namespace
}  // namespace host
