/*
 * Runs the tutorial by putting its own steps in place of some of those in the default logic's
 * dispatcher. Commands still enter through the default logic, which calls the handlers set here;
 * these do their part and mostly hand the rest back to it. A start or a resumed game ends in
 * BeginLesson, then each turn of the player picks a lesson text, unlocks cards and starts a timed
 * hint, which the next played card cancels. Both objects work on the same RunningGame, so its
 * gameView and tooltips are shared.
 */
#include "table/logic/onboarding_view_logic.h"

#include "base/waits.h"
#include "engine/ui/fading.h"
#include "game/flow/game_actions.h"
#include "meta/screens/welcome_popup.h"
#include "table/logic/round_result_intents.h"
#include "ui/popups/onboarding_complete_popup.h"
#include "ui/widgets/labels.h"

namespace table {

using game::Players;

OnboardingViewLogic::OnboardingViewLogic(const OnboardingGameScreenElements& elements,
                                         std::shared_ptr<DefaultViewLogic> defaultLogic)
    : GamePart(defaultLogic->Game()), tutorial_(elements), default_(std::move(defaultLogic)) {
  // In place of the normal steps.
  default_->Dispatcher()
      .SetHandler(&OnboardingViewLogic::StartOnboarding, this)
      .SetHandler(&OnboardingViewLogic::Start, this)
      .SetHandler(&OnboardingViewLogic::Resume, this)
      .SetHandler(&OnboardingViewLogic::StartRound, this)
      .SetHandler(&OnboardingViewLogic::StartPlay, this)
      .SetHandler(&OnboardingViewLogic::PlayCard, this)
      .SetHandler(&OnboardingViewLogic::TrickFinished, this)
      .SetHandler(&OnboardingViewLogic::GameFinished, this);
  tutorial_.skip->Object().SetActive(false);
  SetLesson("");
  // Why a card can't be played is told in the same place.
  refusal_ = elements_.followSuitTooltip->onShow.Subscribe([this] { HideOpenedTooltip(); });
}

// ---- The start

base::Task<> OnboardingViewLogic::StartOnboarding(game::StartOnboardingCommand command, Token token) {
  seats_.SetActivePlayerIcons(false);
  DisableBidAndScoreElements();
  default_->Aids().DisableButtons();
  tutorial_.skip->Object().SetActive(false);
  // The popup's close task brings the answer: true goes on with the tutorial through the player
  // controller, false leaves it for a new game. The token is looked at first, as the screen may
  // have gone while the popup was open.
  const bool wantsLesson =
      co_await game_->navigation
          .Push<meta::WelcomeToVelmorPopup>({services_.save, services_.analytics, services_.sessionLengthProvider})
          ->CloseTask();
  if (token.IsCancelled()) co_return;
  if (wantsLesson)
    command.playerController->Send<game::OnboardingPlayerChoiceAction>();
  else
    services_.newGame("skip_tutorial_on_popup");
}

base::Task<> OnboardingViewLogic::Start(game::StartGameCommand, Token) { return default_->PlayStartGameAnimation(); }

base::Task<> OnboardingViewLogic::Resume(game::ResumeGameCommand command, Token token) {
  DisableBidAndScoreElements();
  // Nobody bids here. For the table that is an auction that is over.
  for (const auto seat : Players::Seats) command.auction.emplace(seat, game::Bid(1));
  co_await default_->ResumeTable(std::move(command), token);
  if (!token.IsCancelled()) BeginLesson();
}

base::Task<> OnboardingViewLogic::StartRound(game::StartRoundCommand command, Token token) {
  // The default step comes first. BeginLesson uses gameView without a check, so the round's table
  // must be there by then, and what it switches off stays off after the normal setup.
  co_await default_->StartRound(std::move(command), token);
  if (!token.IsCancelled()) BeginLesson();
}

void OnboardingViewLogic::BeginLesson() {
  // Off until the player's turn. StartPlay switches them on again, in the first trick only after
  // the tutorial's own tooltip has been shown.
  game_->gameView->SetDefaultTooltipsEnabled(false);
  Show(tutorial_.skip->Object());
  SetupButtons();
}

void OnboardingViewLogic::SetupButtons() {
  // All aids go off before the settings button is shown, so the button stays usable whatever
  // DisableButtons touches.
  default_->Aids().DisableButtons();
  auto& settings = *elements_.settingsButton;
  Show(settings.Object());
  settings.SetInteractive(true, true);
}

void OnboardingViewLogic::DisableBidAndScoreElements() {
  for (const auto& element : tutorial_.scoreElements) element->SetActive(false);
  seats_.DisableBidElements();
}

// ---- Two tricks

// The first lesson is to follow suit: only one card can.
base::Task<> OnboardingViewLogic::StartPlay(game::PlayStartCommand command, Token token) {
  // Turns of the other seats need no lesson and no unlocking.
  if (command.controller->Seat() != Players::SouthSeat) co_return;
  seats_.ShowPlayersTurn(true);
  auto& table = *game_->gameView;
  const auto king = game::Card::KingOfDiamonds();
  // The king of diamonds tells the tricks apart. While it can be played this is the first trick,
  // and it is the only card unlocked. Once it is gone, all available cards are unlocked and the
  // last of them is the one hinted at, so the list must not be empty.
  if (std::ranges::find(command.availableCards, king) == command.availableCards.end()) {
    table.SetDefaultTooltipsEnabled(true);
    SetLesson("tutorial.second_trick");
    Detach(HelpToChoose(command.availableCards.back(), 4));
    co_return co_await default_->Tricks().UnlockPlayerCardMove(command.availableCards);
  }
  SetLesson("tutorial.first_trick");
  co_await table.UnlockPlayerCardMove({king});
  if (token.IsCancelled()) co_return;
  ShowTooltip(tutorial_.followSuit);
  Detach(HelpToChoose(king, 1));
  game_->gameView->SetDefaultTooltipsEnabled(true);
}

base::Task<> OnboardingViewLogic::PlayCard(game::PlayCommand command, Token token) {
  // Read before the command is moved into the default step; afterwards its value could not be
  // relied on.
  const bool spadesBroken = command.spadesBroken;
  // The choice is made, so a hint still waiting must not light up a card any more. The seat isn't
  // checked: any played card ends the hint and the open tooltip.
  thinking_.Cancel();
  HideOpenedTooltip();
  co_await default_->Tricks().PlayCard(std::move(command), token);
  if (token.IsCancelled()) co_return;
  if (!spadesBroken) co_return;
  SetLesson("table.spades_broken");
  co_await game_->tooltips->ShowTooltipWithTapToClose(tutorial_.spades, token, 0);
}

base::Task<> OnboardingViewLogic::TrickFinished(game::TrickFinishCommand command, Token token) {
  // The pause lies before the cards are taken, or the last card would be swept away as soon as it
  // lands.
  co_await default_->Tricks().LetTrickBeSeen();
  if (!token.IsCancelled()) co_await game_->gameView->TakeWonCards(command.winnerPlay, false);
}

// ---- The end

// Whoever starts the next game closes this screen, so nothing may follow.
base::Task<> OnboardingViewLogic::GameFinished(game::GameFinishedCommand command, Token token) {
  const auto popup = game_->navigation.Push<ui::OnboardingCompletePopup>();
  // Taken before the delay. If the popup is closed while the delay runs, the wait further down
  // simply goes on at once.
  const auto closed = popup->CloseTask();
  // Once the popup hides the table. What it leaves behind is empty, as the next game begins.
  co_await base::Delay(popup->appearDuration);
  if (token.IsCancelled()) co_return;
  game_->DestroyGameView();
  tutorial_.skip->Object().SetActive(false);
  SetLesson("");
  default_->EmptyTable();
  elements_.targetScore->Object().SetActive(true);
  co_await closed;
  if (token.IsCancelled()) co_return;
  default_->Release();
  services_.newGame(HasWonGame(command.gameResult) ? Screens::GameEndWin : Screens::GameEndLose);
}

// ---- What is told

void OnboardingViewLogic::SetLesson(const std::string& term) {
  ui::SetLabel(*tutorial_.lesson, term);
  PlayTween(FadeTo(tutorial_.lesson->Object(), 1).From(0));
}

base::Task<> OnboardingViewLogic::HelpToChoose(game::Card card, double patience) {
  // Each call gets a fresh source, so the cancelling in an earlier trick doesn't stop this hint.
  // The delay may end early through that token, hence the check after it; the screen may also have
  // gone meanwhile.
  const auto thinking = (thinking_ = {}).Token();
  co_await base::Delay(patience, thinking);
  if (!thinking.IsCancelled() && default_->IsAlive()) co_await game_->gameView->ShowThisPlayerHint(card);
}

void OnboardingViewLogic::ShowTooltip(engine::Ref<ui::Tooltip> tooltip) {
  // Only one tooltip is remembered, so the former one has to be hidden before its reference is
  // overwritten.
  HideOpenedTooltip();
  currentOpenedTooltip_ = std::move(tooltip);
  Detach(game_->tooltips->ShowTooltip(*currentOpenedTooltip_));
}

void OnboardingViewLogic::HideOpenedTooltip() {
  // The reference is cleared before hiding starts. A second call, or one with nothing open, finds
  // null and does nothing.
  if (auto* tooltip = std::exchange(currentOpenedTooltip_, nullptr).Get())
    Detach(game_->tooltips->HideTooltip(*tooltip));
}

}  // namespace table
