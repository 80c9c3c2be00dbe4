// Reads the settings that come with the app, and takes and applies the same document as a fetched one.
#include <benchmark/benchmark.h>

#include <memory>

#include "base/context.h"
#include "engine/storage/resources.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/persistent_folder.h"
#include "host/remote_configs.h"
#include "liveops/file_downloader.h"
#include "liveops/remote_config_provider.h"

namespace {

// What a provider needs to read its settings. The order of the members matters: the context is
// made first and goes last, and loggers stands before downloader, which is built from it.
struct App {
  App() {
    context.Set<engine::IResources>(std::make_shared<engine::Resources>("assets/resources"));
    host::RegisterRemoteConfigs(registry);
  }

  base::Context context;
  foundation::testing::PersistentFolder folder;
  foundation::LoggerFactory loggers;
  liveops::RemoteConfigRegistry registry;
  liveops::FileDownloader downloader{loggers};
};

void ReadTheShippedSettings(benchmark::State& state) {
  App app;
  // A new provider for each iteration, so that none finds settings already read by an earlier one.
  // Its creation is timed as well.
  for (auto _ : state) liveops::RemoteConfigProvider::Create(app.loggers, app.registry, app.downloader)->Initialize();
}
BENCHMARK(ReadTheShippedSettings)->Unit(benchmark::kMillisecond);

void TakeAndApplyFetchedSettings(benchmark::State& state) {
  App app;
  // Loaded once before the loop, so the time for fetching the text from the resources is not
  // counted.
  const auto text = app.context.Get<engine::IResources>().LoadText("RemoteConfig");
  const auto provider = liveops::RemoteConfigProvider::Create(app.loggers, app.registry, app.downloader);
  provider->Initialize();
  for (auto _ : state) {
    // The same text is taken each time, and then applied; both steps are timed together.
    provider->HandleFetchedConfig(text);
    provider->ApplyFetchedConfig();
  }
}
BENCHMARK(TakeAndApplyFetchedSettings)->Unit(benchmark::kMillisecond);

}  // namespace
