// What the record of the player's session costs the main thread: less than 0.2 ms, for it is saved every second.

#include <benchmark/benchmark.h>

#include "base/context.h"
#include "engine/testing/temporary_folder.h"
#include "foundation/file_data_source.h"
#include "foundation/session_service.h"

namespace {

void SaveSession(benchmark::State& state) {
  base::Context context;
  const engine::testing::TemporaryFolder folder;
  foundation::FileDataSource<foundation::SessionInfoData> source(folder.Path() / "SessionInfoData.json");
  const foundation::SessionInfoData record{12, context.Clock().UtcNow(), context.Clock().UtcNow(), 12.5f, 3600, 100};
  for (auto _ : state) source.Save(record);
}
BENCHMARK(SaveSession);

}  // namespace
