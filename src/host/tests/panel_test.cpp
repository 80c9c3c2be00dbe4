/*
 * Works the debug panel of a running app and checks what its commands do to the game, the saved
 * values and the clipboard. Row opens a tab and finds a row by the beginning of its label; Press,
 * Choose and Write then call the handler of its model, as a tester's hand would. A command starts
 * its game at once, but another one in the same frame is ignored, so the tests step the app
 * between two games. PlayersTest starts the app without --debug and expects no panel at all.
 */
#include <gmock/gmock.h>

#include "ads/debug_screen/debug_screen.h"
#include "debug/analytics_debugger_sink.h"
#include "debug/debug_panel.h"
#include "debug/tools/debug_tools_view.h"
#include "engine/device/device.h"
#include "game/app/game_config.h"
#include "game/rules/onboarding_add_on.h"
#include "host/tests/app.h"
#include "table/popups/game_result_popup.h"
#include "ui/elements/element_views.h"

namespace host {
namespace {

using namespace ui::elements;

struct PanelTest : testing::AppTest {
  testing::App app{data.Path(), {.arguments = {"velmor", "--debug"}}};
  // Must stay below app, since members are initialized in the order of declaration and this one is
  // taken from the running app.
  debug::DebugPanel& panel = *app.Application().debug.Panel();

