// What the record of the player's session costs the main thread: less than 0.2 ms, for it is saved every second.

#include <benchmark/benchmark.h>

#include "base/worker_pool.h"
#include "foundation/app/session_service.h"
#include "foundation/data/file_data_source.h"
#include "foundation/testing/persistent_folder.h"

namespace {

template <class Source>
void SaveSession(benchmark::State& state) {
  base::Context context;
  const foundation::testing::PersistentFolder folder;
  Source source(foundation::SessionConstants::SessionInfoDataPath);
  const foundation::SessionInfoData record{12, context.Clock().UtcNow(), context.Clock().UtcNow(), 12.5f, 3600, 100};
  for (auto _ : state) {
    source.Save(record);
    state.PauseTiming();
    context.Workers().Finish();
    context.Step();
    state.ResumeTiming();
  }
}
BENCHMARK(SaveSession<foundation::BackgroundDataSource<foundation::SessionInfoData>>);
// What all other records cost, which are saved now and then.
BENCHMARK(SaveSession<foundation::PersistentDataSource<foundation::SessionInfoData>>);

}  // namespace
