// What a popup costs: the worst frame while it opens, and every frame while it rests.

#include "analytics/i_analytics.h"
#include "analytics/testing/recording_analytics.h"
#include "base/context.h"
#include "engine/texts/texts.h"
#include "opening.h"
#include "ui/popups/are_you_sure_popup.h"
#include "ui/register_components.h"
#include "ui/screens/resources_navigation_screen.h"

namespace {

// The navigation as it stands after the start, with all pictures made.
class App {
 public:
  // The texts are in the context before the engine is made, and the types are registered before
  // the template that may name them is instantiated.
  App() {
    context_.Set(std::make_shared<engine::Texts>("assets/texts"));
    engine_ = std::make_unique<engine::Engine>(engine::EngineOptions{});
    ui::RegisterComponents(engine_->Types());
    navigation_ = engine::Instantiate("Navigation", engine_->Scene().Root()).Get<ui::ResourcesNavigationScreen>();
    ui::UIScreenFactory::Instance()->screenTemplates = {"AreYouSurePopupGamePopup"};
    for (int frame = 0; frame < 10; ++frame) engine_->Step();
  }

  void Step() { engine_->Step(); }
  // Leaves the popup open. 60 frames have passed by then, so a caller who wants to measure it at
  // rest can begin at once.
  double Open() {
    return WorstFrame(*engine_,
                      [this] { navigation_->Push<ui::AreYouSurePopupGamePopup>({analytics_, "Game_Screen"}); });
  }
  // Pop goes on by itself during the 60 frames that follow, so that the next Open starts without
  // this popup. Their worst is dropped.
  double OpenAndClose() {
    const double worst = Open();
    WorstFrame(*engine_, [this] { Detach(navigation_->Pop()); });
    return worst;
  }
  // Only what a frame draws.
  void Draw() {
    // Nothing is stepped here, so each call draws the scene as the last step left it.
    auto& painter = engine_->Graphics().Canvas();
    painter.Begin(engine_->Camera().ScreenSize());
    for (auto* drawable : engine_->Order().BackToFront()) drawable->Draw(painter, engine_->Camera());
  }

 private:
  base::Context context_;
  analytics::testing::RecordingAnalytics analytics_;
  // Made after the context and the analytics and destroyed before them, so both outlive the popups
  // in its scene.
  std::unique_ptr<engine::Engine> engine_;
  engine::Ref<ui::ResourcesNavigationScreen> navigation_;
};

void OpenPopup(benchmark::State& state) {
  App app;
  MeasureOpening(state, [&] { return app.OpenAndClose(); });
}
BENCHMARK(OpenPopup)->Unit(benchmark::kMillisecond)->Iterations(50);

void FrameWithoutPopup(benchmark::State& state) {
  App app;
  for (auto _ : state) app.Step();
}
BENCHMARK(FrameWithoutPopup)->Unit(benchmark::kMicrosecond);

// What this takes beyond FrameWithoutPopup is the price of a popup that is merely open.
void FrameWithIdlePopup(benchmark::State& state) {
  App app;
  app.Open();
  for (auto _ : state) app.Step();
}
BENCHMARK(FrameWithIdlePopup)->Unit(benchmark::kMicrosecond);

void DrawIdlePopup(benchmark::State& state) {
  App app;
  app.Open();
  for (auto _ : state) app.Draw();
}
BENCHMARK(DrawIdlePopup)->Unit(benchmark::kMicrosecond);

}  // namespace
