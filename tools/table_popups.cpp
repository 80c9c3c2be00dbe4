// Opens the popups and moves the panels around the cards, each alone, without a game and without a display: how they
// come as a dozen frames in a row, and what they come to.
//
//   table_popups [<width>x<height>] [<language>] [moods] <folder> [<name> ...]
//
// "moods" shows animated faces in place of those that the players chose.

#include <cstdio>
#include <iostream>
#include <map>
#include <set>

#include "engine/device/device.h"
#include "engine/engine.h"
#include "engine/graphics/sdl_display.h"
#include "engine/texts/texts.h"
#include "film.h"
#include "table/testing/popup_scene.h"

namespace {

using table::testing::PopupScene;

struct Wish {
  engine::Vector2 pixels{1080, 2340};
  bool hasMoods = false;
  std::filesystem::path folder;
  std::set<std::string> names;
};

// How to open it, and how many seconds lie between two frames of its film.
struct Sight {
  std::function<void(PopupScene&)> open;
  double interval;
};

void MovePanels(PopupScene& scene) {
  int seat = 0;
  for (const char* name : {"South", "Band/Seats/West", "Band/Seats/North", "Band/Seats/East"}) {
    auto& icon = scene.hud->FindChild("Area/" + std::string(name))->Get<table::PlayerIconElement>();
    icon.Init(scene.animations, scene.haptics, {}, 1, scene.avatars.enabled);
    icon.SetTargetBid(seat++);
    Detach(icon.EnableBidText(false));
  }
  Detach(scene.teamBid->Show());
  scene.teamBid->SetTargetBid(7);
}

const std::map<std::string, Sight> sights{
    {"panels", {MovePanels, 0.034}},
    {"bidding", {[](PopupScene& s) { s.navigation->Push<table::BiddingPopup>(s.Bidding()); }, 0.034}},
    {"blind_nil",
     {[](PopupScene& s) {
        s.navigation->Push<table::BlindNilPopup>(
            table::BlindNilPopupIntent{s.game->actions, s.player, s.analytics, s.game->config, s.settings});
      },
      0.034}},
    {"round_complete", {[](PopupScene& s) { s.navigation->Push<table::RoundCompletePopup>({}); }, 0.1}},
    {"round_result", {[](PopupScene& s) { s.navigation->Push<table::RoundResultPopup>(s.Round()); }, 0.25}},
    {"round_details", {[](PopupScene& s) { s.navigation->Push<table::RoundDetailsPopup>(s.Details()); }, 0.034}},
    {"game_won", {[](PopupScene& s) { s.navigation->Push<table::GameResultPopup>(s.Won()); }, 0.3}},
    {"game_lost", {[](PopupScene& s) { s.navigation->Push<table::GameResultPopup>(s.Lost()); }, 0.3}},
    {"avatars",
     {[](PopupScene& s) { s.navigation->Push<meta::AvatarSelectionPopup>({&s.avatars, {}, &s.analytics}); }, 0.034}},
};

// With its status bar above and its gesture bar below.
void SetScreen(engine::Vector2 pixels) {
  auto& facts = base::Context::Current().Get<engine::Device>().Facts();
  const float unit = std::min(pixels.x / 1080, pixels.y / 1920);
  facts.pixelSize = pixels;
  facts.safeArea = {0, 48 * unit, pixels.x, pixels.y - 148 * unit};
}

void Show(const std::string& name, const Sight& sight, const Wish& wish) {
  SetScreen(wish.pixels);
  engine::EngineOptions options;
  options.display = engine::SdlDisplay::OpenOffscreen(wish.pixels);
  engine::Engine engine(std::move(options));
  PopupScene scene(engine);
  scene.avatars.enabled = !wish.hasMoods;
  Film film(engine, wish.folder);
  film.Step(0.2);
  sight.open(scene);
  film.Shoot(name + "_film", sight.interval);
  if (name != "round_complete") film.Step(3);
  film.Still(name);
}

}  // namespace

int main(int count, char** arguments) {
  base::Context context;
  context.Log().EchoTo(true);
  const auto texts = std::make_shared<engine::Texts>("assets/texts");
  context.Set(texts);
  Wish wish;
  for (int index = 1; index < count; ++index) {
    const std::string word = arguments[index];
    if (!wish.folder.empty())
      wish.names.insert(word);
    else if (word == "moods")
      wish.hasMoods = true;
    else if (std::sscanf(word.c_str(), "%fx%f", &wish.pixels.x, &wish.pixels.y) != 2 &&
             !texts->SetCurrentLanguage(word))
      wish.folder = word;
  }
  if (wish.folder.empty()) {
    std::cerr << "table_popups [<width>x<height>] [<language>] [moods] <folder> [<name> ...]\n";
    return 2;
  }
  create_directories(wish.folder);
  for (const auto& [name, sight] : sights)
    if (wish.names.empty() || wish.names.contains(name)) Show(name, sight, wish);
}
