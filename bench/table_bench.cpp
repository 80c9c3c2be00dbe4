// The busiest moments at the table. A frame should take less than 2 ms, drawing by the hardware not included.

#include <benchmark/benchmark.h>

#include <chrono>
#include <numeric>

#include "table/testing/celebration_scene.h"
#include "table/testing/table_scene.h"

namespace {

using table::testing::CelebrationScene;

// The time of each frame of something that is shown again and again; at its best, or other programs would be measured
// too.
class FrameTimes {
 public:
  explicit FrameTimes(engine::Engine& engine) : engine_(engine) {}

  void Begin() { frame_ = 0; }
  // What happens `first` belongs to the first frame.
  void Step(int count, const std::function<void()>& first = [] {}) {
    for (int i = 0; i < count; ++i, ++frame_) {
      const auto start = std::chrono::steady_clock::now();
      if (i == 0) first();
      engine_.Step();
      const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
      if (frame_ == best_.size()) best_.push_back(passed.count());
      best_[frame_] = std::min(best_[frame_], passed.count());
    }
  }
  // The mean frame and the slowest one in ms.
  void Report(benchmark::State& state) const {
    state.counters["mean"] = std::accumulate(best_.begin(), best_.end(), 0.0) / double(best_.size());
    state.counters["slowest"] = std::ranges::max(best_);
  }

 private:
  engine::Engine& engine_;
  std::vector<double> best_;
  std::size_t frame_ = 0;
};

// A whole round is dealt, turned up and laid out for the player.
void Deal(benchmark::State& state) {
  base::Context context;
  engine::Engine engine{engine::EngineOptions{}};
  table::testing::TableScene scene(engine);
  FrameTimes frames(engine);
  for (auto _ : state) {
    frames.Begin();
    auto& table = scene.NewRound();
    Detach(table.Deal(scene.Hands(), 3, {}));
    frames.Step(235);
    Detach(table.FlipThisPlayerCards());
    frames.Step(60);
    Detach(table.UnlockPlayerCardMove(scene.Hands()[0]));
    frames.Step(20);
  }
  frames.Report(state);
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

void Celebrate(benchmark::State& state, void (*start)(CelebrationScene&), int frameCount) {
  base::Context context;
  engine::Engine engine{engine::EngineOptions{}};
  CelebrationScene scene(engine);
  FrameTimes frames(engine);
  for (auto _ : state) {
    frames.Begin();
    frames.Step(frameCount, [&] { start(scene); });
  }
  frames.Report(state);
}
BENCHMARK_CAPTURE(Celebrate, nothing, [](CelebrationScene&) {}, 60)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(
    Celebrate, opening, [](CelebrationScene& s) { s.animations->PlayAnimation(s.opening->CreateAnimation(true)); }, 300)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(
    Celebrate, experience, [](CelebrationScene& s) { Detach(s.experience->XpReceived({s.Won(7, 8)}, {})); }, 260)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(
    Celebrate, new_level, [](CelebrationScene& s) { Detach(s.experience->XpLevelUp({s.Won(7, 8)}, {})); }, 330)
    ->Unit(benchmark::kMillisecond);

}  // namespace
