// What the popups around the cards cost: the worst frame while one opens.

#include "engine/scene/prepare_templates.h"
#include "engine/texts/texts.h"
#include "opening.h"
#include "table/testing/popup_scene.h"

namespace {

using table::testing::PopupScene;

class App {
 public:
  App() : engine_({}), scene_(engine_) {
    // Detached, so the work can go on through the 20 steps below, before anything is measured.
    Detach(engine::PrepareTemplates({"BiddingPopup", "BlindNilPopup", "RoundCompletePopup", "RoundResultPopup",
                                     "RoundDetailsPopup", "GameResultPopup", "GameLostPopup", "AvatarSelectionPopup"}));
    for (int frame = 0; frame < 20; ++frame) engine_.Step();
  }

  double OpenAndClose(const std::function<void(PopupScene&)>& open) {
    const double worst = WorstFrame(engine_, [&] { open(scene_); });
    // Closing gets 60 frames of its own, so that the next opening starts without this popup; their
    // worst isn't reported.
    WorstFrame(engine_, [&] { scene_.navigation->PopEverything(); });
    return worst;
  }

 private:
  // A member only so that the texts are set after context_ is made and before engine_ is. The
  // constructor's body would be too late for that, so the order of these members matters.
  struct Texts {
    explicit Texts(base::Context& context) { context.Set(std::make_shared<engine::Texts>("assets/texts")); }
  };

  base::Context context_;
  Texts texts_{context_};
  engine::Engine engine_;
  PopupScene scene_;
};

// Each popup gets an App of its own, or an earlier one could have warmed up what first_ms is to
// show.
void Open(benchmark::State& state, void (*open)(PopupScene&)) {
  App app;
  MeasureOpening(state, [&] { return app.OpenAndClose(open); });
}

}  // namespace

int main(int count, char** arguments) {
  for (const auto& [name, open] : PopupScene::Popups())
    benchmark::RegisterBenchmark(name.c_str(), Open, open)->Unit(benchmark::kMillisecond)->Iterations(30);
  benchmark::Initialize(&count, arguments);
  benchmark::RunSpecifiedBenchmarks();
}
