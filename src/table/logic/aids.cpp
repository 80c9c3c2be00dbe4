// What helps the player: hints, another hand, a look at the cards that are still out, and the end of a round that is
// won.
#include "engine/device/device.h"
#include "game/app/tram_manager.h"
#include "game/flow/game_state.h"
#include "game/rules/core_add_on.h"
#include "meta/i_power_ups.h"
#include "meta/screens/played_cards_popup.h"
#include "table/logic/default_view_logic.h"
#include "table/popups/bidding_popup.h"

namespace table {

using game::Players;

namespace {

bool IsOnline() {
  return base::Context::Current().Get<engine::Device>().Facts().reachability != engine::Reachability::None;
}

// Whether the player has an aid, if need be once an advertisement has earned it.
template <class TAid>
base::Task<bool> Earn(std::shared_ptr<TAid> aid, meta::IRewardedAdItemProvider* provider) {
  if (!aid->ValidateCanUse() && provider) co_await provider->RequestRewardedItem();
  co_return aid->ValidateCanUse();
}

void ShowPrice(ui::AdButton& button, bool isAdEnabled, std::int64_t count, bool instant = false) {
  button.SetAdEnabled(isAdEnabled, instant);
  button.SetCounter(int(count), instant);
}

}  // namespace

// Only while the player may play a card.
void DefaultViewLogic::SetAidsInteractive(bool isInteractive) {
  for (const auto& button : {elements_.trickHintButton, elements_.remainingCardsButton})
    if (button->IsInteractive() != isInteractive) button->SetInteractive(isInteractive);
}

// ---- A hint

void DefaultViewLogic::SetUpTrickHintButton() {
  auto& button = *elements_.trickHintButton;
  button.Object().SetActive(config_.TrickHintEnabled() && AddOn<meta::ITrickHint>());
  if (!button.Object().IsActiveSelf()) return;
  RefreshTrickHintButton();
  button.SetInteractive(false, true);
}

void DefaultViewLogic::RefreshTrickHintButton() {
  const auto hints = AddOn<meta::ITrickHint>();
  ShowPrice(*elements_.trickHintButton, hints->AdEnabled(), hints->ItemsCount());
}

base::Task<> DefaultViewLogic::TryUseTrickHint(Token token) {
  const bool hasHint = co_await Earn(AddOn<meta::ITrickHint>(), intent_->rewardedTrickHintProvider);
  if (token.IsCancelled()) co_return;
  // From now on, or a quick second tap would pay for the same advice again.
  if (hasHint && playerController_->Send<game::TrickHintAction>(game::TrickHintInput{}))
    elements_.trickHintButton->SetInteractive(false);
  RefreshTrickHintButton();
}

base::Task<> DefaultViewLogic::Hint(game::TrickHintCommand command, Token) {
  if (command.hint.seat == Players::SouthSeat) {
    elements_.trickHintButton->SetInteractive(false);
    Detach(gameView_->ShowThisPlayerHint(command.hint.card));
  }
  return base::Task<>::FromResult();
}

// ---- The cards that are still out

void DefaultViewLogic::SetUpPlayedCardsButton() {
  auto& button = *elements_.remainingCardsButton;
  button.Object().SetActive(config_.PlayedCardsPowerupEnabled() && AddOn<meta::IPlayedCards>());
  if (!button.Object().IsActiveSelf()) return;
  RefreshPlayedCardsButton();
  button.SetInteractive(false, true);
}

void DefaultViewLogic::RefreshPlayedCardsButton() {
  const auto playedCards = AddOn<meta::IPlayedCards>();
  ShowPrice(*elements_.remainingCardsButton, playedCards->AdEnabled(), playedCards->ItemsCount(), true);
}

base::Task<> DefaultViewLogic::ExplainPlayedCards() {
  const auto playedCards = AddOn<meta::IPlayedCards>();
  if (!elements_.remainingCardsButton->Object().IsActiveSelf() || !playedCards->ShouldShowFtue()) co_return;
  intent_->analytics.SendScreenShownEvent("Game_Screen", "Played_Cards_FTUE");
  elements_.playedCardsFtueFinger->SetActive(true);
  elements_.playedCardsFtueTooltip->ToggleTooltip(false);
  playedCards->MarkFtueAsShown();
  co_await elements_.playedCardsFtueTooltip->TooltipOpenSequence()->Ended();
  if (Kept::IsAlive()) HidePlayedCardsFtueTooltip();
}

void DefaultViewLogic::HidePlayedCardsFtueTooltip() {
  elements_.playedCardsFtueFinger->SetActive(false);
  elements_.playedCardsFtueTooltip->CloseTooltip();
}

base::Task<> DefaultViewLogic::TryUsePlayedCardsPowerUp(Token token) {
  const auto playedCards = AddOn<meta::IPlayedCards>();
  const auto provider = intent_->rewardedPlayedCardsProvider;
  auto& tooltip = *elements_.playedCardsPowerupTooltip;
  HidePlayedCardsFtueTooltip();
  if (!playedCards->ValidateCanUse()) {
    if (!IsOnline()) co_return tooltip.ShowConnectionLost();
    if (!provider || !provider->HasCachedRewardedVideo()) co_return tooltip.ShowNoAdAvailable();
  }
  const bool canLook = co_await Earn(playedCards, provider);
  if (token.IsCancelled()) co_return;
  if (canLook && playerController_->Send<game::PlayedCardsAction>())
    elements_.remainingCardsButton->SetInteractive(false);
  RefreshPlayedCardsButton();
}

base::Task<> DefaultViewLogic::ShowPlayedCards(game::PlayedCardsCommand command, Token token) {
  tooltips_->HideAutoTooltips();
  elements_.autoCompleteFtueTooltip->CloseTooltip();
  const auto popup = navigation_.Push<meta::PlayedCardsPopup>(
      {command.reaminingCards, *elements_.darkenerController, intent_->analytics});
  // Opening it has put everything back to its place.
  layers_.EnablePlayedCardsGameScreenState(GameView());
  co_await popup->CloseTask();
  if (token.IsCancelled()) co_return;
  layers_.DisablePlayedCardsGameScreenState(GameView());
  elements_.remainingCardsButton->SetInteractive(true);
}

// ---- Another hand

// Only while the player bids, in the place of the hint for cards.
void DefaultViewLogic::SetUpChangeHandButton(bool isActive) {
  auto& button = *elements_.changeHandButton;
  button.Object().SetActive(isActive && CanHaveAnotherHand());
  if (!button.Object().IsActiveSelf()) return;
  elements_.trickHintButton->Object().SetActive(false);
  const auto changeHand = AddOn<meta::IChangeHand>();
  ShowPrice(button, changeHand->AdEnabled(), changeHand->ItemsCount());
  button.SetInteractive(changeHand->Available(), true);
  if (!changeHand->Available()) button.StartRoutine(EnableOnceAvailable(elements_.changeHandButton, changeHand));
}

bool DefaultViewLogic::CanHaveAnotherHand() const {
  const auto changeHand = AddOn<meta::IChangeHand>();
  if (!changeHand || !changeHand->Enabled() || !intent_->settings.ChangeHandPowerUpEnabled() || !IsOnline())
    return false;
  if (rules_->GetAddOn<game::ISpadesCoreAddOn>()->GetCurrentRound()->IsReplay()) return false;
  return changeHand->ValidateCanUse() || intent_->adManager.HasCachedRewardedVideo();
}

// Its deals may still be loading. Hiding the button ends the wait.
base::Routine DefaultViewLogic::EnableOnceAvailable(engine::Ref<ui::AdButton> button,
                                                    std::shared_ptr<meta::IChangeHand> changeHand) {
  co_await base::Routine::Until([changeHand] { return changeHand->Available(); });
  button->SetInteractive(true);
}

base::Task<> DefaultViewLogic::TryUseChangeHandPowerUp(Token token) {
  // A second tap would ask for a second advertisement.
  elements_.changeHandButton->SetInteractive(false);
  const bool canChange = co_await Earn(AddOn<meta::IChangeHand>(), intent_->rewardedChangeHandPowerUpProvider);
  if (token.IsCancelled()) co_return;
  SetUpChangeHandButton(!canChange && FindOpen<BiddingPopup>());
  if (canChange) playerController_->Send<game::ChangeHandAction>(game::ChangeHandInput{});
}

// Whatever the table was showing is over: the player's bid, which waits in its popup. From now on only the new auction
// is shown, until the player bids again. Of an earlier change that isn't shown yet nothing may follow: its cards are
// gone.
void DefaultViewLogic::OnCommand(const game::ChangeHandCommand& command) {
  scheduler_->Stop();
  changeHandScheduler_.Clear();
  scheduler_ = &changeHandScheduler_;
  scheduler_->Run();
  scheduler_->Schedule(command);
}

base::Task<> DefaultViewLogic::ChangeHandStart(game::ChangeHandCommand command, Token token) {
  intent_->soundManager.PlaySoundEffect("power_up");
  for (const auto seat : Players::Seats) {
    co_await seats_.PlayerIcon(seat).HideTargetBidTooltip();
    if (token.IsCancelled()) co_return;
  }
  co_await gameView_->TurnFaceDownThisPlayerCards();
  if (token.IsCancelled()) co_return;
  seats_.ResetElementsInfo();
  seats_.EnableOnlyTargetBids();
  gameView_->ChangeHands(game::HandsOf(*command.round));
  gameView_->RefreshHandSorting(HandSorting(), false);
  gameView_->MoveHandCardsToLayer(Players::SouthSeat, engine::SortingLayer::Overlay);
  co_await gameView_->FlipThisPlayerCards();
}

base::Task<> DefaultViewLogic::ChangeHandBidStart(game::BidStartCommand command, Token token) {
  SetPlayerController(command.controller);
  if (command.controller->Seat() != Players::SouthSeat) return base::Task<>::FromResult();
  seats_.ShowPlayersTurn(true);
  return StartThisPlayerBidFlow(std::move(command), true, std::move(token));
}

// ---- The rest is mine

void DefaultViewLogic::OfferAutocomplete() {
  const bool isFirst = intent_->tramManager && intent_->tramManager->ShouldShowFtue();
  SetAutoCompleteButtonEnabled(true, isFirst);
  if (isFirst) intent_->tramManager->MarkFtueAsShown();
}

// It takes the place of the hint, which nobody needs any more.
void DefaultViewLogic::SetAutoCompleteButtonEnabled(bool isEnabled, bool ftue) {
  auto& button = *elements_.autoCompleteButton;
  const bool wasShown = button.Object().IsActiveSelf();
  button.Object().SetActive(isEnabled);
  if (isEnabled) elements_.trickHintButton->Object().SetActive(false);
  if (ftue) {
    intent_->analytics.SendScreenShownEvent("Game_Screen", "autocomplete_FTUE");
    button.SetInteractiveTutorial();
    elements_.autoCompleteFtueTooltip->ToggleTooltip(false);
  } else {
    button.SetInteractive(isEnabled, true);
  }
  if (!wasShown || isEnabled) return;
  SetUpTrickHintButton();
  elements_.autoCompleteFtueTooltip->CloseTooltip();
  intent_->analytics.SendVelmorScreenInteractionEvent("discard_autocomplete", "Game_Screen");
}

void DefaultViewLogic::ActivateAutocomplete() { playerController_->Send<game::TramAction>(game::TramInput{}); }

base::Task<> DefaultViewLogic::TramUsed(game::TramCommand, Token token) {
  elements_.autoCompleteFtueTooltip->CloseTooltip();
  elements_.autoCompleteButton->Object().SetActive(false);
  intent_->hapticManager.Trigger("autocomplete_animation_shown");
  const ui::InputLock lock(navigation_, "autocomplete");
  co_await gameView_->TramUsed(token);
}

}  // namespace table
