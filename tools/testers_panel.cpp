// Draws the testers' tools as they lie over a game: the closed panel, its tabs, each tab, long ones to their end, and
// the window of the D key.
//
//   testers_panel [<width>x<height>] <folder>

#include <fstream>
#include <iostream>

#include "base/testing/temporary_folder.h"
#include "debug/debug_panel.h"
#include "debug/tools/debug_tools_view.h"
#include "engine/graphics/sdl_display.h"
#include "film.h"
#include "host/application.h"
#include "host/program.h"

namespace {

// The names by which ChangeTab finds the tabs, in the order of the frames. Ten tabs and the two
// frames before them fill a film of 12, so a longer film would read past the end.
constexpr const char* tabs[] = {"Info",        "Other",   "Game",
                                "Resume Game", "Profile", "Leaderboard",
                                "Haptic",      "Screens", "Player Icons Animations",
                                "Achievements"};

// A player who has come through the tutorials.
void MakePlayer(const std::filesystem::path& data) {
  // The folder has to exist first, as a stream creates a file but not its folder. Each stream
  // below is a temporary that closes at the end of its statement, so the files are complete before
  // the program starts.
  std::filesystem::create_directory(data / "AppInfo");
  std::ofstream(data / "AppInfo/DataRegulationsInfoData.json") << R"({"gdpr_consent_status": 1})";
  std::ofstream(data / "preferences.json")
      << R"({"tutorial_completed":"true","bid_tutorial_shown":"true","Debug_ShowBotCards":"true"})";
}

// Waits until the application is playable, then works the panel through its own methods. The panel
// is minimized before the tools window opens, so the two aren't drawn over each other.
void Shoot(engine::Engine& engine, const std::string& folder) {
  Film film(engine, folder);
  const auto& application = *engine.Scene().Find<host::Application>();
  while (!application.IsPlayable()) engine.Step();
  film.Step(4);

  auto& panel = *application.debug.Panel();
  // Shot 0 leaves the panel closed, shot 1 opens it, and shots 2 to 11 show tabs 0 to 9.
  film.Shoot("tabs", 0.2, [&](int shot) {
    if (shot == 1) {
      panel.Refresh();
      panel.Maximize();
    } else if (shot > 1) {
      panel.menu.ChangeTab(tabs[shot - 2]);
    }
  });
  const auto& rows = panel.menu.listView.content;
  auto& window = rows->Parent()->Get<engine::ScrollView>();
  for (const std::string tab : {"Game", "Achievements"}) {
    panel.menu.ChangeTab(tab);
    // Scrolls from 1, the top, to 0, the end: with 12 frames, shot 0 gives 1 - 0/11 and shot 11
    // gives 1 - 11/11.
    film.Shoot(tab, 0.1,
               [&](int shot) { window.SetVerticalPosition(1 - float(shot) / (Film::across * Film::rows - 1)); });
  }
  panel.menu.ChangeTab("Haptic");
  // Gives the new tab time to fill its rows before the drop-down is looked for among them.
  film.Step(0.1);
  rows->FindBelow<engine::DropDown>()->Open();
  film.Step(0.1);
  film.Still("options");
  panel.ShowLog();
  film.Step(0.2);
  film.Still("log");
  panel.Minimize();

  // Comes before Instance, whose view is used at once below.
  debug::DebugToolsContext::ToggleVisibility();
  const auto& tools = *debug::DebugToolsView::Instance()->methods;
  for (const auto& category : tools.tabContent->Children()) {
    category->Get<ui::elements::ButtonElementView>().button->Click();
    film.Step(0.2);
    // The name is read after the click, so each picture is called by the tab that the click
    // opened.
    film.Still("tools_" + tools.CurrentTab());
  }
}

}  // namespace

// The try spans the whole body, so a failure while the program is being set up also ends with a
// message and 1.
int main(int count, char** arguments) try {
  engine::Vector2 pixels{1080, 2340};
  if (count == 3) std::sscanf(arguments[1], "%fx%f", &pixels.x, &pixels.y);
  if (count < 2) {
    std::cerr << "testers_panel [<width>x<height>] <folder>\n";
    return 2;
  }
  // Set before the program is built, so that it starts without a sound device; the 1 replaces a
  // value already in the environment.
  setenv("SDL_AUDIODRIVER", "none", 1);
  // Declared before the program and so destroyed after it: the folder outlasts everything that
  // uses it.
  const base::testing::TemporaryFolder data;
  MakePlayer(data.Path());
  // An array and not a literal, since the options are passed as pointers to characters that may be
  // changed.
  char option[] = "--debug";
  char* options[] = {arguments[0], option};
  host::Program program({std::filesystem::absolute("assets"), {}, data.Path()}, options,
                        engine::SdlDisplay::OpenForPictures(pixels));
  // The folder is the last argument, with or without a size before it.
  Shoot(program.Engine(), arguments[count - 1]);
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
