// What an event costs the main thread, for a game sends several at a touch: less than 2 µs on its way to a sink that
// does nothing, less than 20 µs with all that the app has, up to the place on the disk where it waits for its upload.
// After weeks without a server 60,000 of them wait there, which must not be felt at a start: less than 1 ms of it.
// And what it costs to measure how the app fares: less than 2 µs a frame, and 1 ms of the start.

#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>

#include "ads/testing/fake_ad_manager.h"
#include "analytics/analytics_builder.h"
#include "analytics/event_counter.h"
#include "analytics/host_analytics_proxy.h"
#include "analytics/telemetry/telemetry.h"
#include "analytics/testing/fake_analytics_proxy.h"
#include "analytics/testing/recording_analytics.h"
#include "analytics/upload/halvester_analytics_sink.h"
#include "base/context.h"
#include "engine/engine.h"
#include "foundation/app/device_info_provider.h"
#include "foundation/app/system_date_time_provider.h"
#include "foundation/http/engine_http_connection.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/fake_app_info_provider.h"
#include "foundation/testing/fake_lifecycle_events.h"
#include "foundation/testing/memory_data_source.h"
#include "foundation/testing/persistent_folder.h"

namespace {

struct SilentSink : analytics::IAnalyticsSink {
  void Initialize() override {}
  void SendEvent(const analytics::AnalyticsEvent&) override {}
};

void SendEvent(benchmark::State& state) {
  base::Context context;
  const auto folder = std::filesystem::temp_directory_path() / "velmor_analytics_bench";
  const auto counter = std::make_shared<analytics::EventCounter>(folder, [] { return false; });
  const auto analytics =
      analytics::AnalyticsBuilder(std::make_shared<analytics::testing::FakeAnalyticsProxy>(), counter)
          .WithGlobalSinks({std::make_shared<SilentSink>()})
          .Build();
  analytics->Init();
  for (auto _ : state) analytics->SendVelmorScreenInteractionEvent("level", "Game_Screen");
  std::filesystem::remove_all(folder);
}
BENCHMARK(SendEvent);

void SendEventToTheQueue(benchmark::State& state) {
  base::Context context;
  const foundation::testing::PersistentFolder folder;
  foundation::testing::FakeAppInfoProvider appInfo;  // without a token nothing goes up
  foundation::DeviceInfoProvider device;
  foundation::SystemDateTimeProvider dateTime;
  foundation::testing::MemoryDataSource<analytics::AnalyticsRemoteConfig> config;
  foundation::testing::MemoryDataSource<analytics::HostFirebaseConfig> firebaseConfig;
  foundation::BackgroundDataSource<analytics::HostAnalyticsData> data(analytics::HostAnalyticsProxy::DataPath);
  foundation::EngineHttpConnection connection("http://server");
  const auto proxy = std::make_shared<analytics::HostAnalyticsProxy>(
      appInfo, device, dateTime, config, firebaseConfig, data, connection, foundation::LoggerFactory::Default());
  const auto counter = std::make_shared<analytics::EventCounter>(folder.Path(), [] { return false; });
  const auto analytics = analytics::AnalyticsBuilder(proxy, counter).WithDefaults().Build();
  analytics->Init();
  for (auto _ : state) {
    analytics->SendVelmorScreenInteractionEvent("level", "Game_Screen");
    context.Step();
  }
}
BENCHMARK(SendEventToTheQueue);

// The argument is how many events wait. None goes up; "all_ms" is the time until they could.
void StartAfterWeeksWithoutAServer(benchmark::State& state) {
  const auto start = [] {
    const auto proxy = std::make_shared<analytics::testing::FakeAnalyticsProxy>();
    proxy->acceptsEvents = false;
    return std::pair(proxy, std::make_unique<analytics::HalvesterAnalyticsSink>(proxy));
  };
  base::Context context;
  const foundation::testing::PersistentFolder folder;
  {
    const auto [proxy, sink] = start();
    proxy->token = std::nullopt;
    sink->Initialize();
    for (auto i = state.range(0); i > 0; --i)
      sink->SendEvent({.name = "Game_End", .payload = {{"round", 1}, {"figures", std::string(1500, '1')}}});
  }
  double seconds = 0;
  for (auto _ : state) {
    const auto [proxy, sink] = start();
    const auto begin = std::chrono::steady_clock::now();
    sink->Initialize();
    state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
    while (proxy->posts.empty()) context.Step(0);
    seconds += std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
  }
  state.counters["all_ms"] = seconds * 1000 / double(state.iterations());
}
BENCHMARK(StartAfterWeeksWithoutAServer)->Arg(100)->Arg(60'000)->UseManualTime()->Unit(benchmark::kMillisecond);

// A phone on which everything is measured. Start it from the project's folder.
struct Phone {
  Phone() {
    engine.targetFrameRate = 60;
    config.record = {
        true,
        true,
        1,
        {{"FirstLoadTime", "SubsequentLoadTime", "FrameStability", "FrameStabilityAverage", "RuntimeMemory",
          "ThermalState", "Battery", "ResumeTime", "AppInstallSize", "DataDownloadVolume"}}};
  }
  std::unique_ptr<analytics::Telemetry> Measure() {
    auto telemetry = std::make_unique<analytics::Telemetry>(
        analytics::TelemetryServices{events, ads, lifecycle, startupTime,
                                     foundation::LoggerFactory::Default().GetLogger(), false},
        config);
    telemetry->Initialize();
    return telemetry;
  }

  base::Context context;
  engine::Engine engine{{}};
  analytics::testing::RecordingAnalytics events;
  ads::testing::FakeAdManager ads;
  foundation::testing::FakeLifecycleEvents lifecycle;
  foundation::StartupTimeProvider startupTime;
  foundation::testing::MemoryDataSource<analytics::TelemetryConfig> config;
};

void StartMeasuring(benchmark::State& state) {
  Phone phone;
  for (auto _ : state) phone.Measure();
}
BENCHMARK(StartMeasuring);

// So short that none of them brings a report.
void MeasureFrame(benchmark::State& state) {
  Phone phone;
  const auto telemetry = phone.Measure();
  for (auto _ : state) phone.lifecycle.update(1e-6f);
}
BENCHMARK(MeasureFrame);

}  // namespace
