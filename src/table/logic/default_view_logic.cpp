#include "table/logic/default_view_logic.h"

#include "engine/engine.h"
#include "game/app/tram_manager.h"
#include "game/flow/game_actions.h"
#include "meta/screens/settings_popup.h"
#include "table/popups/bidding_popup.h"
#include "ui/popups/are_you_sure_popup.h"

namespace table {

DefaultViewLogic::DefaultViewLogic(std::shared_ptr<AnimationManager> animationManager,
                                   const DefaultGameScreenElements& elements, ui::INavigation& navigation,
                                   std::shared_ptr<CardInputHandler> cardInputHandler,
                                   std::shared_ptr<GameScreenIntent> intent)
    : elements_(elements),
      animationManager_(std::move(animationManager)),
      navigation_(navigation),
      cardInputHandler_(std::move(cardInputHandler)),
      intent_(std::move(intent)),
      tooltips_(
          std::make_shared<TableTooltips>(elements_, seats_, animationManager_, cardInputHandler_, intent_->analytics)),
      experience_(std::make_shared<ExperienceView>(
          elements_.experience, ExperienceServices{navigation_, intent_->soundManager, intent_->hapticManager,
                                                   intent_->analytics, *intent_->leaderboards})) {
  Show(&DefaultViewLogic::Start);
  Show(&DefaultViewLogic::Resume);
  Show(&DefaultViewLogic::StartRound);
  Show(&DefaultViewLogic::ReplayRound);
  Show(&DefaultViewLogic::RoundFinished);
  Show(&DefaultViewLogic::StartAuction);
  Show(&DefaultViewLogic::StartBid);
  Show(&DefaultViewLogic::Bid);
  Show(&DefaultViewLogic::AuctionFinished);
  Show(&DefaultViewLogic::TrickStart);
  Show(&DefaultViewLogic::PlayStart);
  Show(&DefaultViewLogic::PlayCard);
  Show(&DefaultViewLogic::TrickFinished);
  Show(&DefaultViewLogic::GameFinished);
  Show(&DefaultViewLogic::Hint);
  Show(&DefaultViewLogic::TramUsed);
  dispatcher_.SetHandler<game::XpReceivedCommand>(std::bind_front(&ExperienceView::XpReceived, experience_));
  dispatcher_.SetHandler<game::XpLevelUpCommand>(std::bind_front(&ExperienceView::XpLevelUp, experience_));
  Show(&DefaultViewLogic::ShowPlayedCards);
  Show(&DefaultViewLogic::ChangeHandStart, changeHandDispatcher_);
  Show(&DefaultViewLogic::ChangeHandBidStart, changeHandDispatcher_);
  Show(&DefaultViewLogic::Bid, changeHandDispatcher_);
  mainScheduler_.Run();
  DisableButtons();
}

template <class TCommand>
void DefaultViewLogic::Show(base::Task<> (DefaultViewLogic::*handler)(TCommand, Token), table::Dispatcher& dispatcher) {
  dispatcher.SetHandler<TCommand>(std::bind_front(handler, this));
}

void DefaultViewLogic::SetPlayerController(std::shared_ptr<game::PlayerController> controller) {
  playerController_ = std::move(controller);
  if (gameView_) gameView_->SetPlayerController(playerController_);
}

void DefaultViewLogic::Handle(const game::CardSortingChangeResult&) {
  if (gameView_) gameView_->RefreshHandSorting(HandSorting(), true);
}

// ---- Leaving

void DefaultViewLogic::OnCommand(const game::GameLeaveCommand& command) {
  const auto* rounds = command.result.RoundResults();
  experience_->SendProgress(config_, "Confirmation_popup", rounds ? std::int32_t(rounds->size()) : 0);
  LeaveGame();
}

void DefaultViewLogic::LeaveGame() {
  EndShow();
  navigation_.PopToRoot(false);
  ForgetTaps();
}

void DefaultViewLogic::End() {
  EndShow();
  Destroy();
}

void DefaultViewLogic::EndShow() {
  scheduler_->Clear();
  scheduler_->Stop();
  animationManager_->KillAllAnimations();
  DestroyGameView();
}

void DefaultViewLogic::DestroyGameView() {
  if (auto* view = std::exchange(gameView_, nullptr).Get()) view->Object().Destroy();
}

void DefaultViewLogic::ForgetTaps() {
  nilTaps_ = {};
  avatarTap_ = {};
}

// ---- The screen

void DefaultViewLogic::Update() {
  if (playersEmojiAnimator_) playersEmojiAnimator_->Update();
}

void DefaultViewLogic::OnCardPressed() {
  tooltips_->HideSpadeCardTooltip();
  tooltips_->HideWrongCardTooltip();
}

void DefaultViewLogic::OnClick() {
  tooltips_->HideNilBrokenTooltip();
  tooltips_->HideSandbagPenaltyTooltip();
  HidePlayedCardsFtueTooltip();
}

void DefaultViewLogic::OnSuspend() {
  layers_.OnSuspend(GameView());
  experience_->CloseTooltip();
  HidePlayedCardsFtueTooltip();
  tooltips_->HideManualTooltips();
  if (playerController_) playerController_->Send<game::PauseGameAction>();
  scheduler_->SetPaused(true);
}

void DefaultViewLogic::OnResume() {
  layers_.ReturnPreviousOverrides(GameView());
  if (playerController_) playerController_->Send<game::UnpauseGameAction>();
  scheduler_->SetPaused(false);
}

// ---- Settings and another game

base::Task<> DefaultViewLogic::ShowSettingsPopup() {
  if (isRoundFinished_ || FindOpen<meta::SettingsPopup>()) co_return;
  const auto& services = *intent_;
  co_await CoverTable(navigation_
                          .Push<meta::SettingsPopup>({
                              .settings = services.settings,
                              .statistics = *services.statistics,
                              .newGame = services.newGame,
                              .soundManager = services.soundManager,
                              .save = services.save,
                              .analytics = services.analytics,
                              .gameConfig = std::make_shared<game::Config>(*services.gameConfig),
                              .actionRegistry = services.actionRegistry,
                              .zendeskManager = services.zendeskManager,
                              .isHapticEnabled = services.hapticManager.Enabled(),
                              .isTramSettingEnabled = services.tramManager && services.tramManager->SettingsEnabled(),
                              .buildNumber = services.buildNumber,
                          })
                          ->CloseTask());
}

base::Task<bool> DefaultViewLogic::ShowAreYouSureGame() {
  if (isRoundFinished_) return base::Task<bool>::FromResult(false);
  return CoverTable(navigation_.Push<ui::AreYouSurePopupGamePopup>({intent_->analytics, "Game_Screen"})->CloseTask());
}

// Also what another popup has lifted.
base::Task<bool> DefaultViewLogic::CoverTable(base::Task<bool> popup) {
  layers_.Lower(GameView());
  const bool result = co_await popup;
  if (Kept::IsAlive()) layers_.ReturnPreviousOverrides(GameView());
  co_return result;
}

base::Task<> DefaultViewLogic::TryStartNewGame(base::Task<bool> result) {
  if (co_await result) intent_->newGame("top_game_screen");
}

// ---- The player's face

void DefaultViewLogic::TryEnableAvatarsInput() {
  if (!config_.AvatarsEnabled()) return;
  const auto& button = seats_.PlayerIcon(game::Players::SouthSeat).avatarsButton;
  avatarTap_ = button->clicked.Subscribe([this] { Detach(ShowAvatarSelectionPopup()); });
}

// Once for each player: their face can be changed.
base::Task<> DefaultViewLogic::ShowAvatarsFtueFlow() {
  const auto hint = elements_.avatarsOnboardingAnimation->ShowTooltipAnimation();
  TryEnableAvatarsInput();
  intent_->analytics.SendScreenShownEvent("Game_Screen", "Avatar_Customisation_FTUE");
  co_await hint->WaitForCompletion();
  if (avatarSelectionPopup_) co_await avatarSelectionPopup_->CloseTask();
  TryDisableAvatarsInput();
}

base::Task<> DefaultViewLogic::ShowAvatarSelectionPopup() {
  tooltips_->HideAutoTooltips();
  tooltips_->HideManualTooltips();
  if (avatarSelectionPopup_ || FindOpen<BiddingPopup>()) co_return;
  intent_->hapticManager.Trigger("screen_button_click");
  avatarSelectionPopup_ = navigation_.Push<meta::AvatarSelectionPopup>(
      {intent_->avatarsCustomisationManager, &seats_.PlayerIcon(game::Players::SouthSeat), &intent_->analytics});
  elements_.avatarsOnboardingAnimation->KillAnimationIfPlaying();
  co_await CoverTable(avatarSelectionPopup_->CloseTask());
  avatarSelectionPopup_ = nullptr;
}

}  // namespace table
