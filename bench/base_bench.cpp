/*
 * Times three parts of base: records written to text and read back, coroutine tasks that have
 * nothing to wait for, and an event raised for three listeners. The two record benchmarks handle
 * the same ten thousand default tricks, once as separate texts and once as a single list, so their
 * times can be set side by side.
 */
#include <benchmark/benchmark.h>

#include "base/event.h"
#include "base/record_json.h"
#include "base/task.h"

namespace {

struct Trick {
  int number = 3;
  std::string leader = "West";
  std::vector<int> cards = {12, 40, 7, 33};
  float seconds = 1.25f;
  bool isLast = false;
  std::optional<std::string> note;
};
// A member added to Trick has to be named here too, or the description does not know it.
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

base::Task<int> Answer() { co_return 42; }
// The time of Ask less that of Answer is the price of one more coroutine and one co_await.
base::Task<int> Ask() { co_return co_await Answer(); }

void TaskThatNeverWaits(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Answer());
}
BENCHMARK(TaskThatNeverWaits);

void TaskThatAwaitsAnother(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(Ask());
}
BENCHMARK(TaskThatAwaitsAnother);

void EventWithThreeSubscribers(benchmark::State& state) {
  base::Event<int> event;
  int sum = 0;
  for (int i = 0; i < 3; ++i) event.SubscribeForever([&](int value) { sum += value; });
  for (auto _ : state) event.Raise(1);
  // One Raise(1) adds 3 to sum. Using sum here keeps the optimizer from dropping the additions.
  benchmark::DoNotOptimize(sum);
}
BENCHMARK(EventWithThreeSubscribers);

}  // namespace
