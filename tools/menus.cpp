// Shows how every menu opens, as a row of frames, and what it looks like then, without a display.
//
//   menus [<width>x<height>] [<language>] <folder>

#include <cstdio>
#include <iostream>

#include "engine/graphics/sdl_display.h"
#include "engine/texts/texts.h"
#include "film.h"
#include "meta/register_components.h"
#include "meta/screens/played_cards_popup.h"
#include "meta/testing/menu_services.h"
#include "table/card_faces.h"
#include "ui/popups/are_you_sure_popup.h"
#include "ui/register_components.h"
#include "ui/screens/resources_navigation_screen.h"

using namespace engine;
using meta::testing::MenuServices;

namespace {

constexpr auto target = game::ScoreTarget::Target250;

// A phone with its status bar above and its gesture bar below.
std::unique_ptr<Engine> MakeEngine(Vector2 pixels) {
  auto& facts = base::Context::Current().Get<Device>().Facts();
  const float unit = std::min(pixels.x / 1080, pixels.y / 1920);
  facts.pixelSize = pixels;
  facts.safeArea = {0, 48 * unit, pixels.x, pixels.y - 148 * unit};
  EngineOptions options;
  options.display = SdlDisplay::OpenForPictures(pixels);
  auto engine = std::make_unique<Engine>(std::move(options));
  ui::RegisterComponents(engine->Types());
  meta::RegisterComponents(engine->Types());
  table::AddCardFaces(engine->Graphics().Art(), engine->Assets() / "art");
  return engine;
}

SceneObject& MakeTable(Engine& engine) {
  auto& table = engine.Scene().Root().AddChild("Table");
  table.SetRectInParent(RectPlacement::Filling());
  table.Add<Canvas>();
  table.Add<Picture>().sprite = engine.Graphics().Art().Get("parts/surfaces/table");
  return table;
}

void PlayALot(meta::IStatistics& statistics) {
  for (int game = 0; game < 84; ++game) {
    for (int round = 0; round < 6; ++round)
      statistics.Add(target, {.roundScore = 40 + (game + round) % 29,
                              .nilBidCount = round == 0,
                              .nilBidSuccessCount = round == 0 && game % 3 != 0,
                              .opponentNilBidCount = round == 1,
                              .opponentBustedNilBidCount = round == 1 && game % 2 == 0,
                              .teamBidMet = (game + round) % 4 != 0});
    statistics.Add({.scoreTarget = target, .won = game % 5 != 0, .finished = game % 9 != 0, .score = 260});
  }
}

class Menus {
 public:
  Menus(Vector2 pixels, const std::string& folder) : engine_(MakeEngine(pixels)), film_(*engine_, folder) {
    ui::UIScreenFactory::Instance()->screenTemplates = {
        "SettingsPopup",    "StatsPopup",           "VelmorGdprPopup",    "RateUsFlowScreen",
        "PlayedCardsPopup", "WelcomeToVelmorPopup", "SandbagPenaltyPopup"};
  }

  void Shoot() {
    services_.gameConfig = std::make_shared<game::Config>();
    services_.gameConfig->Set(game::GameConfig::ChangeHandKey, true);
    Shoot<meta::SettingsPopup>("settings", services_.Settings());
    PlayALot(services_.statistics);
    Shoot<meta::StatsPopup>("statistics", services_.Statistics(target, false));
    Shoot<meta::VelmorGdprPopup>("consent", services_.AskForConsent());
    Shoot<meta::WelcomeToVelmorPopup>("welcome", services_.Welcome());
    Shoot<ui::SandbagPenaltyPopup>("confirm_rule", ui::SandbagPenaltyPopupIntent(services_.analytics, "Settings", 50));
    std::vector<game::Card> cards;
    for (std::size_t i = 0; i < 52; i += 1 + i % 3) cards.push_back(game::Deck::CreateUspcc().cards[i]);
    Shoot<meta::PlayedCardsPopup>("played_cards", {cards, *darkener_, services_.analytics});
    ShootRating();
  }

 private:
  template <class TScreen, class TIntent = typename TScreen::IntentType>
  void Shoot(const std::string& name, TIntent intent) {
    navigation_->Push<TScreen>(std::move(intent));
    film_.Shoot(name + "_film", 0.034);
    film_.Step(1);
    film_.Still(name);
    Detach(navigation_->Pop());
    film_.Step(1);
  }

  void ShootRating() {
    const auto screen = navigation_->Push<meta::RateUsFlowScreen>(services_.Rating());
    film_.Shoot("rate_us_film", 0.07);
    film_.Step(1);
    screen->toggles[2]->Click();
    film_.Step(1);
    film_.Still("rate_us");
    screen->toggles[0]->Click();
    film_.Step(1);
    screen->OnSubmitPressed();
    auto& field = *screen->animationController->inputField;
    field.SetText("The cards are hard to tell apart when the sun shines on the");
    field.BeginEdit();
    film_.Step(0.3);
    film_.Still("rate_us_feedback");
  }

  MenuServices services_;
  std::unique_ptr<Engine> engine_;
  Film film_;
  Ref<ui::DarkenerController> darkener_ =
      Instantiate("TableDarkener", MakeTable(*engine_)).Get<ui::DarkenerController>();
  Ref<ui::ResourcesNavigationScreen> navigation_ =
      Instantiate("Navigation", engine_->Scene().Root()).Get<ui::ResourcesNavigationScreen>();
};

}  // namespace

int main(int count, char** arguments) {
  base::Context context;
  context.Log().EchoTo(true);
  const auto texts = std::make_shared<Texts>("assets/texts");
  context.Set(texts);
  Vector2 pixels{1080, 2340};
  std::string folder;
  for (int index = 1; index < count; ++index)
    if (std::sscanf(arguments[index], "%fx%f", &pixels.x, &pixels.y) != 2 &&
        !texts->SetCurrentLanguage(arguments[index]))
      folder = arguments[index];
  if (folder.empty()) {
    std::cerr << "menus [<width>x<height>] [<language>] <folder>\n";
    return 2;
  }
  std::filesystem::create_directories(folder);
  Menus(pixels, folder).Shoot();
}
