#include "table/logic/onboarding_view_logic.h"

#include "base/waits.h"
#include "game/flow/game_actions.h"
#include "meta/screens/welcome_popup.h"
#include "ui/popups/onboarding_complete_popup.h"
#include "ui/widgets/labels.h"

namespace table {

using game::Players;

OnboardingViewLogic::OnboardingViewLogic(const OnboardingGameScreenElements& elements,
                                         std::shared_ptr<DefaultViewLogic> defaultLogic)
    : elements_(elements), default_(std::move(defaultLogic)) {
  Show(&OnboardingViewLogic::StartOnboarding);
  Show(&OnboardingViewLogic::Start);
  Show(&OnboardingViewLogic::Resume);
  Show(&OnboardingViewLogic::StartRound);
  Show(&OnboardingViewLogic::StartPlay);
  Show(&OnboardingViewLogic::PlayCard);
  Show(&OnboardingViewLogic::TrickFinished);
  Show(&OnboardingViewLogic::GameFinished);
  elements_.skip->Object().SetActive(false);
  SetLesson("");
  // Why a card can't be played is told in the same place.
  refusal_ = default_->elements_.followSuitTooltip->onShow.Subscribe([this] { HideOpenedTooltip(); });
}

// In place of the normal step.
template <class TCommand>
void OnboardingViewLogic::Show(base::Task<> (OnboardingViewLogic::*handler)(TCommand, Token)) {
  default_->Dispatcher().SetHandler<TCommand>(std::bind_front(handler, this));
}

// ---- The start

base::Task<> OnboardingViewLogic::StartOnboarding(game::StartOnboardingCommand command, Token token) {
  default_->Seats().SetActivePlayerIcons(false);
  DisableBidAndScoreElements();
  default_->DisableButtons();
  elements_.skip->Object().SetActive(false);
  const auto& services = *default_->intent_;
  const bool wantsLesson =
      co_await default_->navigation_
          .Push<meta::WelcomeToVelmorPopup>({services.save, services.analytics, *services.sessionLengthProvider})
          ->CloseTask();
  if (token.IsCancelled()) co_return;
  if (wantsLesson)
    command.playerController->Send<game::OnboardingPlayerChoiceAction>();
  else
    services.newGame("skip_tutorial_on_popup");
}

base::Task<> OnboardingViewLogic::Start(game::StartGameCommand command, Token) {
  default_->config_ = command.config;
  default_->rules_ = command.rules;
  default_->viewRegistry_ = command.viewRegistry;
  default_->SetupState();
  return default_->PlayStartGameAnimation();
}

base::Task<> OnboardingViewLogic::Resume(game::ResumeGameCommand command, Token token) {
  DisableBidAndScoreElements();
  // Nobody bids here. For the table that is an auction that is over.
  for (const auto seat : Players::Seats) command.auction.emplace(seat, game::Bid(1));
  co_await default_->Resume(std::move(command), token);
  if (token.IsCancelled()) co_return;
  DisableBidAndScoreElements();
  BeginLesson();
}

base::Task<> OnboardingViewLogic::StartRound(game::StartRoundCommand command, Token token) {
  co_await default_->StartRound(std::move(command), token);
  if (!token.IsCancelled()) BeginLesson();
}

void OnboardingViewLogic::BeginLesson() {
  default_->GameView()->SetDefaultTooltipsEnabled(false);
  elements_.skip->Object().SetActive(true);
  SetupButtons();
}

void OnboardingViewLogic::SetupButtons() {
  default_->DisableButtons();
  auto& settings = *default_->elements_.settingsButton;
  settings.Object().SetActive(true);
  settings.SetInteractive(true, true);
}

void OnboardingViewLogic::DisableBidAndScoreElements() {
  for (const auto& element : elements_.scoreElements) element->SetActive(false);
  default_->Seats().DisableBidElements();
}

// ---- Two tricks

// The first lesson is to follow suit: only one card can.
base::Task<> OnboardingViewLogic::StartPlay(game::PlayStartCommand command, Token token) {
  default_->SetPlayerController(command.controller);
  if (command.controller->Seat() != Players::SouthSeat) co_return;
  default_->Seats().ShowPlayersTurn(true);
  auto& table = *default_->GameView();
  const auto king = game::Card::KingOfDiamonds();
  if (std::ranges::find(command.availableCards, king) == command.availableCards.end()) {
    table.SetDefaultTooltipsEnabled(true);
    SetLesson("tutorial.second_trick");
    Detach(HelpToChoose(command.availableCards.back(), 4));
    co_return co_await default_->UnlockPlayerCardMove(command.availableCards);
  }
  SetLesson("tutorial.first_trick");
  co_await table.UnlockPlayerCardMove({king});
  if (token.IsCancelled()) co_return;
  ShowTooltip(elements_.followSuit);
  Detach(HelpToChoose(king, 1));
  default_->GameView()->SetDefaultTooltipsEnabled(true);
}

base::Task<> OnboardingViewLogic::PlayCard(game::PlayCommand command, Token token) {
  const bool spadesBroken = command.spadesBroken;
  thinking_.Cancel();
  HideOpenedTooltip();
  co_await default_->PlayCard(std::move(command), token);
  if (token.IsCancelled()) co_return;
  if (!spadesBroken) co_return;
  SetLesson("table.spades_broken");
  co_await ShowTooltipWithTapToClose(elements_.spades, token);
}

base::Task<> OnboardingViewLogic::TrickFinished(game::TrickFinishCommand command, Token token) {
  co_await default_->LetTrickBeSeen();
  if (!token.IsCancelled()) co_await default_->GameView()->TakeWonCards(command.winnerPlay, false);
}

// ---- The end

// Whoever starts the next game closes this screen, so nothing may follow.
base::Task<> OnboardingViewLogic::GameFinished(game::GameFinishedCommand command, Token token) {
  elements_.skip->Object().SetActive(false);
  SetLesson("");
  const auto popup = default_->navigation_.Push<ui::OnboardingCompletePopup>();
  const auto closed = popup->CloseTask();
  // Once the table is dark. What the popup leaves behind is empty, as the next game begins.
  co_await base::Delay(popup->appearDuration);
  if (token.IsCancelled()) co_return;
  default_->DestroyGameView();
  default_->Seats().SetActivePlayerIcons(false);
  co_await closed;
  if (token.IsCancelled()) co_return;
  default_->LeaveGame();
  default_->intent_->newGame(HasWonGame(command.gameResult) ? "Game_end_win" : "Game_end_lose");
}

// ---- What is told

void OnboardingViewLogic::SetLesson(const std::string& term) { ui::SetLabel(*elements_.lesson, term); }

base::Task<> OnboardingViewLogic::HelpToChoose(game::Card card, double patience) {
  const auto thinking = (thinking_ = {}).Token();
  co_await base::Delay(patience, thinking);
  if (!thinking.IsCancelled() && default_->IsAlive()) co_await default_->GameView()->ShowThisPlayerHint(card);
}

void OnboardingViewLogic::ShowTooltip(engine::Ref<ui::Tooltip> tooltip) {
  HideOpenedTooltip();
  currentOpenedTooltip_ = std::move(tooltip);
  Detach(default_->Tooltips().ShowTooltip(*currentOpenedTooltip_));
}

void OnboardingViewLogic::HideOpenedTooltip() {
  if (auto* tooltip = std::exchange(currentOpenedTooltip_, nullptr).Get())
    Detach(default_->Tooltips().HideTooltip(*tooltip));
}

base::Task<> OnboardingViewLogic::ShowTooltipWithTapToClose(engine::Ref<ui::Tooltip> tooltip, Token token) {
  return default_->Tooltips().ShowTooltipWithTapToClose(std::move(tooltip), std::move(token), 0);
}

}  // namespace table
