// What the popups around the cards cost: the worst frame while one opens. What a display does itself isn't counted.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "engine/texts/texts.h"
#include "table/popups/prepare_popups.h"
#include "table/testing/popup_scene.h"

namespace {

using table::testing::PopupScene;

class App {
 public:
  App() : engine_({}), scene_(engine_) {
    table::PreparePopups();
    for (int frame = 0; frame < 10; ++frame) engine_.Step();
  }

  double OpenAndClose(const std::function<void(PopupScene&)>& open) {
    double worst = Frame([&] { open(scene_); });
    for (int frame = 0; frame < 60; ++frame) worst = std::max(worst, Frame([] {}));
    scene_.navigation->PopEverything();
    for (int frame = 0; frame < 60; ++frame) engine_.Step();
    return worst;
  }

 private:
  double Frame(const std::function<void()>& change) {
    const auto start = std::chrono::steady_clock::now();
    change();
    engine_.Step();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
  }

  struct Texts {
    explicit Texts(base::Context& context) { context.Set(std::make_shared<engine::Texts>("assets/texts")); }
  };

  base::Context context_;
  Texts texts_{context_};
  engine::Engine engine_;
  PopupScene scene_;
};

void Open(benchmark::State& state, void (*open)(PopupScene&)) {
  App app;
  const double first = app.OpenAndClose(open);
  std::vector<double> frames;
  for (auto _ : state) frames.push_back(app.OpenAndClose(open));
  std::ranges::nth_element(frames, frames.begin() + std::ptrdiff_t(frames.size() / 2));
  state.counters["first_ms"] = first;
  state.counters["worst_frame_ms"] = frames[frames.size() / 2];
}

}  // namespace

int main(int count, char** arguments) {
  for (const auto& [name, open] : PopupScene::Popups())
    benchmark::RegisterBenchmark(name.c_str(), Open, open)->Unit(benchmark::kMillisecond)->Iterations(30);
  benchmark::Initialize(&count, arguments);
  benchmark::RunSpecifiedBenchmarks();
}
