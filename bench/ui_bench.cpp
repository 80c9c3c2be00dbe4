// What a popup costs: the worst frame while it opens, and every frame while it rests.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "analytics/i_analytics.h"
#include "analytics/testing/recording_analytics.h"
#include "base/context.h"
#include "engine/engine.h"
#include "engine/texts/texts.h"
#include "ui/popups/are_you_sure_popup.h"
#include "ui/register_components.h"
#include "ui/screens/resources_navigation_screen.h"

namespace {

double Milliseconds(const std::function<void()>& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// The navigation as it stands after the start, with all pictures made. What a display does itself isn't counted.
class App {
 public:
  App() {
    context_.Set(std::make_shared<engine::Texts>("assets/texts"));
    engine_ = std::make_unique<engine::Engine>(engine::EngineOptions{});
    ui::RegisterComponents(engine_->Types());
    navigation_ = engine::Instantiate("Navigation", engine_->Scene().Root()).Get<ui::ResourcesNavigationScreen>();
    ui::UIScreenFactory::Instance()->screenTemplates = {"AreYouSurePopupGamePopup"};
    for (int frame = 0; frame < 10; ++frame) engine_->Step();
  }

  void Push() { navigation_->Push<ui::AreYouSurePopupGamePopup>({analytics_, "Game_Screen"}); }
  void Step() { engine_->Step(); }
  double WorstFrame(const std::function<void()>& change) {
    double worst = Milliseconds([&] { change(), Step(); });
    for (int frame = 0; frame < 30; ++frame) worst = std::max(worst, Milliseconds([&] { Step(); }));
    return worst;
  }
  double OpenAndClose() {
    const double worst = WorstFrame([&] { Push(); });
    WorstFrame([&] { Detach(navigation_->Pop()); });
    return worst;
  }
  // Only what a frame draws.
  void Draw() {
    auto& painter = engine_->Graphics().Canvas();
    painter.Begin(engine_->Camera().ScreenSize());
    for (auto* drawable : engine_->Order().BackToFront()) drawable->Draw(painter, engine_->Camera());
  }

 private:
  base::Context context_;
  analytics::testing::RecordingAnalytics analytics_;
  std::unique_ptr<engine::Engine> engine_;
  engine::Ref<ui::ResourcesNavigationScreen> navigation_;
};

void OpenFirstPopup(benchmark::State& state) {
  double worst = 0;
  for (auto _ : state) {
    state.PauseTiming();
    auto app = std::make_unique<App>();
    state.ResumeTiming();
    worst = std::max(worst, app->OpenAndClose());
    state.PauseTiming();
    app.reset();
    state.ResumeTiming();
  }
  state.counters["worst_frame_ms"] = worst;
}
BENCHMARK(OpenFirstPopup)->Unit(benchmark::kMillisecond)->Iterations(5);

void OpenPopup(benchmark::State& state) {
  App app;
  app.OpenAndClose();
  double worst = 0;
  for (auto _ : state) worst = std::max(worst, app.OpenAndClose());
  state.counters["worst_frame_ms"] = worst;
}
BENCHMARK(OpenPopup)->Unit(benchmark::kMillisecond);

void FrameWithoutPopup(benchmark::State& state) {
  App app;
  for (auto _ : state) app.Step();
}
BENCHMARK(FrameWithoutPopup)->Unit(benchmark::kMicrosecond);

void FrameWithIdlePopup(benchmark::State& state) {
  App app;
  app.WorstFrame([&] { app.Push(); });
  for (auto _ : state) app.Step();
}
BENCHMARK(FrameWithIdlePopup)->Unit(benchmark::kMicrosecond);

void DrawIdlePopup(benchmark::State& state) {
  App app;
  app.WorstFrame([&] { app.Push(); });
  for (auto _ : state) app.Draw();
}
BENCHMARK(DrawIdlePopup)->Unit(benchmark::kMicrosecond);

}  // namespace
