// The busiest moments at the table. A frame should take less than 2 ms, drawing by the hardware not included.

#include <benchmark/benchmark.h>

#include <chrono>
#include <numeric>

#include "table/testing/table_scene.h"

namespace {

// A whole round is dealt, turned up and laid out for the player. Counts the mean frame and the slowest one in ms; each
// frame at its best, or other programs would be measured too.
void Deal(benchmark::State& state) {
  base::Context context;
  engine::Engine engine{engine::EngineOptions{}};
  table::testing::TableScene scene(engine);
  std::vector<double> frames;
  for (auto _ : state) {
    std::size_t frame = 0;
    const auto step = [&](int count) {
      for (; count > 0; --count, ++frame) {
        const auto start = std::chrono::steady_clock::now();
        engine.Step();
        const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
        if (frame == frames.size()) frames.push_back(passed.count());
        frames[frame] = std::min(frames[frame], passed.count());
      }
    };
    auto& table = scene.NewRound();
    Detach(table.Deal(scene.Hands(), 3, {}));
    step(235);
    Detach(table.FlipThisPlayerCards());
    step(60);
    Detach(table.UnlockPlayerCardMove(scene.Hands()[0]));
    step(20);
  }
  state.counters["mean"] = std::accumulate(frames.begin(), frames.end(), 0.0) / double(frames.size());
  state.counters["slowest"] = std::ranges::max(frames);
}
BENCHMARK(Deal)->Unit(benchmark::kMillisecond);

// The frame in which all cards of a round are made.
void MakeCards(benchmark::State& state) {
  base::Context context;
  engine::Engine engine{engine::EngineOptions{}};
  table::testing::TableScene scene(engine);
  for (auto _ : state) {
    Detach(scene.NewRound().Deal(scene.Hands(), 3, {}));
    for (int i = 0; i < 3; ++i) engine.Step();
  }
}
BENCHMARK(MakeCards)->Unit(benchmark::kMillisecond);

}  // namespace
