// The end of a round and of the game.
#include "game/flow/game_actions.h"
#include "meta/screens/rate_us_flow.h"
#include "table/logic/default_view_logic.h"
#include "table/popups/game_result_popup.h"
#include "table/popups/round_complete_popup.h"
#include "table/popups/round_result_popup.h"

namespace table {

// Waits for the task inside the ad manager's answer. The game may be left during that time, so
// callers check their token before they go on.
base::Task<> DefaultViewLogic::ShowInterstitial(std::string placement) {
  co_await intent_->adManager.ShowInterstitial(placement).task;
}

// ---- A round

base::Task<> DefaultViewLogic::RoundFinished(game::RoundFinishedCommand command, Token token) {
  // Input is closed and the table brought to its final numbers before the first popup covers it.
  isRoundFinished_ = true;
  seats_.ShowPlayersTurn(false);
  ForgetTaps();
  tooltips_->HideManualTooltips();
  seats_.ShowTricks(command.result);  // the last ones may have been taken at once
  for (const auto& team : command.scoreResult.teamScoreResults)
    seats_.TeamBid(team.Team()).SetBidScore(team.BidScore());
  // Without totals the scores on the table stay as they are.
  if (const auto* totals = command.gameResult.TotalScoreResults()) seats_.UpdateTeamsScore(*totals);
  // With a winner the other ending takes over and nothing below runs, so no "Round_end" progress
  // is sent for the last round.
  if (command.gameResult.HasWinner()) co_return co_await LastRoundFinished(command.gameResult, token);

  experience_->SendProgress(config_, "Round_end", std::int32_t(command.gameResult.RoundResults()->size()));
  // From here until SetUpRound builds the next table there is no gameView.
  DestroyGameView();
  // Given to the first popup and, inside the intent, to the second. It is separate from token,
  // which belongs to this step.
  const base::CancellationSource skipping;
  const auto intent = CreateRoundResultIntent(command.gameResult, command.result, command.scoreResult, false, skipping);
  // The table stays dark from here to the results, or it would blink between the popups.
  elements_.darkenerController->ShowDarkener();
  // Each popup stays as long as the player likes and the game may be left meanwhile, hence a look
  // at the token after each wait.
  co_await navigation_.Push<RoundCompletePopup>({skipping})->CloseTask();
  if (token.IsCancelled()) co_return;
  co_await ShowInterstitial("game_end");
  if (token.IsCancelled()) co_return;
  // Keep holds on to the popup, because its CloseResult is read after it has closed.
  const auto popup = navigation_.Push<RoundResultPopup>(intent).Keep();
  elements_.darkenerController->HideDarkener();
  co_await popup->CloseTask();
  if (token.IsCancelled()) co_return;
  // The step only sends the choice. The table is built again when StartRound or ReplayRound runs
  // for its command.
  switch (popup->CloseResult()) {
    case RoundResultPopup::Result::NewRound:
      playerController_->Send<game::NewRoundAction>();
      break;
    case RoundResultPopup::Result::ReplayRound:
      playerController_->Send<game::ReplayRoundAction>();
      break;
  }
}

// Used by both endings: gameEnded is false after an ordinary round and true after the last one.
RoundResultPopupIntent DefaultViewLogic::CreateRoundResultIntent(const game::GameResult& gameResult,
                                                                 const game::RoundResult& round,
                                                                 const game::RoundScoreResult& scores, bool gameEnded,
                                                                 base::CancellationSource tokenSource) const {
  auto intent = MakeRoundResultIntent(gameResult, round, scores, gameEnded, config_, *intent_, std::move(tokenSource));
  if (config_.ReplayRoundEnabled()) intent.replayRoundAddOn = AddOn<meta::IReplayRound>();
  return intent;
}

// ---- The game

base::Task<> DefaultViewLogic::LastRoundFinished(game::GameResult gameResult, Token token) {
  const base::CancellationSource skipping;
  // The round just played is the last entry of both lists: after five rounds back() gives the
  // fifth.
  const auto intent = CreateRoundResultIntent(gameResult, gameResult.RoundResults()->back(),
                                              gameResult.RoundScoreResults()->back(), true, skipping);
  // Gets afterGameQueue_ now, but what is queued there is shown later by ProcessWinFlow, once the
  // game has finished.
  experience_->ProcessLeaderboardsOnGameFinish(config_, intent.roundNumber, HasWonGame(gameResult), afterGameQueue_);
  intent_->analytics.SendGameEndAnimationEvent();
  elements_.darkenerController->ShowDarkener();  // until the next game, or this round once more
  co_await navigation_.Push<RoundCompletePopup>({skipping})->CloseTask();
  if (token.IsCancelled()) co_return;
  // Nobody is asked for a rating right after an advertisement.
  const auto* rating = intent_->rateUsFlowController;
  // Without a rating controller, or with no rating due, the advertisement is shown here. Otherwise
  // it is skipped, as ProcessWinFlow may ask for the rating at its end.
  if (!rating || !rating->WillShowRateUs()) co_await ShowInterstitial("game_end");
  if (token.IsCancelled()) co_return;
  if (intent_->bannerOffset) intent_->bannerOffset->RemovePadding();
  const auto popup = navigation_.Push<GameResultPopup>(intent).Keep();
  co_await popup->CloseTask();
  if (token.IsCancelled()) co_return;
  // NewGame only finishes this game. The next one is started by GameFinished, after the win flow.
  switch (popup->CloseResult()) {
    case GameResultPopup::Result::NewGame:
      playerController_->Send<game::FinishAction>();
      break;
    case GameResultPopup::Result::ReplayRound:
      playerController_->Send<game::ReplayRoundAction>();
      break;
  }
}

// Whoever starts the next game closes this screen, so nothing may follow.
base::Task<> DefaultViewLogic::GameFinished(game::GameFinishedCommand command, Token) {
  // This stops the schedulers, perhaps the one running this very step, so the check after the win
  // flow asks whether the object is still kept and not for the token.
  LeaveGame();
  co_await ProcessWinFlow();
  if (Kept::IsAlive()) intent_->newGame(HasWonGame(command.gameResult) ? "Game_end_win" : "Game_end_lose");
}

// What the player has earned, one after the other over the darkened table. Who has won often is then asked for a
// rating.
base::Task<> DefaultViewLogic::ProcessWinFlow() {
  // With nothing earned there is no darkening and no question about a rating, and GameFinished
  // goes straight on.
  if (afterGameQueue_.IsEmpty()) co_return;
  // The queue is filled before Run, so the scheduler has its work when it starts. Whatever is
  // scheduled through scheduler_ from now on joins it.
  afterGameQueue_.ScheduleAll(afterGameScheduler_);
  scheduler_ = &afterGameScheduler_;
  scheduler_->Run(true);
  // A copy of the reference, so that it can be tested after the waits, when the screen may be
  // gone.
  const auto darkener = elements_.darkenerController;
  co_await darkener->ShowDarkener()->Ended();
  co_await afterGameScheduler_.AsyncWaitCompletion();
  if (!darkener) co_return;
  darkener->RemoveAllDarkenerButtonListeners();
  // Hiding starts here but is awaited only if no rating is due; otherwise the rating popups open
  // without waiting for it.
  const auto hidden = darkener->HideDarkener()->Ended();
  auto* rating = intent_->rateUsFlowController;
  if (!rating || !rating->WillShowRateUs()) co_return co_await hidden;
  co_await meta::RateUsFlowExt::ShowPopupsFlow(*rating, navigation_, intent_->zendeskManager, intent_->analytics);
}

}  // namespace table
