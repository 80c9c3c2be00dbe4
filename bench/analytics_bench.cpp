// What an event costs on its way to a sink that does nothing: less than 2 µs, for a game sends several at a touch.

#include <benchmark/benchmark.h>

#include <filesystem>

#include "analytics/analytics_builder.h"
#include "analytics/event_counter.h"
#include "analytics/testing/fake_analytics_proxy.h"
#include "base/context.h"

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

}  // namespace
