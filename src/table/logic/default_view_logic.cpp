/*
 * Leads the parts that show a running game and handles what they have in common: pausing, the
 * settings, and the ways out. A command mostly comes in through Take, waits in the current
 * scheduler, and reaches the step registered for its type, either here or in a part such as the
 * auction or the tricks. The parts share one RunningGame, and its gameView also decides whether
 * this logic counts as alive. Both ways out, LeaveGame and End, go through EndShow, which stops
 * the schedulers before it destroys the table.
 */
#include "table/logic/default_view_logic.h"

#include "game/app/tram_manager.h"
#include "game/flow/game_actions.h"
#include "meta/screens/settings_popup.h"
#include "table/logic/round_result_intents.h"
#include "ui/popups/are_you_sure_popup.h"

namespace table {

// The base has to be built first, because the member initialisers in the header already read
// game_, elements_ and services_ to make the parts.
DefaultViewLogic::DefaultViewLogic(std::shared_ptr<AnimationManager> animationManager,
                                   const DefaultGameScreenElements& elements, ui::INavigation& navigation,
                                   std::shared_ptr<CardInputHandler> cardInputHandler,
                                   std::shared_ptr<GameScreenIntent> intent)
    : GamePart(std::make_shared<RunningGame>(std::move(animationManager), elements, navigation,
                                             std::move(cardInputHandler), std::move(intent))) {
  // Handlers are added in the constructor's body because the parts they point to exist only after
  // the member initialisers have run.
  dispatcher_.SetHandler(&DefaultViewLogic::Start, this)
      .SetHandler(&DefaultViewLogic::Resume, this)
      .SetHandler(&DefaultViewLogic::StartRound, this)
      .SetHandler(&DefaultViewLogic::ReplayRound, this)
      .SetHandler(&DefaultViewLogic::RoundFinished, this)
      .SetHandler(&Auction::StartAuction, auction_)
      .SetHandler(&Auction::StartBid, auction_)
      .SetHandler(&Auction::Bid, auction_)
      .SetHandler(&Auction::AuctionFinished, auction_)
      .SetHandler(&Tricks::TrickStart, tricks_)
      .SetHandler(&Tricks::PlayStart, tricks_)
      .SetHandler(&Tricks::PlayCard, tricks_)
      .SetHandler(&Tricks::TrickFinished, tricks_)
      .SetHandler(&DefaultViewLogic::GameFinished, this)
      .SetHandler(&Aids::Hint, aids_)
      .SetHandler(&ExperienceView::XpReceived, experience_)
      .SetHandler(&ExperienceView::LeaderboardScoreReceived, experience_)
      .SetHandler(&ExperienceView::XpLevelUp, experience_)
      .SetHandler(&LeaderboardView::LeaderboardFinished, leaderboard_)
      .SetHandler(&Aids::TramUsed, aids_)
      .SetHandler(&Aids::ShowPlayedCards, aids_);
  // Auction::Bid is registered with both dispatchers, so a bid is shown by the same step whichever
  // of them gets it.
  changeHandDispatcher_.SetHandler(&Aids::ChangeHandStart, aids_)
      .SetHandler(&Auction::ChangeHandBidStart, auction_)
      .SetHandler(&Auction::Bid, auction_);
  roundEnd_->gameLeft.SubscribeForever([this] { EmptyTable(); });
  // Both stay off until a game is set up: SetUpLeaderboard brings the trophy back, and in a
  // resumed game SetupButtons brings the aids.
  aids_->DisableButtons();
  leaderboard_->Disable();
}

// ---- The game tells

void DefaultViewLogic::Take(const game::BidCommand& command) {
  // The auction hears of the bid right away, while the step that shows it waits behind the earlier
  // ones.
  auction_->Announce(command);
  Scheduler().Schedule(command);
}

void DefaultViewLogic::Take(const game::ChangeHandCommand& command) {
  // Comes first because Scheduler() looks up the current one at each call, so the command goes to
  // whichever is current after the change.
  schedulers_->ChangeHand();
  Scheduler().Schedule(command);
}

void DefaultViewLogic::Take(const game::GameLeaveCommand& command) {
  // May be null, which is reported as 0 rounds; three results are reported as 3.
  const auto* rounds = command.result.RoundResults();
  experience_->SendProgress(game_->config, Screens::Confirmation, rounds ? std::int32_t(rounds->size()) : 0);
  LeaveGame();
}

void DefaultViewLogic::Handle(const game::ConfigChangeActionResult& result) {
  // Changed in the shared RunningGame, so a part that reads game_->config later gets the new
  // values without being told.
  game_->config = game::GameConfig(result.config);
}

void DefaultViewLogic::Handle(const game::CardSortingChangeResult&) {
  // Between rounds there is no table to sort, and nothing is lost, since DealCards asks for
  // HandSorting() again.
  if (game_->gameView) game_->gameView->RefreshHandSorting(game_->HandSorting(), true);
}

// ---- The screen

void DefaultViewLogic::Update() {
  // Frames may come before SetupState has made the animator.
  if (game_->playersEmojiAnimator) game_->playersEmojiAnimator->Update();
}

void DefaultViewLogic::OnCardPressed() {
  game_->tooltips->HideSpadeCardTooltip();
  game_->tooltips->HideWrongCardTooltip();
}

void DefaultViewLogic::OnClick() {
  leaderboard_->CountTap();
  game_->tooltips->HideNilBrokenTooltip();
  game_->tooltips->HideSandbagPenaltyTooltip();
  aids_->HidePlayedCardsFtueTooltip();
}

void DefaultViewLogic::OnSuspend() {
  aids_->HidePlayedCardsFtueTooltip();
  game_->tooltips->HideManualTooltips();
  // There is no controller before SetupState; a suspend that early still pauses the scheduler.
  if (game_->playerController) game_->playerController->Send<game::PauseGameAction>();
  Scheduler().SetPaused(true);
}

void DefaultViewLogic::OnResume() {
  // Undoes the two pauses of OnSuspend; the tooltips hidden there don't come back.
  if (game_->playerController) game_->playerController->Send<game::UnpauseGameAction>();
  Scheduler().SetPaused(false);
}

// ---- Settings and another game

base::Task<> DefaultViewLogic::ShowSettingsPopup() {
  // Refused between RoundFinished and the next SetUpRound, when the result popups have the screen,
  // and while the settings are already open, so that two quick taps don't stack two popups.
  if (isRoundFinished_ || game_->FindOpen<meta::SettingsPopup>()) co_return;
  const auto popup = game_->navigation.Push<meta::SettingsPopup>({
      .settings = services_.settings,
      .statistics = services_.statistics,
      .newGame = services_.newGame,
      .soundManager = services_.soundManager,
      .save = services_.save,
      .analytics = services_.analytics,
      .gameConfig = std::make_shared<game::Config>(*services_.gameConfig),
      .actionRegistry = services_.actionRegistry,
      .zendeskManager = services_.zendeskManager,
      .isHapticEnabled = services_.hapticManager.Enabled(),
      .isTramSettingEnabled = services_.tramManager.SettingsEnabled(),
      .buildNumber = services_.buildNumber,
  });
  co_await popup->CloseTask();
}

base::Task<bool> DefaultViewLogic::ShowAreYouSureGame() {
  // A finished task with the answer no: whoever passes it to TryStartNewGame starts nothing.
  if (isRoundFinished_) return base::Task<bool>::FromResult(false);
  return game_->navigation.Push<ui::AreYouSurePopupGamePopup>({services_.analytics, Screens::Game})->CloseTask();
}

base::Task<> DefaultViewLogic::TryStartNewGame(base::Task<bool> result) {
  if (co_await result) services_.newGame(Screens::TopGameScreen);
}

// ---- The end

base::Task<> DefaultViewLogic::RoundFinished(game::RoundFinishedCommand command, Token token) {
  isRoundFinished_ = true;
  ForgetTaps();
  return roundEnd_->RoundFinished(std::move(command), std::move(token));
}

// Whoever starts the next game closes this screen, so nothing may follow.
base::Task<> DefaultViewLogic::GameFinished(game::GameFinishedCommand command, Token) {
  LeaveGame();
  co_await roundEnd_->ProcessWinFlow();
  // Asks Kept and not this class's own IsAlive, which looks at gameView, and LeaveGame has already
  // destroyed that.
  if (Kept::IsAlive()) services_.newGame(HasWonGame(command.gameResult) ? Screens::GameEndWin : Screens::GameEndLose);
}

void DefaultViewLogic::LeaveGame() {
  // The show ends before the popups close, because a step that awaits a popup goes on once it
  // closes and looks at its token next.
  EndShow();
  game_->navigation.PopToRoot(false);
  ForgetTaps();
}

void DefaultViewLogic::End() {
  EndShow();
  // The shared game goes after the parts built on it, and this object last.
  for (Kept* part : std::initializer_list<Kept*>{&*aids_, &*face_, &*auction_, &*tricks_, &*leaderboard_, &*roundEnd_,
                                                 &*game_, this})
    part->Destroy();
}

void DefaultViewLogic::EndShow() {
  // Stopped before the animations are killed; otherwise a step waiting for one could go on and
  // start the next.
  schedulers_->Stop();
  game_->animationManager->KillAllAnimations();
  game_->DestroyGameView();
}

// Runs when a round is set up, when it ends and when the game is left. The avatars are opened
// again by TryEnableAvatarsInput after the cards are dealt.
void DefaultViewLogic::ForgetTaps() {
  auction_->ForgetTaps();
  face_->TryDisableAvatarsInput();
}

}  // namespace table
