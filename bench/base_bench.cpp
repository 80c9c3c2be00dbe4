#include <benchmark/benchmark.h>

#include "base/record_json.h"

namespace {

struct Trick {
  int number = 3;
  std::string leader = "West";
  std::vector<int> cards = {12, 40, 7, 33};
  float seconds = 1.25f;
  bool isLast = false;
  std::optional<std::string> note;
};
BOOST_DESCRIBE_STRUCT(Trick, (), (number, leader, cards, seconds, isLast, note))

void TenThousandRecordsWrittenAndRead(benchmark::State& state) {
  const std::vector<Trick> tricks(10'000);
  for (auto _ : state) {
    for (const Trick& trick : tricks) {
      benchmark::DoNotOptimize(base::ReadText<Trick>(base::WriteText(trick)));
    }
  }
}
BENCHMARK(TenThousandRecordsWrittenAndRead)->Unit(benchmark::kMillisecond);

void OneListOfTenThousandRecordsWrittenAndRead(benchmark::State& state) {
  const std::vector<Trick> tricks(10'000);
  for (auto _ : state) benchmark::DoNotOptimize(base::ReadText<std::vector<Trick>>(base::WriteText(tricks)));
}
BENCHMARK(OneListOfTenThousandRecordsWrittenAndRead)->Unit(benchmark::kMillisecond);

}  // namespace
