/*
 * Hands the component classes of the leaderboard screens to the engine's registry, pairing each
 * with a text name and some with named handlers. A class or handler that is added to the screens
 * has to be entered here before it can be found by name.
 */
#include "leaderboards/screens/register_screens.h"

#include "engine/scene/component_types.h"
#include "leaderboards/screens/leaderboard_button.h"
#include "leaderboards/screens/leaderboard_ftue_screen.h"
#include "leaderboards/screens/leaderboard_info_popup.h"

namespace leaderboards {

void RegisterScreens(engine::ComponentTypes& types) {
  types.Add<TimeLeftLabel>("leaderboards.TimeLeftLabel");
  // OpenTooltip and Init get no name here, so this entry offers just the closing to whoever looks
  // up handlers by text.
  types.Add<LeaderboardTooltipController>("leaderboards.LeaderboardTooltipController",
                                          {{"CloseTooltip", &LeaderboardTooltipController::CloseTooltip}});
  types.Add<LeaderboardButton>("leaderboards.LeaderboardButton");
  types.Add<LeaderboardButtonController>("leaderboards.LeaderboardButtonController");

  types.Add<LeaderboardFtueScreenAnimationController>("leaderboards.LeaderboardFtueScreenAnimationController");
  types.Add<LeaderboardFtueScreen>("leaderboards.LeaderboardFtueScreen",
                                   {{"OnDismiss", &LeaderboardFtueScreen::OnDismiss}});
  types.Add<LeaderboardComponent>("leaderboards.LeaderboardComponent");
  // The three closing handlers pass different words to CloseAs, so each needs an entry of its own.
  types.Add<LeaderboardInfoPopup>("leaderboards.LeaderboardInfoPopup",
                                  {{"OnInfoClicked", &LeaderboardInfoPopup::OnInfoClicked},
                                   {"OnContinueClicked", &LeaderboardInfoPopup::OnContinueClicked},
                                   {"OnCloseClicked", &LeaderboardInfoPopup::OnCloseClicked},
                                   {"OnBackgroundCloseClicked", &LeaderboardInfoPopup::OnBackgroundCloseClicked}});
}

}  // namespace leaderboards
