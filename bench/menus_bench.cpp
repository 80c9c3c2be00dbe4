// What the menus cost: the worst frame while each opens.

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "engine/engine.h"
#include "engine/texts/texts.h"
#include "meta/register_components.h"
#include "meta/screens/played_cards_popup.h"
#include "meta/screens/prepare_menus.h"
#include "meta/testing/menu_services.h"
#include "table/card_faces.h"
#include "ui/register_components.h"
#include "ui/screens/resources_navigation_screen.h"

namespace {

double Milliseconds(const std::function<void()>& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// The interface as it stands after the start. What a display does itself isn't counted.
class App {
 public:
  App() {
    context_.Set(std::make_shared<engine::Texts>("assets/texts"));
    engine_ = std::make_unique<engine::Engine>(engine::EngineOptions{});
    ui::RegisterComponents(engine_->Types());
    meta::RegisterComponents(engine_->Types());
    table::AddCardFaces(engine_->Graphics().Art(), "assets/art");
    auto& root = engine_->Scene().Root();
    darkener_ = engine::Instantiate("TableDarkener", root).Get<ui::DarkenerController>();
    navigation_ = engine::Instantiate("Navigation", root).Get<ui::ResourcesNavigationScreen>();
    ui::UIScreenFactory::Instance()->screenTemplates = {"SettingsPopup",        "StatsPopup",       "VelmorGdprPopup",
                                                        "WelcomeToVelmorPopup", "RateUsFlowScreen", "PlayedCardsPopup"};
    services_.gameConfig = std::make_shared<game::Config>();
    meta::PrepareMenus();
    for (int frame = 0; frame < 10; ++frame) engine_->Step();
  }

  void Settings() { navigation_->Push<meta::SettingsPopup>(services_.Settings()); }
  void Statistics() { navigation_->Push<meta::StatsPopup>(services_.Statistics(game::ScoreTarget::Target250, false)); }
  void Consent() { navigation_->Push<meta::VelmorGdprPopup>(services_.AskForConsent()); }
  void Welcome() { navigation_->Push<meta::WelcomeToVelmorPopup>(services_.Welcome()); }
  void Rating() { navigation_->Push<meta::RateUsFlowScreen>(services_.Rating()); }
  void PlayedCards() {
    navigation_->Push<meta::PlayedCardsPopup>({game::Deck::CreateUspcc().cards, *darkener_, services_.analytics});
  }

  double OpenAndClose(void (App::*open)()) {
    const double worst = WorstFrame([&] { (this->*open)(); });
    WorstFrame([&] { Detach(navigation_->Pop()); });
    return worst;
  }

 private:
  double WorstFrame(const std::function<void()>& change) {
    double worst = Milliseconds([&] { change(), engine_->Step(); });
    for (int frame = 0; frame < 60; ++frame) worst = std::max(worst, Milliseconds([&] { engine_->Step(); }));
    return worst;
  }

  base::Context context_;
  meta::testing::MenuServices services_;
  std::unique_ptr<engine::Engine> engine_;
  engine::Ref<ui::ResourcesNavigationScreen> navigation_;
  engine::Ref<ui::DarkenerController> darkener_;
};

void Open(benchmark::State& state, void (App::*open)()) {
  App app;
  state.counters["first_ms"] = app.OpenAndClose(open);
  std::vector<double> frames;
  for (auto _ : state) frames.push_back(app.OpenAndClose(open));
  std::ranges::nth_element(frames, frames.begin() + std::ptrdiff_t(frames.size() / 2));
  state.counters["worst_frame_ms"] = frames[frames.size() / 2];
}
BENCHMARK_CAPTURE(Open, settings, &App::Settings)->Unit(benchmark::kMillisecond)->Iterations(50);
BENCHMARK_CAPTURE(Open, statistics, &App::Statistics)->Unit(benchmark::kMillisecond)->Iterations(50);
BENCHMARK_CAPTURE(Open, consent, &App::Consent)->Unit(benchmark::kMillisecond)->Iterations(50);
BENCHMARK_CAPTURE(Open, welcome, &App::Welcome)->Unit(benchmark::kMillisecond)->Iterations(50);
BENCHMARK_CAPTURE(Open, rating, &App::Rating)->Unit(benchmark::kMillisecond)->Iterations(50);
BENCHMARK_CAPTURE(Open, played_cards, &App::PlayedCards)->Unit(benchmark::kMillisecond)->Iterations(50);

}  // namespace
