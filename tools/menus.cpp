// Shows how every menu opens, as a row of frames, and what it looks like then, without a display.
//
//   menus [<width>x<height>] [<language>] <folder>

#include <iostream>

#include "engine/testing/scripted_web.h"
#include "film.h"
#include "meta/register_components.h"
#include "meta/screens/played_cards_popup.h"
#include "meta/testing/menu_services.h"
#include "sdk/permission_dialog.h"
#include "sdk/register_components.h"
#include "studio.h"
#include "support/help_desk.h"
#include "support/register_components.h"
#include "table/card_faces.h"
#include "ui/popups/are_you_sure_popup.h"
#include "ui/register_components.h"
#include "ui/screens/resources_navigation_screen.h"

using namespace engine;
using meta::testing::MenuServices;

namespace {

// Puts one menu after another on a navigation stack over a table, films it while it opens, takes a
// still once it has had time to settle, and takes it off again. main checks the arguments and
// hands the studio to Menus, whose constructor builds the engine, the film and the scene. Shoot
// then goes through the menus in a fixed order, because some steps rely on what earlier ones left
// in the shared services and on the stack.
constexpr auto target = game::ScoreTarget::Target250;

// Menus instantiates templates from its member initialisers as soon as this returns, so the
// component types and card faces are registered here.
std::unique_ptr<Engine> MakeEngine(const Studio& studio) {
  auto engine = std::make_unique<Engine>(studio.EngineOptions());
  sdk::RegisterComponents(engine->Types());
  ui::RegisterComponents(engine->Types());
  support::RegisterComponents(engine->Types());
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

// Fixed formulas instead of chance give the same figures on each run: round scores from 40 to 68,
// 84 nil bids of which 56 succeed, and 84 by the opponents of which 42 are busted.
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
  // Members are initialised in the order of their declaration, so film_ finds a finished engine_,
  // and darkener_ and navigation_ exist before this body runs. words[0] needs the check in main.
  explicit Menus(const Studio& studio) : engine_(MakeEngine(studio)), film_(*engine_, studio.words[0]) {
    ui::UIScreenFactory::Instance()->screenTemplates = {"SettingsPopup",    "StatsPopup",       "VelmorGdprPopup",
                                                        "RateUsFlowScreen", "PlayedCardsPopup", "WelcomeToVelmorPopup"};
  }

  void Shoot() {
    services_.gameConfig = std::make_shared<game::Config>();
    services_.gameConfig->Set(game::GameConfig::ChangeHandKey, true);
    Shoot<meta::SettingsPopup>("settings", services_.Settings());
    PlayALot(services_.statistics);
    Shoot<meta::StatsPopup>("statistics", services_.Statistics(target, false));
    Shoot<meta::VelmorGdprPopup>("consent", services_.AskForConsent());
    Shoot<meta::WelcomeToVelmorPopup>("welcome", services_.Welcome());
    std::vector<game::Card> cards;
    // Steps by 1 and 2 in turn: 0, 1, 3, 4, 6 and so on up to 51, which leaves out every third
    // card and gives 35 of 52.
    for (std::size_t i = 0; i < 52; i += 1 + i % 3) cards.push_back(game::Deck::CreateUspcc().cards[i]);
    Shoot<meta::PlayedCardsPopup>("played_cards", {cards, *darkener_, services_.analytics});
    ShootHelp();
    ShootPermission();
    ShootRating();
    ShootQuestions();
  }

 private:
  // A braced list cannot deduce TIntent, so the default, the screen's own intent type, lets a
  // caller pass the parts of an intent in braces.
  template <class TScreen, class TIntent = typename TScreen::IntentType>
  void Shoot(const std::string& name, TIntent intent) {
    navigation_->Push<TScreen>(std::move(intent));
    film_.Shoot(name + "_film", 0.034);
    film_.Step(1);
    film_.Still(name);
    // The pop is not waited for; the step after it gives the menu time to close before the next
    // push.
    Detach(navigation_->Pop());
    film_.Step(1);
  }

  void ShootHelp() {
    const auto web = std::make_shared<testing::ScriptedWeb>();
    base::Context::Current().Set<IWeb>(web);
    auto& desk = Instantiate("Zendesk", engine_->Scene().Root()).Get<support::HelpDesk>();
    desk.Connect(supportProvider_, *letter_);
    const auto still = [this](const std::string& name) {
      film_.Step(0.5);
      film_.Still(name);
    };
    desk.OpenHelpCenter();
    still("help_center");
    for (const auto& [question, answer] : desk.answers) {
      desk.ShowAnswer(question);
      // Keeps what follows the first dot; without one, npos + 1 wraps to 0 and the whole key is
      // used.
      still("help_answer_" + question.substr(question.find('.') + 1));
    }
    desk.OpenRequest("Yesterday I was on level 12, and today I am on level 1 again. My trophies are");
    desk.request->message->BeginEdit();
    still("help_request");
    web->Answer("support", 500, "", 45);
    desk.Send();
    // Each still first steps by 0.5, so these two show the same request at 0.5 and at 1 after
    // Send.
    still("help_request_on_its_way");
    still("help_request_failed");
    web->Answer("support", 201);
    desk.Send();
    still("help_request_sent");
    // The desk hangs below the root and not on the navigation stack, so no Pop would remove it.
    desk.Object().Destroy();
  }

  void ShootPermission() {
    // Ask is not awaited, since its answer comes from Deny below, after the still.
    Detach(sdk::PermissionDialog::Ask());
    film_.Step(0.5);
    film_.Still("notifications");
    engine_->Scene().Find<sdk::PermissionDialog>()->Deny();
  }

  // Leaves its screen on the stack; ShootQuestions begins by popping it.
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

  void ShootQuestions() {
    Detach(navigation_->Pop());
    film_.Step(1);
    // The assignment replaces the list from the constructor: from here on it names just the seven
    // popups shot below.
    ui::UIScreenFactory::Instance()->screenTemplates = {"AreYouSurePopupGamePopup", "AreYouSurePopupStatsPopup",
                                                        "WinningScore250Popup",     "WinningScore500Popup",
                                                        "MercyRulePopup",           "HardModePopup",
                                                        "SandbagPenaltyPopup"};
    // Shoot takes its intent by value, so this one serves six popups.
    const ui::AreYouSureIntent intent(services_.analytics, "Settings");
    Shoot<ui::AreYouSurePopupGamePopup>("confirm_new_game", intent);
    Shoot<ui::AreYouSurePopupStatsPopup>("confirm_reset", intent);
    Shoot<ui::WinningScore250Popup>("confirm_250", intent);
    Shoot<ui::WinningScore500Popup>("confirm_500", intent);
    Shoot<ui::MercyRulePopup>("confirm_mercy_rule", intent);
    Shoot<ui::HardModePopup>("confirm_hard_mode", intent);
    Shoot<ui::SandbagPenaltyPopup>("confirm_sandbag_penalty",
                                   ui::SandbagPenaltyPopupIntent(services_.analytics, "Settings", 50));
  }

  MenuServices services_;
  sdk::SupportProvider supportProvider_{"https://velmor.invalid"};
  std::shared_ptr<support::Letter> letter_ = std::make_shared<support::Letter>();
  std::unique_ptr<Engine> engine_;
  Film film_;
  Ref<ui::DarkenerController> darkener_ =
      Instantiate("TableDarkener", MakeTable(*engine_)).Get<ui::DarkenerController>();
  Ref<ui::ResourcesNavigationScreen> navigation_ =
      Instantiate("Navigation", engine_->Scene().Root()).Get<ui::ResourcesNavigationScreen>();
};

}  // namespace

int main(int count, char** arguments) {
  Studio studio(count, arguments);
  if (studio.words.size() != 1) {
    std::cerr << "menus [<width>x<height>] [<language>] <folder>\n";
    return 2;
  }
  studio.AddBars();
  Menus(studio).Shoot();
}
