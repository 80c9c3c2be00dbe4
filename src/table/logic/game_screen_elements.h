/*
 * Gathers references to the scene parts a game screen works with, as plain structs without
 * behaviour. The logic classes reach them through elements_, and the groups for experience and
 * leaderboard are nested inside the main struct. Each struct is followed by a
 * BOOST_DESCRIBE_STRUCT that names its members for code that walks over them. A new member has to
 * be named there too, or such code won't see it.
 */
#pragma once
#include "engine/scene/templates.h"
#include "engine/ui/canvas.h"
#include "leaderboards/screens/leaderboard_button.h"
#include "table/animations/avatar_change_onboarding_animation.h"
#include "table/animations/game_start_game_screen_animation.h"
#include "table/experience/experience_view.h"
#include "table/panels/player_icon_element.h"
#include "table/panels/score_element.h"
#include "table/panels/team_bid_element.h"
#include "table/the_rest_are_mine.h"
#include "table/ui_game_elements_positions.h"
#include "ui/widgets/ad_button.h"
#include "ui/widgets/highlightable.h"
#include "ui/widgets/tooltip.h"
#include "ui/widgets/tooltip_controller.h"

namespace table {

// What shows the competition.
struct LeaderboardElements {
  // While it isn't interactive it reports taps through clickedNonInteractive, which is how a
  // locked competition answers them.
  engine::Ref<leaderboards::LeaderboardButton> leaderboardButton;
  // SetUpLeaderboard gives it the leaderboards through Init before its rays or its unlock tooltip
  // are used.
  engine::Ref<leaderboards::LeaderboardButtonController> leaderboardButtonController;
  // Opacity and touches are switched here by SetActiveLeaderboardButton, apart from the button's
  // own interactive state. A tap has to get past both.
  engine::Ref<engine::CanvasGroup> leaderboardWidgetCanvasGroup;  // of the button
};
// The empty parentheses say that there is no base class.
BOOST_DESCRIBE_STRUCT(LeaderboardElements, (),
                      (leaderboardButton, leaderboardButtonController, leaderboardWidgetCanvasGroup))

// The parts of a game screen's template. Teams: the player's is on the left.
struct DefaultGameScreenElements : TheRestAreMine {
  // SetUpRound hands its gameElementsPositions to each new table.
  engine::Ref<Background> background;
  // Not a live object: SetUpRound makes a copy under the scene's root, and the copy goes with
  // DestroyGameView.
  engine::Template gameViewTemplate;  // the table of one round
  // All bits are set in ~0u, so by default nothing is masked out.
  unsigned mask = ~0u;                // where cards can be touched

  // ---- Teams and players
  engine::Ref<ScoreElement> targetScore, leftTeamScore, rightTeamScore;
  // Code that works by team reaches these through seats_.TeamBid(team) and needn't know the side.
  engine::Ref<TeamBidElement> leftTeamBid, rightTeamBid;
  // Listed round the table from the bottom: left, top, right. By seat they are reached through
  // seats_.PlayerIcon(seat).
  engine::Ref<PlayerIconElement> bottomPlayerIcon, leftPlayerIcon, topPlayerIcon, rightPlayerIcon;

  // ---- Before and after a game
  engine::Ref<GameStartGameScreenAnimation> gameStartAnimator;
  engine::Ref<AvatarChangeOnboardingAnimation> avatarsOnboardingAnimation;
  // Goes to ExperienceView when DefaultViewLogic is built.
  ExperienceElements experience;
  LeaderboardElements leaderboard;

  // ---- What the table has to say
  engine::Ref<ui::Tooltip> noSpadesBrokenTooltip;
  engine::Ref<ui::Tooltip> followSuitTooltip;
  engine::Ref<ui::SandbagPenaltyTooltip> sandbagPenaltyTooltip;
  engine::Ref<ui::BustedNilTooltip> bustedNilPenaltyTooltip;
  engine::Ref<ui::Tooltip> scoringOnboardingTooltip;
  engine::Ref<ui::TooltipController> autoCompleteFtueTooltip, playedCardsFtueTooltip;
  engine::Ref<ui::PowerupTooltipController> playedCardsPowerupTooltip;
  engine::Ref<engine::SceneObject> playedCardsFtueFinger;
  engine::Ref<engine::ClipPlayer> spadesBrokenAnimation;
  // For who bids for the first time; may be missing.
  engine::Ref<ui::Highlightable> topPlayerHighlight, teamBidHighlight, thisPlayerHighlight;

  // ---- Buttons
  engine::Ref<ui::AdButton> trickHintButton, changeHandButton, remainingCardsButton;
  engine::Ref<ui::ButtonWithTutorial> autoCompleteButton;
  // SetUpRound makes both non-interactive before the cards are dealt.
  engine::Ref<ui::stagework::Button> settingsButton, newGameButton;

  // ---- What can be lifted over the dark ground of a popup
  engine::Ref<engine::Canvas> playableAreaCanvas, topBarCanvas, settingsButtonCanvas, bottomPlayerCanvas;
};
// The second argument names the base class, so its members aren't repeated in this list.
BOOST_DESCRIBE_STRUCT(DefaultGameScreenElements, (TheRestAreMine),
                      (background, gameViewTemplate, mask, targetScore, leftTeamScore, rightTeamScore, leftTeamBid,
                       rightTeamBid, bottomPlayerIcon, leftPlayerIcon, topPlayerIcon, rightPlayerIcon,
                       gameStartAnimator, avatarsOnboardingAnimation, experience, leaderboard, noSpadesBrokenTooltip,
                       followSuitTooltip, sandbagPenaltyTooltip, bustedNilPenaltyTooltip, scoringOnboardingTooltip,
                       autoCompleteFtueTooltip, playedCardsFtueTooltip, playedCardsPowerupTooltip,
                       playedCardsFtueFinger, spadesBrokenAnimation, topPlayerHighlight, teamBidHighlight,
                       thisPlayerHighlight, trickHintButton, changeHandButton, remainingCardsButton, autoCompleteButton,
                       settingsButton, newGameButton, playableAreaCanvas, topBarCanvas, settingsButtonCanvas,
                       bottomPlayerCanvas))

}  // namespace table
