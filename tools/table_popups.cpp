// Opens the popups and moves the panels around the cards, each alone, without a game and without a display: how they
// come as a dozen frames in a row, and what they come to.
//
//   table_popups [<width>x<height>] [<language>] [animated] <folder> [<name> ...]
//
// "animated" shows animated faces in place of those that the players chose.

#include <iostream>
#include <set>

#include "film.h"
#include "studio.h"
#include "table/testing/popup_scene.h"

namespace {

using table::testing::PopupScene;

// How to open it, and how many seconds lie between two frames of its film.
struct Sight {
  // Runs once, before the first frame of the film, and only has to start things: the film moves
  // them on.
  std::function<void(PopupScene&)> open;
  double interval;
};

// By seat.
std::vector<table::PlayerIconElement*> Icons(PopupScene& scene, bool avatarsEnabled) {
  // The icons stand in the order of the seats, South first as seat 0. The size after each push
  // gives the bid, so the seats bid 0, 1, 2 and 3. The pointers belong to the scene's hud and last
  // no longer than it does.
  std::vector<table::PlayerIconElement*> icons;
  for (const char* name : {"South", "Band/Seats/West", "Band/Seats/North", "Band/Seats/East"}) {
    icons.push_back(&scene.hud->FindChild("Area/" + std::string(name))->Get<table::PlayerIconElement>());
    icons.back()->Init(scene.animations, scene.haptics, {}, 1, avatarsEnabled);
    icons.back()->SetTargetBid(int(icons.size()) - 1);
  }
  return icons;
}

// The bids of the seats come from Icons; only the 7 of the team is set here.
void ShowPanels(PopupScene& scene) {
  for (auto* icon : Icons(scene, scene.avatars.enabled)) Detach(icon->EnableBidText());
  Detach(scene.teamBid->Show());
  scene.teamBid->SetTargetBid(7);
}

void SpeakBids(PopupScene& scene) {
  for (auto* icon : Icons(scene, scene.avatars.enabled)) Detach(icon->ShowTargetBidTooltip());
}

// Asks for avatars whatever the scene says, so "animated" makes no difference to this sight.
void SpinAvatars(PopupScene& scene) {
  for (auto* icon : Icons(scene, true)) icon->SetCarouselAvatar("faces/avatar_luna", 0.5f);
}

// Replaces the bids that Icons gave with zero, so that all four seats explain a nil bid, worth 50
// points here.
void ExplainNil(PopupScene& scene) {
  for (auto* icon : Icons(scene, true)) {
    icon->SetTargetBid(0);
    icon->SetNilPoints(50);
    Detach(icon->EnableBidText());
    icon->GetNilBidTooltip().ShowTooltip()->Play();
  }
}

// Fires the button's signal itself, so no pointer has to find the button.
void ExplainTarget(PopupScene& scene) { scene.hud->FindChild("Area/Target")->Get<engine::Button>().clicked(); }

// The bid is selected in the intent before the push, so the popup opens with it already chosen;
// Sights asks for 3 and for 0 to show an ordinary bid and a nil.
void ExplainBid(PopupScene& scene, int bid) {
  auto intent = scene.Bidding();
  intent.selectedBid = game::Bid(bid);
  const auto popup = scene.navigation->Push<table::BiddingPopup>(intent);
  popup->OnInfoButtonClick();
  popup->Object().FindChild("Panel/Heading/Place/Tooltip")->Get<ui::TooltipController>().ToggleTooltip(true);
}

// The player learns to bid.
void TeachToBid(PopupScene& scene) {
  // The highlight belongs to the team bid in the hud, outside the popup, so it has to be handed
  // over in the intent.
  auto intent = scene.Bidding();
  intent.showTutorial = true;
  intent.teamBidHighlight = scene.teamBid->Object().FindChild("Highlight")->Get<ui::Highlightable>();
  scene.navigation->Push<table::BiddingPopup>(intent);
}

// After the first lost round.
template <class TPopup>
void ExplainReplay(PopupScene& scene, table::RoundResultPopupIntent intent) {
  // Reset before the push, so that the popup finds the explanation not yet shown.
  scene.replayRounds->ftueShown = false;
  scene.navigation->Push<TPopup>(std::move(intent));
}

void ShowMoods(PopupScene& scene) {
  // Without avatars the icons have faces to animate. Moods go by seat, from "Excited" for South to
  // "Sad" for East, so there must be at least as many moods as icons.
  const auto icons = Icons(scene, false);
  const char* moods[] = {"Excited", "StarEyes", "Skeptical", "Sad"};
  for (std::size_t seat = 0; seat < icons.size(); ++seat) icons[seat]->EmojiAnimator()->PlayAnimation(moods[seat]);
}

// The popups come slowly or fast; what the panels do is only here.
std::map<std::string, Sight> Sights() {
  std::map<std::string, Sight> sights{
      {"panels", {ShowPanels, 0.034}},
      {"spoken_bids", {SpeakBids, 0.034}},
      {"carousel", {SpinAvatars, 0.1}},
      {"moods", {ShowMoods, 0.1}},
      {"nil_tooltips", {ExplainNil, 0.034}},
      {"bidding_info", {[](PopupScene& scene) { ExplainBid(scene, 3); }, 0.034}},
      {"bidding_info_nil", {[](PopupScene& scene) { ExplainBid(scene, 0); }, 0.034}},
      {"round_result_replay",
       {[](PopupScene& scene) { ExplainReplay<table::RoundResultPopup>(scene, scene.Round()); }, 0.25}},
      {"game_result_replay",
       {[](PopupScene& scene) { ExplainReplay<table::GameResultPopup>(scene, scene.Lost()); }, 0.034}},
      {"bidding_tutorial", {TeachToBid, 0.15}},
      {"target_tooltip", {ExplainTarget, 0.034}}};
  // Only the slower popups are listed; the others get 0.034 seconds, about 30 frames a second. A
  // dozen frames then cover 0.4 seconds, against 3 seconds at 0.25.
  const std::map<std::string, double> intervals{
      {"round_complete", 0.15}, {"round_result", 0.25}, {"game_result_won", 0.3}, {"game_result_lost", 0.3}};
  for (const auto& [name, open] : PopupScene::Popups()) {
    const auto found = intervals.find(name);
    // Assigns and doesn't insert, so a popup with the name of a sight above would take its place.
    sights[name] = {open, found == intervals.end() ? 0.034 : found->second};
  }
  return sights;
}

void Show(const std::string& name, const Sight& sight, const Studio& studio, bool isAnimated,
          const std::string& folder) {
  // A new engine and scene for each sight, so that nothing left open by one appears in the next.
  engine::Engine engine(studio.EngineOptions());
  PopupScene scene(engine);
  // Set before the sight opens, since ShowPanels and SpeakBids read it when they prepare the
  // icons.
  scene.avatars.enabled = !isAnimated;
  Film film(engine, folder);
  film.Step(0.2);
  sight.open(scene);
  film.Shoot(name + "_film", sight.interval);
  // Other sights get three more seconds to come to rest; the still of "round_complete" follows its
  // film at once.
  if (name != "round_complete") film.Step(3);
  film.Still(name);
}

}  // namespace

int main(int count, char** arguments) {
  Studio studio(count, arguments);
  auto& words = studio.words;
  // Taken out before the words are counted, so "animated" may stand anywhere among them and is
  // never taken for the folder or a name.
  const bool isAnimated = std::erase(words, "animated") > 0;
  if (words.empty()) {
    std::cerr << "table_popups [<width>x<height>] [<language>] [animated] <folder> [<name> ...]\n";
    return 2;
  }
  studio.AddBars();
  // The first word is the folder and the rest are names. With no names the set is empty and all
  // sights are drawn.
  const std::set<std::string> names(words.begin() + 1, words.end());
  for (const auto& [name, sight] : Sights())
    if (names.empty() || names.contains(name)) Show(name, sight, studio, isAnimated, words[0]);
}
