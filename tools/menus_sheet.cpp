// Draws every menu as a player finds it into PNG files, without a display.
//
//   menus_sheet <folder> [<width>x<height>] [<language>]

#include <cstdio>
#include <iostream>

#include "engine/engine.h"
#include "engine/graphics/sdl_display.h"
#include "engine/texts/texts.h"
#include "meta/register_components.h"
#include "meta/screens/played_cards_popup.h"
#include "meta/testing/menu_services.h"
#include "table/card_faces.h"
#include "ui/popups/are_you_sure_popup.h"
#include "ui/register_components.h"
#include "ui/screens/resources_navigation_screen.h"

using namespace engine;

namespace {

// Opens each menu in an engine with an offscreen display, lets it run for a fixed number of frames
// and writes the last drawn frame to a PNG file. main sets up the context with the texts, reads
// size and language, and then makes a Sheet, whose constructor builds the scene. Draw pushes,
// captures and pops the menus in turn, filling the shared services before the menu that needs
// them, and ends with the rating screen.
class Sheet {
 public:
  // engine_ and both Refs start empty and are filled in this order: the component types and card
  // faces come before Instantiate builds templates from them.
  Sheet(std::string folder, Vector2 pixels) : folder_(std::move(folder)) {
    EngineOptions options;
    options.display = SdlDisplay::OpenOffscreen(pixels);
    engine_ = std::make_unique<Engine>(std::move(options));
    ui::RegisterComponents(engine_->Types());
    meta::RegisterComponents(engine_->Types());
    table::AddCardFaces(engine_->Graphics().Art(), "assets/art");
    auto& ground = engine_->Scene().Root().AddChild("Ground");
    ground.SetRectInParent(RectPlacement::Filling());
    ground.Add<Canvas>();
    ground.Add<InputReceiver>();
    ground.Add<Picture>().sprite = engine_->Graphics().Art().Get("parts/surfaces/table");
    darkener_ = Instantiate("TableDarkener", ground).Get<ui::DarkenerController>();
    navigation_ = Instantiate("Navigation", engine_->Scene().Root()).Get<ui::ResourcesNavigationScreen>();
    ui::UIScreenFactory::Instance()->screenTemplates = {
        "SettingsPopup",    "StatsPopup",           "VelmorGdprPopup",    "RateUsFlowScreen",
        "PlayedCardsPopup", "WelcomeToVelmorPopup", "SandbagPenaltyPopup"};
  }

  void Draw() {
    services_.gameConfig = std::make_shared<game::Config>();
    services_.gameConfig->Set(game::GameConfig::ChangeHandKey, true);
    Show<meta::SettingsPopup>("settings", services_.Settings());
    PlayALot();
    Show<meta::StatsPopup>("statistics", services_.Statistics(game::ScoreTarget::Target250, false));
    Show<meta::VelmorGdprPopup>("consent", services_.AskForConsent());
    Show<meta::WelcomeToVelmorPopup>("welcome", services_.Welcome());
    Show<ui::SandbagPenaltyPopup>("confirm_rule", ui::SandbagPenaltyPopupIntent(services_.analytics, "Settings", 50));
    std::vector<game::Card> cards;
    // After a multiple of 3 the step is 1, after the number following it 2: 0, 1, 3, 4, 6, 7.
    // Numbers like 2 and 5 are skipped, and 35 cards remain.
    for (std::size_t i = 0; i < 52; i += 1 + i % 3) cards.push_back(game::Deck::CreateUspcc().cards[i]);
    Show<meta::PlayedCardsPopup>("played_cards", {cards, *darkener_, services_.analytics});
    DrawRating();
  }

 private:
  // Leaves the rating screen open, which disturbs no other picture because Draw calls this last.
  void DrawRating() {
    const auto rating = navigation_->Push<meta::RateUsFlowScreen>(services_.Rating());
    Run();
    rating->toggles[2]->Click();
    Run();
    Write("rate_us");
    rating->toggles[0]->Click();
    Run();
    rating->OnSubmitPressed();
    auto& field = *rating->animationController->inputField;
    field.SetText("The cards are hard to tell apart when the sun shines on the");
    field.BeginEdit();
    Run(20);
    Write("rate_us_feedback");
  }

  // Long enough for whatever opens to be open.
  void Run(int frames = 110) {
    for (int frame = 0; frame < frames; ++frame) engine_->Step();
  }
  void Write(const std::string& name) {
    // Captures what the canvas drew in the last Step, so a change shows up only after Run.
    WritePng(engine_->Display().Capture(engine_->Graphics().Canvas().Drawn()), folder_ + "/" + name + ".png");
  }
  template <class TScreen, class TIntent = typename TScreen::IntentType>
  void Show(const std::string& name, TIntent intent) {
    navigation_->Push<TScreen>(std::move(intent));
    Run();
    Write(name);
    // Starts the closing without waiting for it; the 110 frames of Run let it go on before the
    // next push.
    Detach(navigation_->Pop());
    Run();
  }
  void PlayALot() {
    auto& statistics = services_.statistics;
    constexpr auto target = game::ScoreTarget::Target250;
    for (int i = 0; i < 84; ++i) {
      for (int round = 0; round < 6; ++round)
        statistics.Add(target, {.roundScore = 40 + (i + round) % 29,
                                .nilBidCount = round == 0,
                                .nilBidSuccessCount = round == 0 && i % 3 != 0,
                                .opponentNilBidCount = round == 1,
                                .opponentBustedNilBidCount = round == 1 && i % 2 == 0,
                                .teamBidMet = (i + round) % 4 != 0});
      // The exceptions are every fifth and every ninth game, counted from 0: 67 of 84 are won and
      // 74 finished.
      statistics.Add({.scoreTarget = target, .won = i % 5 != 0, .finished = i % 9 != 0, .score = 260});
    }
  }

  std::string folder_;
  // Declared before engine_ and so destroyed after it: the intents of the screens are made from
  // these services.
  meta::testing::MenuServices services_;
  std::unique_ptr<Engine> engine_;
  Ref<ui::ResourcesNavigationScreen> navigation_;
  Ref<ui::DarkenerController> darkener_;
};

}  // namespace

int main(int count, char** arguments) {
  if (count < 2) {
    std::cerr << "menus_sheet <folder> [<width>x<height>] [<language>]\n";
    return 2;
  }
  Vector2 pixels{1080, 2340};
  // The context and its texts are set up before Sheet creates the engine.
  base::Context context;
  context.Log().EchoTo(true);
  const auto texts = std::make_shared<Texts>("assets/texts");
  context.Set(texts);
  for (int index = 2; index < count; ++index) {
    // "720x1280" fills both numbers and counts 2. "720" would change only x, count 1 and go on to
    // the language test, which ends the program if it fails.
    if (std::sscanf(arguments[index], "%fx%f", &pixels.x, &pixels.y) == 2) continue;
    if (texts->SetCurrentLanguage(arguments[index])) continue;
    std::cerr << arguments[index] << " is neither a size like 1080x2340 nor a language\n";
    return 2;
  }
  Sheet(arguments[1], pixels).Draw();
}
