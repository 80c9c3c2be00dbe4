/*
 * Runs the buttons that help the player and carries out what the game answers to them. A tap first
 * earns the power-up through EarnPowerUp, then sends an action to the player controller; the
 * visible effect comes later, when the game's command reaches Hint, ShowPlayedCards,
 * ChangeHandStart or TramUsed. The autocomplete button skips the earning and just sends. The hint,
 * change-hand and autocomplete buttons give way to one another, so the order in which they are set
 * up matters. After a wait, the token is checked before the screen is touched again.
 */
#include "table/logic/aids.h"

#include "engine/ui/fading.h"
#include "game/app/tram_manager.h"
#include "game/flow/game_state.h"
#include "game/rules/core_add_on.h"
#include "meta/online.h"
#include "meta/power_ups/earn_power_up.h"
#include "meta/screens/played_cards_popup.h"
#include "table/popups/bidding_popup.h"

namespace table {

using game::Players;

namespace {

void ShowPrice(ui::AdButton& button, const meta::IPowerUp& aid, bool instant = false) {
  button.SetAdEnabled(aid.AdEnabled(), instant);
  button.SetCounter(int(aid.ItemsCount()), instant);
}

}  // namespace

// Afterwards the two help buttons may be visible but can't be tapped until SetInteractive(true).
// Withdrawing the autocomplete comes last; if that button was still shown, it sets up the hint
// button once more.
void Aids::SetupButtons() {
  for (const auto& button : {elements_.newGameButton, elements_.settingsButton}) {
    Show(button->Object());
    button->SetInteractive(true);
  }
  SetUpTrickHintButton();
  SetUpPlayedCardsButton();
  WithdrawAutocomplete();
}

void Aids::DisableButtons() {
  using Button = engine::Ref<ui::stagework::Button>;
  for (const auto& button : {elements_.newGameButton, elements_.settingsButton, Button(elements_.trickHintButton),
                             Button(elements_.remainingCardsButton), Button(elements_.changeHandButton)})
    button->Object().SetActive(false);
}

void Aids::SetInteractive(bool isInteractive) {
  // Buttons that already have the wanted state are left alone, so repeated calls don't set it
  // again.
  for (const auto& button : {elements_.trickHintButton, elements_.remainingCardsButton})
    if (button->IsInteractive() != isInteractive) button->SetInteractive(isInteractive);
}

// ---- A hint

void Aids::SetUpTrickHintButton() {
  auto& button = *elements_.trickHintButton;
  // Both the setting and the add-on are needed. Without the add-on the button is hidden and the
  // method returns before RefreshTrickHintButton would dereference a null pointer.
  Show(button.Object(), game_->config.TrickHintEnabled() && game_->AddOn<meta::ITrickHint>());
  if (!IsShown(button.Object())) return;
  RefreshTrickHintButton();
  button.SetInteractive(false, true);
}

// Needs the add-on to be there; callers come here after the button has been set up with it.
void Aids::RefreshTrickHintButton() { ShowPrice(*elements_.trickHintButton, *game_->AddOn<meta::ITrickHint>()); }

base::Task<> Aids::TryUseTrickHint(Token token) {
  const bool hasHint = co_await EarnPowerUp(game_->AddOn<meta::ITrickHint>(), services_.rewardedTrickHintProvider);
  if (token.IsCancelled()) co_return;
  // From now on, or a quick second tap would pay for the same advice again.
  if (hasHint && game_->playerController->Send<game::TrickHintAction>(game::TrickHintInput{}))
    elements_.trickHintButton->SetInteractive(false);
  // Also after a refusal or a failed send, since earning may have changed the count or the need
  // for an advertisement.
  RefreshTrickHintButton();
}

// Hints for other seats are ignored. The animation is detached and the returned task has already
// ended, so the game doesn't wait for the hint to finish showing.
base::Task<> Aids::Hint(game::TrickHintCommand command, Token) {
  if (command.hint.seat == Players::SouthSeat) {
    elements_.trickHintButton->SetInteractive(false);
    Detach(game_->gameView->ShowThisPlayerHint(command.hint.card));
  }
  return base::Task<>::FromResult();
}

// ---- The cards that are still out

void Aids::SetUpPlayedCardsButton() {
  auto& button = *elements_.remainingCardsButton;
  Show(button.Object(), game_->config.PlayedCardsPowerupEnabled() && game_->AddOn<meta::IPlayedCards>());
  if (!IsShown(button.Object())) return;
  RefreshPlayedCardsButton();
  button.SetInteractive(false, true);
}

void Aids::RefreshPlayedCardsButton() {
  ShowPrice(*elements_.remainingCardsButton, *game_->AddOn<meta::IPlayedCards>(), true);
}

base::Task<> Aids::ExplainPlayedCards() {
  const auto playedCards = game_->AddOn<meta::IPlayedCards>();
  // The order of the tests matters: a shown button means that the add-on exists, so playedCards is
  // not dereferenced when it is null.
  if (!IsShown(elements_.remainingCardsButton->Object()) || !playedCards->ShouldShowFtue()) co_return;
  services_.analytics.SendScreenShownEvent(Screens::Game, Screens::PlayedCardsFtue);
  Show(*elements_.playedCardsFtueFinger);
  elements_.playedCardsFtueTooltip->ToggleTooltip(false);
  // Marked before the wait, so that a player who leaves while the tooltip is open has still had
  // the explanation.
  playedCards->MarkFtueAsShown();
  co_await elements_.playedCardsFtueTooltip->TooltipOpenSequence()->Ended();
  // There is no token here, so the object itself is asked whether it still exists after the wait.
  if (IsAlive()) HidePlayedCardsFtueTooltip();
}

void Aids::HidePlayedCardsFtueTooltip() {
  Show(*elements_.playedCardsFtueFinger, false);
  elements_.playedCardsFtueTooltip->CloseTooltip();
}

base::Task<> Aids::TryUsePlayedCardsPowerUp(Token token) {
  HidePlayedCardsFtueTooltip();
  const bool canLook = co_await EarnPowerUp(game_->AddOn<meta::IPlayedCards>(), services_.rewardedPlayedCardsProvider,
                                            elements_.playedCardsPowerupTooltip);
  if (token.IsCancelled()) co_return;
  if (canLook && game_->playerController->Send<game::PlayedCardsAction>())
    elements_.remainingCardsButton->SetInteractive(false);
  RefreshPlayedCardsButton();
}

// The task lasts as long as the popup is open. The button, switched off when the action was sent,
// comes back after the popup closes; on cancellation neither it nor the layers are touched.
base::Task<> Aids::ShowPlayedCards(game::PlayedCardsCommand command, Token token) {
  game_->tooltips->HideAutoTooltips();
  elements_.autoCompleteFtueTooltip->CloseTooltip();
  const auto popup = game_->navigation.Push<meta::PlayedCardsPopup>(
      {command.reaminingCards, *elements_.darkenerController, services_.analytics});
  game_->layers.EnablePlayedCardsGameScreenState();
  co_await popup->CloseTask();
  if (token.IsCancelled()) co_return;
  game_->layers.DisablePlayedCardsGameScreenState();
  elements_.remainingCardsButton->SetInteractive(true);
}

// ---- Another hand

void Aids::SetUpChangeHandButton(bool isActive) {
  // Showing this button hides the hint button, but hiding it doesn't bring the hint back: that is
  // left to SetupButtons.
  auto& button = *elements_.changeHandButton;
  Show(button.Object(), isActive && CanHaveAnotherHand());
  if (!IsShown(button.Object())) return;
  Show(elements_.trickHintButton->Object(), false);
  const auto changeHand = game_->AddOn<meta::IChangeHand>();
  ShowPrice(button, *changeHand);
  button.SetInteractive(changeHand->Available(), true);
  if (!changeHand->Available()) button.StartRoutine(EnableOnceAvailable(elements_.changeHandButton, changeHand));
}

bool Aids::CanHaveAnotherHand() const {
  const auto changeHand = game_->AddOn<meta::IChangeHand>();
  if (!changeHand || !changeHand->Enabled() || !services_.settings.ChangeHandPowerUpEnabled() || !meta::IsOnline())
    return false;
  if (game_->rules->GetAddOn<game::ISpadesCoreAddOn>()->GetCurrentRound()->IsReplay()) return false;
  // Either the power-up can be used now or a rewarded video is ready to earn it. With neither, a
  // tap could lead nowhere, so the button stays hidden.
  return changeHand->ValidateCanUse() || services_.adManager.HasCachedRewardedVideo();
}

// Its deals may still be loading. Hiding the button ends the wait.
base::Routine Aids::EnableOnceAvailable(engine::Ref<ui::AdButton> button,
                                        std::shared_ptr<meta::IChangeHand> changeHand) {
  co_await base::Routine::Until([changeHand] { return changeHand->Available(); });
  button->SetInteractive(true);
}

base::Task<> Aids::TryUseChangeHandPowerUp(Token token) {
  // A second tap would ask for a second advertisement.
  elements_.changeHandButton->SetInteractive(false);
  const bool canChange =
      co_await EarnPowerUp(game_->AddOn<meta::IChangeHand>(), services_.rewardedChangeHandPowerUpProvider);
  if (token.IsCancelled()) co_return;
  // The button returns only if nothing was earned and the player is still bidding. If the hand can
  // change, it is hidden before the action is sent.
  SetUpChangeHandButton(!canChange && game_->FindOpen<BiddingPopup>());
  if (canChange) game_->playerController->Send<game::ChangeHandAction>(game::ChangeHandInput{});
}

// The order hides the exchange: the bid bubbles go one seat after another, the old cards turn face
// down, and only then are the hands replaced and sorted without animation. The flip at the end
// shows the new cards already in order.
base::Task<> Aids::ChangeHandStart(game::ChangeHandCommand command, Token token) {
  services_.soundManager.PlaySoundEffect("power_up");
  for (const auto seat : Players::Seats) {
    co_await seats_.PlayerIcon(seat).HideTargetBidTooltip();
    if (token.IsCancelled()) co_return;
  }
  co_await game_->gameView->TurnFaceDownThisPlayerCards();
  if (token.IsCancelled()) co_return;
  seats_.ResetElementsInfo();
  seats_.EnableOnlyTargetBids();
  game_->gameView->ChangeHands(game::HandsOf(*command.round));
  game_->gameView->RefreshHandSorting(game_->HandSorting(), false);
  game_->layers.Show();
  co_await game_->gameView->FlipThisPlayerCards();
}

// ---- The rest is mine

void Aids::OfferAutocomplete() {
  // Asked once and kept, because the answer is needed again after the button has been shown.
  const bool isFirst = services_.tramManager.ShouldShowFtue();
  SetAutoCompleteButtonEnabled(true, isFirst);
  if (isFirst) services_.tramManager.MarkFtueAsShown();
}

// It takes the place of the hint, which nobody needs any more.
void Aids::SetAutoCompleteButtonEnabled(bool isEnabled, bool ftue) {
  auto& button = *elements_.autoCompleteButton;
  // Must be read before Show changes it. Withdrawing a button that was hidden ends at the early
  // return; withdrawing a visible one restores the hint, closes the tooltip and reports the offer
  // as discarded.
  const bool wasShown = IsShown(button.Object());
  Show(button.Object(), isEnabled);
  if (isEnabled) Show(elements_.trickHintButton->Object(), false);
  if (ftue) {
    services_.analytics.SendScreenShownEvent(Screens::Game, Screens::AutocompleteDisplayedFtueScreen);
    button.SetInteractiveTutorial();
    elements_.autoCompleteFtueTooltip->ToggleTooltip(false);
  } else {
    button.SetInteractive(isEnabled);
  }
  if (!wasShown || isEnabled) return;
  SetUpTrickHintButton();
  elements_.autoCompleteFtueTooltip->CloseTooltip();
  services_.analytics.SendVelmorScreenInteractionEvent("discard_autocomplete", Screens::Game);
}

void Aids::ActivateAutocomplete() { game_->playerController->Send<game::TramAction>(game::TramInput{}); }

base::Task<> Aids::TramUsed(game::TramCommand, Token token) {
  game_->tooltips->HideAutoTooltips();
  elements_.autoCompleteFtueTooltip->CloseTooltip();
  // Hidden directly and not through WithdrawAutocomplete, which would report an accepted offer as
  // discarded. A later withdrawal finds the button hidden and reports nothing.
  Show(elements_.autoCompleteButton->Object(), false);
  SetUpTrickHintButton();
  SetInteractive(false);  // the turn is over, as with a card
  services_.hapticManager.Trigger("autocomplete_animation_shown");
  // Lives in the coroutine's frame, so input stays locked until the animation has been awaited,
  // and is released however the coroutine ends.
  const ui::InputLock lock(game_->navigation, "autocomplete");
  co_await game_->gameView->TramUsed(token);
}

}  // namespace table
