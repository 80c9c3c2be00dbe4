// What an event costs the main thread, for a game sends several at a touch: less than 2 µs on its way to a sink that
// does nothing, less than 20 µs with all that the app has, up to the place on the disk where it waits for its upload.

#include <benchmark/benchmark.h>

#include <filesystem>

#include "analytics/analytics_builder.h"
#include "analytics/event_counter.h"
#include "analytics/host_analytics_proxy.h"
#include "analytics/testing/fake_analytics_proxy.h"
#include "base/context.h"
#include "foundation/app/device_info_provider.h"
#include "foundation/app/system_date_time_provider.h"
#include "foundation/http/engine_http_connection.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/fake_app_info_provider.h"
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

}  // namespace
