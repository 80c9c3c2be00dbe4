/*
 * Gives the component types of this room the names by which templates refer to them. Some entries
 * also carry a table from strings to member functions, so that a handler can be found by name at
 * run time. Registration needs to have happened before a template that uses these names is built.
 * The strings are separate from the C++ identifiers: renaming a class or method leaves them as
 * they were, and a changed string no longer matches templates that hold the old one.
 */
#include "table/register_components.h"

#include "engine/scene/component_types.h"
#include "table/animations/avatar_change_onboarding_animation.h"
#include "table/animations/game_start_game_screen_animation.h"
#include "table/game_view.h"
#include "table/panels/player_icon_element.h"
#include "table/panels/score_element.h"
#include "table/panels/team_bid_element.h"
#include "table/popups/bidding_popup.h"
#include "table/popups/game_result_popup.h"
#include "table/popups/round_complete_popup.h"
#include "table/popups/round_details_popup.h"
#include "table/popups/round_result_popup.h"
#include "table/screen/game_screen.h"

namespace table {

void RegisterComponents(engine::ComponentTypes& types) {
  // Types without a table have no method that can be called by name through this registration.
  types.Add<UIGameElementsPositions>("table.UIGameElementsPositions");
  types.Add<Background>("table.Background");
  types.Add<ShrinksToFit>("table.ShrinksToFit");
  types.Add<GameSceneSpacer>("table.GameSceneSpacer");
  types.Add<ArcCardsSpacer>("table.ArcCardsSpacer");
  types.Add<LinearCardsSpacer>("table.LinearCardsSpacer");
  types.Add<CardSide>("table.CardSide");
  types.Add<CardView>("table.CardView");
  types.Add<HandView>("table.HandView");
  types.Add<GameView>("table.GameView");

  types.Add<PlayerIconElement>("table.PlayerIconElement");
  // A setter instead of a press, but reached by its string in the same way.
  types.Add<TeamBidElement>("table.TeamBidElement", {{"SetTextColor", &TeamBidElement::SetTextColor}});
  types.Add<ScoreElement>("table.ScoreElement", {{"SetTooltipScore", &ScoreElement::SetTooltipScore}});

  types.Add<ScoreElementAnimationController>("table.ScoreElementAnimationController");
  types.Add<GameStartGameScreenAnimation>("table.GameStartGameScreenAnimation");
  types.Add<AvatarChangeOnboardingAnimation>("table.AvatarChangeOnboardingAnimation");

  // The strings are matched at run time, while the compiler checks the member pointers beside
  // them. A misspelt string therefore compiles and fails to be found later.
  types.Add<BiddingPopup>("table.BiddingPopup", {{"OnPlayButtonPressed", &BiddingPopup::OnPlayButtonPressed},
                                                 {"OnHintPressed", &BiddingPopup::OnHintPressed},
                                                 {"OnInfoButtonClick", &BiddingPopup::OnInfoButtonClick}});
  types.Add<BlindNilPopup>("table.BlindNilPopup",
                           {{"OnSeeCardsPressed", &BlindNilPopup::OnSeeCardsPressed},
                            {"OnBlindNilPressed", &BlindNilPopup::OnBlindNilPressed},
                            {"OnDisableBlindNilPressed", &BlindNilPopup::OnDisableBlindNilPressed}});
  // Registered apart from SeatFaces, which holds references to several of these, one for each
  // seat.
  types.Add<SeatPicture>("table.SeatPicture");
  types.Add<SeatFaces>("table.SeatFaces");
  types.Add<ReplayRoundOffer>("table.ReplayRoundOffer");
  // One type serves both the row of the round's scores and the row of totals. What Setup is given
  // decides which it is.
  types.Add<RoundResultsEntry>("table.RoundResultsEntry");
  types.Add<RoundCompletePopup>("table.RoundCompletePopup", {{"OnSkipPressed", &RoundCompletePopup::OnSkipPressed}});
  // The Android back button needs no entry: its handler is a virtual override, called through the
  // base class and not by name.
  types.Add<RoundDetailsPopup>("table.RoundDetailsPopup",
                               {{"OnContinuePressed", &RoundDetailsPopup::OnContinuePressed}});
  // OnContinuePressed is the popup's own. The other handlers come from its base, and the address
  // of an inherited method has the base's member pointer type, which Add has to accept.
  types.Add<RoundResultPopup>("table.RoundResultPopup", {{"OnSkipPressed", &RoundResultPopup::OnSkipPressed},
                                                         {"OnDetailsPressed", &RoundResultPopup::OnDetailsPressed},
                                                         {"OnContinuePressed", &RoundResultPopup::OnContinuePressed},
                                                         {"OnReplayPressed", &RoundResultPopup::OnReplayPressed}});
  types.Add<GameResultPopup>("table.GameResultPopup", {{"OnSkipPressed", &GameResultPopup::OnSkipPressed},
                                                       {"OnDetailsPressed", &GameResultPopup::OnDetailsPressed},
                                                       {"OnNewGameClicked", &GameResultPopup::OnNewGameClicked},
                                                       {"OnReplayPressed", &GameResultPopup::OnReplayPressed}});

  types.Add<GameTable>("table.GameTable");
  // Settings and new game are named through GameScreen, the base. If such a method is virtual, the
  // call still ends in the override of the actual screen.
  types.Add<OnboardingGameScreen>("table.OnboardingGameScreen",
                                  {{"OnSettingsButtonPressed", &GameScreen::OnSettingsButtonPressed},
                                   {"OnNewGamePressed", &GameScreen::OnNewGamePressed},
                                   {"OnSkipPressed", &OnboardingGameScreen::OnSkipPressed}});
  // The settings handler is named through DefaultGameScreen here, so a version declared in that
  // class is the one chosen.
  types.Add<DefaultGameScreen>("table.DefaultGameScreen",
                               {{"OnSettingsButtonPressed", &DefaultGameScreen::OnSettingsButtonPressed},
                                {"OnNewGamePressed", &GameScreen::OnNewGamePressed},
                                {"OnTrickHintPressed", &DefaultGameScreen::OnTrickHintPressed},
                                {"OnChangeHandPressed", &DefaultGameScreen::OnChangeHandPressed},
                                {"OnPlayedCardsPressed", &DefaultGameScreen::OnPlayedCardsPressed},
                                {"OnAutocompletePressed", &DefaultGameScreen::OnAutocompletePressed}});
}

}  // namespace table
