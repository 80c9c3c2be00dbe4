// Shows the opening of a game and what follows one, without a game and without a display, as rows of frames.
//
//   table_celebrations [<width>x<height>] [<language>] <folder>

#include <iostream>

#include "film.h"
#include "studio.h"
#include "table/testing/celebration_scene.h"

using table::testing::CelebrationScene;

namespace {

// Shows all celebrations one after another in a single scene. Detach starts one without waiting
// for it, and only the film's steps and shots move it on, so the pauses between them decide what
// is still in motion when the next begins.
void ShowAll(engine::Engine& engine, const std::filesystem::path& folder) {
  CelebrationScene scene(engine);
  Film film(engine, folder);
  film.Step(0.2);

  scene.animations->PlayAnimation(scene.opening->CreateAnimation(true));
  // Three films of one animation: each goes on where the one before stopped, and only the interval
  // between frames changes.
  film.Shoot("opening_appear", 0.1);
  film.Shoot("opening_spin", 0.12);
  film.Shoot("opening_fly", 0.07);
  film.Step(2);
  film.Still("table");

  scene.avatarHint->ShowTooltipAnimation();
  film.Shoot("avatar_hint", 0.15);
  film.Step(4);

  scene.xpButton->SetLevel(7);
  // Level and progress are set before the click, so that the tooltip opens on 64 of 100.
  scene.xpButton->SetProgress(64, 100);
  scene.xpButton->OnClick();
  film.Shoot("xp_tooltip", 0.034);
  film.Still("xp_tooltip_open");
  scene.xpButton->tooltipController->CloseXpTooltip();
  film.Step(1);

  Detach(scene.experience->XpReceived({CelebrationScene::Won(7, 8)}, {}));
  film.Shoot("xp_collection", 0.15);
  film.Shoot("xp_collection_flight", 0.08);
  film.Step(1.5);

  // The darkener is shown by hand before the race starts over it.
  scene.darkener->ShowDarkener();
  Detach(scene.experience->LeaderboardScoreReceived(CelebrationScene::Climbed(12, 3), {}));
  film.Step(1.1);
  film.Shoot("race_trophies", 0.1);
  film.Shoot("race_flight", 0.06);
  film.Shoot("race_climb", 0.3);
  film.Still("race_climbing");
  film.Step(3);
  film.Still("race_over");
  // Calls the handler of the button directly, with no pointer involved; the level-up then starts
  // 0.3 seconds later.
  scene.race->OnContinueClicked();
  film.Step(0.3);

  Detach(scene.experience->XpLevelUp({CelebrationScene::Won(7, 8)}, {}));
  film.Shoot("level_up", 0.1);
  film.Shoot("level_up_burst", 0.07);
  film.Still("level_up_open");
}

}  // namespace

int main(int count, char** arguments) {
  const Studio studio(count, arguments);
  if (studio.words.size() != 1) {
    std::cerr << "table_celebrations [<width>x<height>] [<language>] <folder>\n";
    return 2;
  }
  engine::Engine engine(studio.EngineOptions());
  ShowAll(engine, studio.words[0]);
}
