// Shows a competition as the player meets it at the table, without a display: the way to it, and its screens.
//
//   race [<width>x<height>] [<language>] <folder>

#include <iostream>

#include "film.h"
#include "leaderboards/screens/leaderboard_ftue_screen.h"
#include "leaderboards/screens/leaderboard_info_popup.h"
#include "studio.h"
#include "table/card_faces.h"
#include "table/testing/game_scene.h"

using table::testing::GameScene;
using State = enum leaderboards::ILeaderboards::State;

namespace {

// Takes one game scene through the stages of a race by writing to the scene's own sample of it:
// locked, active, then finished at several ranks. Each stage is set before the game starts or a
// popup opens, and the pictures follow in that order. The members are built in the order of their
// declaration, so engine_ must stay ahead of film_ and scene_, and race_ behind the scene_ it
// refers into.
class Race {
 public:
  explicit Race(const Studio& studio) : engine_(studio.EngineOptions()), film_(engine_, studio.words[0]) {
    table::AddCardFaces(engine_.Graphics().Art(), engine_.Assets() / "art");
  }

  void Shoot() {
    race_.state = State::Locked;
    StartGame();
    Tap("locked_while_bidding");
    Bid();
    Tap("locked");

    // The first game is left before the second starts, and the new state is written in between, so
    // that the second game begins with it.
    scene_.Leave();
    race_.state = State::Active;
    race_.shouldShowUnlock = race_.shouldShowFtue = race_.shouldHighlight = true;
    StartGame();
    film_.Step(1);
    film_.Still("bidding");
    Bid();
    film_.Shoot("highlight_film", 0.1);
    film_.Still("highlight");
    // This one click leads to two popups: closing the tutorial leaves the ranking, and the second
    // Close takes that away to show the bare table.
    Button().Click();
    film_.Shoot("tutorial_film", 0.1);
    film_.Still("tutorial");
    Close();
    film_.Step(1);
    film_.Still("ranking");
    Close();
    film_.Still("table");

    race_.state = State::Finished;
    race_.timeLeft = {};
    race_.experience = 1500;
    Tap("finished_in_game");
    Close();
    for (const int rank : {1, 2, 3, 12}) {
      // The rank is written before the push, so that the popup opens with it; rank 12 ends up as
      // "place_12_film" and "place_12".
      race_.rank = rank;
      scene_.navigation->Push<leaderboards::LeaderboardInfoPopup>({.leaderboards = race_,
                                                                   .analytics = scene_.analytics,
                                                                   .avatarsCustomisationManager = scene_.avatars,
                                                                   .source = "Confirmation_popup"});
      const auto name = "place_" + std::to_string(rank);
      film_.Shoot(name + "_film", 0.1);
      film_.Still(name);
      Close();
    }
  }

 private:
  // Looked up at each call and not kept, so that after Leave and another Start it is taken from
  // the screen the scene has then.
  leaderboards::LeaderboardButton& Button() { return *scene_.screen->Elements().leaderboard.leaderboardButton; }
  void StartGame() {
    scene_.Start(7);
    while (!scene_.IsWaitingForPlayer()) engine_.Step();
  }
  void Bid() {
    // Checked before each act, so the loop ends once the player has cards to play and none of them
    // is played yet.
    while (scene_.LegalCards().empty()) {
      if (scene_.IsWaitingForPlayer()) scene_.Act();
      engine_.Step();
    }
  }
  void Tap(const std::string& name) {
    Button().Click();
    film_.Step(1.5);
    film_.Still(name);
  }
  void Close() {
    scene_.navigation->Top()->Close();
    film_.Step(0.7);
  }

  engine::Engine engine_;
  Film film_;
  GameScene scene_{engine_, std::make_shared<GameScene::Texts>(), GameScene::Extras::All};
  // A reference, so what Shoot writes here is what the scene itself holds.
  leaderboards::testing::SampleRace& race_ = scene_.leaderboards;
};

}  // namespace

int main(int count, char** arguments) {
  Studio studio(count, arguments);
  if (studio.words.size() != 1) {
    std::cerr << "race [<width>x<height>] [<language>] <folder>\n";
    return 2;
  }
  studio.AddBars();
  Race(studio).Shoot();
}