  const ElementView& Row(const std::string& tab, const std::string& label) {
    panel.menu.ChangeTab(tab);
    for (const auto& row : panel.menu.listView.Cells()) {
      const auto* model = dynamic_cast<BaseElementModelWithLabelText*>(row->Model().get());
      // Only the beginning is compared, so "LOG LEVEL" finds the row whatever level it shows. The
      // first match wins, and rows whose model has no label are passed over.
      if (model && model->LabelText().starts_with(label)) return *row;
    }
    // A label that was renamed or removed fails the test by name instead of through a null
    // pointer.
    throw std::logic_error("no row \"" + label + "\"");
  }
  void Press(const std::string& tab, const std::string& label) { Row(tab, label).buttonView->Model()->onClick(); }
  void Choose(const std::string& tab, const std::string& label, int option) {
    Row(tab, label).dropdownView->Model()->Choose(option);
  }
  void Write(const std::string& tab, const std::string& label, const std::string& text) {
    // Calls the handler for the end of editing, so the whole text arrives at once as if typing had
    // finished.
    Row(tab, label).inputFieldView->Model()->onEndEditHandler(text);
  }
  engine::Device& Device() { return base::Context::Current().Get<engine::Device>(); }
};

struct PlayersTest : testing::AppTest {};

TEST_F(PlayersTest, NeverSeeThePanel) {
  testing::App app(data.Path());
  for (int frame = 0; frame < 60; ++frame) app.Step();
  const auto& info = app.Application().Host().AppInfoProvider();
  EXPECT_EQ(info.Environment(), foundation::Environment::Production);
  EXPECT_FALSE(info.IsDebugMode());
  EXPECT_FALSE(app.Application().debug.IsShown());
  EXPECT_FALSE(base::Context::Current().Find<debug::DebugMethodRepository>());
}

TEST_F(PanelTest, BeginsSmallAndGetsItsLastButtonWithTheFirstRefresh) {
  EXPECT_TRUE(panel.minimized->IsActive());
  EXPECT_FALSE(panel.maximized->IsActive());
  EXPECT_EQ(panel.version->text, "Version: 1.0.0 (1)");
  EXPECT_EQ(panel.menu.tabContent->Children().size(), 10u);
  // The button of the ads is missing until the panel refreshes, which the press on the log level
  // below brings about.
  EXPECT_TRUE(panel.menu.buttonContent->Children().empty());
  Press("Other", "LOG LEVEL: Error");
  ASSERT_EQ(panel.menu.buttonContent->Children().size(), 1u);
  panel.menu.buttonContent->Children()[0]->Get<ButtonElementView>().Model()->onClick();
  EXPECT_TRUE(app.Engine().Scene().Find<ads::DebugScreen>());
  // The press has moved the level from Error to Warning, in the label as well as in the stored
  // data.
  EXPECT_EQ(Row("Other", "LOG LEVEL").buttonView->label->text, "LOG LEVEL: Warning");
  EXPECT_EQ(app.Application().Host().AppData().DebugLogLevel(), foundation::LogLevel::Warning);
}

TEST_F(PanelTest, TwoPressesInOneFrameStartOneGame) {
  // Games are told apart by their addresses.
  const auto* before = &app.Game();
  Press("Game", "From 250 Score One Card away from Win");
  const auto* first = &app.Game();
  EXPECT_NE(first, before);
  Press("Game", "From Broken Contract");
  // The second press fell into the frame of the first and has changed nothing.
  EXPECT_EQ(&app.Game(), first);
  app.Step();
  app.Step();
  Press("Game", "From Broken Contract");
  EXPECT_NE(&app.Game(), first);
}

TEST_F(PanelTest, WhatIsChosenCountsUntilTheNextRefresh) {
  Write("Game", "Seed", "77");
  // Text that isn't a number is ignored and leaves the 77 in place.
  Write("Game", "Seed", "no number");
  Press("Game", "From Seed");
  EXPECT_EQ(app.Game().config->Get<int>(game::GameConfig::SeedKey), 77);
  app.Step();
  app.Step();
  // Refreshing drops the seed that was entered, so the next game is started with 0.
  panel.Refresh();
  Press("Game", "From Seed");
  EXPECT_EQ(app.Game().config->Get<int>(game::GameConfig::SeedKey), 0);
}

TEST_F(PanelTest, HasTheSeedsOfTheGameThatIsPlayed) {
  const auto seedsAreShown = [&] {
    const auto seed = std::to_string(app.Game().config->Get<int>(game::GameConfig::SeedKey));
    // Looks at the rows as they are without changing the tab, since a change of tab could itself
    // bring the list up to date.
    return std::ranges::any_of(panel.menu.listView.Cells(), [&](const auto& row) {
      const auto* label = dynamic_cast<const Label*>(row->Model().get());
      return label && label->labelTextFormat == "Game Seed: {0}" && label->textToCopy == seed;
    });
  };
  panel.Maximize();
  Press("Game", "From Dealer");
  panel.ShowTabs();
  panel.menu.ChangeTab("Info");
  EXPECT_TRUE(seedsAreShown());
  panel.Minimize();
  app.Step();
  app.Step();
  // The game starts while the panel is small and not by one of its buttons, so Maximize has to
  // bring the open tab up to date.
  panel.Context().startGame(panel.Factory().FromSeed(77));
  panel.Maximize();
  EXPECT_TRUE(seedsAreShown()) << "on the tab that was left open";
}

TEST_F(PanelTest, TheListOfScoresIsThereTwice) {
  const auto& scores = Row("Game", "Score").dropdownView->Model()->options;
  // 98 entries are the same 49 scores twice.
  ASSERT_EQ(scores.size(), 98u);
  EXPECT_TRUE(std::equal(scores.begin(), scores.begin() + 49, scores.begin() + 49));
}

TEST_F(PanelTest, HandsPutTogetherCardByCardArePlayed) {
  for (int seat = 0; seat < 4; ++seat) {
    Choose("Resume Game", "Active Seat", seat);
    // A card that is given away leaves the list, so option 1 is the next card each time: AH and 2H
    // for seat 0, 3H for seat 1, 4H and 5H for seat 2, 6H and 7H for seat 3.
    Choose("Resume Game", "Add Card", 1);
    if (seat != 1) Choose("Resume Game", "Add Card", 1);
  }
  Press("Resume Game", "Save to clipboard");
  const auto saved = Device().Clipboard();
  EXPECT_THAT(saved, ::testing::HasSubstr(R"("player":"AH2H","left":"3H","top":"4H5H","right":"6H7H"})"));
  Press("Resume Game", "Play");
  // With two cards left in a hand, eleven tricks are over. Seat 1 holds one card less because it
  // has already played to the twelfth.
  EXPECT_EQ(app.Round()->Tricks()->size(), 12u);
  EXPECT_EQ(app.Round()->GetHand(0)->cards.size(), 2u);

  // Seat 3 was chosen last in the loop and holds two cards, so the third removal finds none.
  Press("Resume Game", "Remove Last Card");
  Press("Resume Game", "Remove Last Card");
  Press("Resume Game", "Remove Last Card");
  EXPECT_TRUE(app.HasLogged("No card to remove"));
  app.Step();
  app.Step();
  const auto* game = &app.Game();
  Choose("Resume Game", "Active Seat", 0);
  // Three cards against one is a difference of two, and only one is allowed. The hands are refused
  // and the current game stays.
  Device().SetClipboard(R"({"player":"AH2H3H","left":"4H","top":"5H6H","right":"7H8H"})");
  Press("Resume Game", "Load from Clipboard");
  Press("Resume Game", "Play");
  EXPECT_TRUE(app.HasLogged("Cards should be same(or one less) amount in each hand"));
  EXPECT_EQ(&app.Game(), game);
}

TEST_F(PanelTest, AGameGoesFromOneTesterToAnother) {
  Press("Game", "From Sandbag penalty");
  // Kept for comparison, because the number of tricks has to survive the way through the
  // clipboard.
  const auto tricks = app.Round()->Tricks()->size();
  Press("Game", "Save current game to clipboard");
  const auto copied = Device().Clipboard();
  app.Step();
  app.Step();
  Press("Game", "From Seed");
  app.Step();
  app.Step();
  const auto* game = &app.Game();
  // None of these is a saved game, from an empty text to objects with just one of the parts, and
  // none may replace the game that is played.
  for (const char* noGame : {"", "hello", "{}", R"({"config":"{}"})", R"({"game_round_1":"{}"})"}) {
    Device().SetClipboard(noGame);
    Press("Game", "Load game from clipboard");
    EXPECT_EQ(&app.Game(), game) << noGame;
  }
  Device().SetClipboard(copied);
  // No frames are needed before this press, because the refused texts have started no game.
  Press("Game", "Load game from clipboard");
  EXPECT_EQ(app.Round()->Tricks()->size(), tricks);

  Press("Game", "Save game config to clipboard");
  EXPECT_THAT(Device().Clipboard(),
              ::testing::AllOf(::testing::HasSubstr("GameSaver, "), ::testing::HasSubstr("end]")));
}

TEST_F(PanelTest, ResultsAreShownWithoutAGameBehindThem) {
  panel.Maximize();
  Press("Screens", "Game Result animation Mercy Lose");
  // The panel makes itself small so that the popup can be seen.
  EXPECT_FALSE(panel.maximized->IsActive());
  const auto* popup = dynamic_cast<table::GameResultPopup*>(app.Application().navigation->Top());
  ASSERT_TRUE(popup);
  EXPECT_FALSE(popup->Intent().detailsIntent.victory);
  EXPECT_TRUE(popup->Intent().endedByMercyRule);
}

TEST_F(PanelTest, CommandsReachThePlayersThings) {
  auto& host = app.Application().Host();
  // No level has been entered yet, so the press must leave the experience at 0.
  Press("Profile", "SET XP LEVEL");
  EXPECT_EQ(host.Inventory().QuantityOf("xp"), 0);
  Write("Player Icons Animations", "Blink Icon Animation Cooldown", "7");
  EXPECT_EQ(host.Save().Get<int>("BlinkEmojiCooldown"), 7);
  // Building the rows anew shows that the field is filled from the saved value and doesn't just
  // keep what was typed.
  panel.Refresh();
  EXPECT_EQ(Row("Player Icons Animations", "Blink Icon Animation Cooldown").inputFieldView->inputField->text, "7");
  Choose("Haptic", "ImpactTypes", 9);
  EXPECT_EQ(host.Save().Get<device::HapticImpactType>("SelectedHapticImpactType"), device::HapticImpactType::Trumpets);
  // Here too no number was entered, and the statistics stay at 0.
  Press("Game", "Set completed games");
  EXPECT_EQ(host.Statistics().GetAllFinishedGamesCount(), 0);
}

TEST_F(PanelTest, ALevelThatIsSetOpensTheRace) {
  for (int frame = 0; frame < 90; ++frame) app.Step();  // it is announced, and has begun
  for (const char* level : {"2", "4"}) {
    Write("Profile", "Enter Level", level);
    Press("Profile", "SET XP LEVEL");
  }
  // The race is looked for only after a new game has been announced and a frame has passed.
  Detach(app.Application().OnNewGame("next"));
  app.Step();
  EXPECT_TRUE(app.Application().Host().Leaderboards().HasActiveLeaderboard());
}

TEST_F(PanelTest, TheToolsWindowHasTheEventsOfThisRun) {
  // The fixture has already started a game, so its event is in the list before the window is
  // opened.
  const auto& events = debug::AnalyticsDebuggerSink::Instance()->LoggedEvents();
  EXPECT_TRUE(std::ranges::any_of(events, [](const auto& event) { return event.name == "Game_Start"; }));
  // The window opens when the key D is released, and the step after it lets the app handle the
  // input.
  app.Engine().Input().ReleaseKey(engine::Key::D);
  app.Step();
  const auto& window = *debug::DebugToolsView::Instance();
  EXPECT_TRUE(window.document->IsActive());
  EXPECT_EQ(window.methods->CurrentTab(), "Analytics");
  EXPECT_GT(window.methods->listView.Cells().size(), 3u);
}

}  // namespace
}  // namespace host
