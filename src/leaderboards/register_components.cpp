/*
 * Makes the leaderboard components known to the engine, each under a string name. The animation
 * controller also brings a table of methods that can be reached by text, and the screens are added
 * through RegisterScreens.
 */
#include "leaderboards/register_components.h"

#include "engine/scene/component_types.h"
#include "leaderboards/ranking/progress_leaderboard_animation_controller.h"
#include "leaderboards/screens/register_screens.h"

namespace leaderboards {

void RegisterComponents(engine::ComponentTypes& types) {
  types.Add<VirtualScrollRect>("leaderboards.VirtualScrollRect");
  types.Add<LeaderboardElementView>("leaderboards.LeaderboardElementView");
  types.Add<LeaderboardWidget>("leaderboards.LeaderboardWidget");
  types.Add<TrophyCollectionAnimation>("leaderboards.TrophyCollectionAnimation");
  // The keys are plain strings, so renaming a method in C++ doesn't change them.
  types.Add<ProgressLeaderboardAnimationController>(
      "leaderboards.ProgressLeaderboardAnimationController",
      {{"Skip", &ProgressLeaderboardAnimationController::Skip},
       {"OnContinueClicked", &ProgressLeaderboardAnimationController::OnContinueClicked}});
  RegisterScreens(types);
}

}  // namespace leaderboards
