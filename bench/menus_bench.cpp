// What the menus cost: the worst frame while each opens.

#include "engine/scene/prepare_templates.h"
#include "engine/texts/texts.h"
#include "meta/register_components.h"
#include "meta/screens/played_cards_popup.h"
#include "meta/testing/menu_services.h"
#include "opening.h"
#include "table/card_faces.h"
#include "ui/register_components.h"
#include "ui/screens/resources_navigation_screen.h"

namespace {

// The interface as it stands after the start.
class App {
 public:
  // The order counts: the texts are set before the engine is made, and the components are
  // registered before anything is instantiated from a template that may use them.
  App() {
    context_.Set(std::make_shared<engine::Texts>("assets/texts"));
    engine_ = std::make_unique<engine::Engine>(engine::EngineOptions{});
    ui::RegisterComponents(engine_->Types());
    meta::RegisterComponents(engine_->Types());
    table::AddCardFaces(engine_->Graphics().Art(), "assets/art");
    auto& root = engine_->Scene().Root();
    darkener_ = engine::Instantiate("TableDarkener", root).Get<ui::DarkenerController>();
    navigation_ = engine::Instantiate("Navigation", root).Get<ui::ResourcesNavigationScreen>();
    // A menu opened by one of the methods below belongs in this list, which serves both the screen
    // factory and the preparation of the templates.
    const std::vector<std::string> menus{"SettingsPopup",        "StatsPopup",       "VelmorGdprPopup",
                                         "WelcomeToVelmorPopup", "RateUsFlowScreen", "PlayedCardsPopup"};
    ui::UIScreenFactory::Instance()->screenTemplates.assign(menus.begin(), menus.end());
    services_.gameConfig = std::make_shared<game::Config>();
    // The preparation is started but not awaited here; the twenty frames after it give it time to
    // go on before the first menu opens.
    Detach(engine::PrepareTemplates(menus));
    for (int frame = 0; frame < 20; ++frame) engine_->Step();
  }

  // This and the methods after it push one menu each, with services made afresh for it. They share
  // one signature, so that OpenAndClose can take any of them as a pointer to a member.
  void Settings() { navigation_->Push<meta::SettingsPopup>(services_.Settings()); }
  void Statistics() { navigation_->Push<meta::StatsPopup>(services_.Statistics(game::ScoreTarget::Target250, false)); }
  void Consent() { navigation_->Push<meta::VelmorGdprPopup>(services_.AskForConsent()); }
  void Welcome() { navigation_->Push<meta::WelcomeToVelmorPopup>(services_.Welcome()); }
  void Rating() { navigation_->Push<meta::RateUsFlowScreen>(services_.Rating()); }
  void PlayedCards() {
    // Shows the cards of a full new deck, and needs the darkener that the constructor placed in
    // the scene.
    navigation_->Push<meta::PlayedCardsPopup>({game::Deck::CreateUspcc().cards, *darkener_, services_.analytics});
  }

  double OpenAndClose(void (App::*open)()) {
    const double worst = WorstFrame(*engine_, [&] { (this->*open)(); });
    // Closing goes through WorstFrame too, but its result is dropped: what counts is that the
    // frames of closing are taken before the next menu opens.
    WorstFrame(*engine_, [&] { Detach(navigation_->Pop()); });
    return worst;
  }

 private:
  base::Context context_;
  meta::testing::MenuServices services_;
  // Declared before the two references below, so it outlives them when the App is destroyed.
  std::unique_ptr<engine::Engine> engine_;
  engine::Ref<ui::ResourcesNavigationScreen> navigation_;
  engine::Ref<ui::DarkenerController> darkener_;
};

// One App serves all openings of a benchmark, so the first one meets a menu never shown before and
// the later ones do not.
void Open(benchmark::State& state, void (App::*open)()) {
  App app;
  MeasureOpening(state, [&] { return app.OpenAndClose(open); });
}
BENCHMARK_CAPTURE(Open, settings, &App::Settings)->Unit(benchmark::kMillisecond)->Iterations(50);
BENCHMARK_CAPTURE(Open, statistics, &App::Statistics)->Unit(benchmark::kMillisecond)->Iterations(50);
BENCHMARK_CAPTURE(Open, consent, &App::Consent)->Unit(benchmark::kMillisecond)->Iterations(50);
BENCHMARK_CAPTURE(Open, welcome, &App::Welcome)->Unit(benchmark::kMillisecond)->Iterations(50);
BENCHMARK_CAPTURE(Open, rating, &App::Rating)->Unit(benchmark::kMillisecond)->Iterations(50);
BENCHMARK_CAPTURE(Open, played_cards, &App::PlayedCards)->Unit(benchmark::kMillisecond)->Iterations(50);

}  // namespace
