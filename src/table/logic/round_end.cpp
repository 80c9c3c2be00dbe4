/*
 * Leads from the last trick to the next step of the game. RoundFinished updates the seats, then
 * either shows the round's results and asks for a new round or a replay, or hands over to
 * LastRoundFinished when there is a winner. That one shows the game's result and tells through
 * gameLeft that the player goes on; ProcessWinFlow then shows what was earned. The darkener is
 * shared by these flows, so each has to leave it as the next expects. After a wait the token is
 * checked before the table is touched again.
 */
#include "table/logic/round_end.h"

#include "base/waits.h"
#include "game/flow/game_actions.h"
#include "meta/screens/rate_us_flow.h"
#include "table/logic/round_result_intents.h"
#include "table/popups/game_result_popup.h"
#include "table/popups/round_complete_popup.h"
#include "table/popups/round_result_popup.h"

namespace table {

// ---- A round

base::Task<> RoundEnd::RoundFinished(game::RoundFinishedCommand command, Token token) {
  seats_.ShowPlayersTurn(false);
  game_->tooltips->HideManualTooltips();
  seats_.ShowTricks(command.result);  // the last ones may have been taken at once
  for (const auto& team : command.scoreResult.teamScoreResults)
    seats_.TeamBid(team.Team()).SetBidScore(team.BidScore());
  if (const auto* totals = command.gameResult.TotalScoreResults()) seats_.UpdateTeamsScore(*totals);
  // The seats already show the final scores here. The rest of this method is for games that go on.
  if (command.gameResult.HasWinner()) co_return co_await LastRoundFinished(command.gameResult, token);

  experience_->SendProgress(game_->config, Screens::RoundEnd, std::int32_t(command.gameResult.RoundResults()->size()));
  game_->DestroyGameView();
  // The same source goes to RoundCompletePopup and into the intent of the results, so cancelling
  // it counts for both.
  const base::CancellationSource skipping;
  const auto intent = CreateRoundResultIntent(command.gameResult, command.result, command.scoreResult, false, skipping);
  // The table stays dark from here to the results, or it would blink between the popups.
  elements_.darkenerController->ShowDarkener();
  co_await game_->navigation.Push<RoundCompletePopup>({skipping})->CloseTask();
  if (token.IsCancelled()) co_return;
  game_->tooltips->HideAutoTooltips();  // the results say what the last trick has cost
  co_await services_.adManager.ShowInterstitial("game_end").task;
  if (token.IsCancelled()) co_return;
  // Kept because CloseResult is read after the popup has closed.
  const auto popup = game_->navigation.Push<RoundResultPopup>(intent).Keep();
  elements_.darkenerController->HideDarkener();
  seats_.DisableBidElements();  // the results tell it all; after them it would vanish before the eyes
  co_await popup->CloseTask();
  if (token.IsCancelled()) co_return;
  auto& player = *game_->playerController;
  const bool wantsReplay = popup->CloseResult() == RoundResultPopup::Result::ReplayRound;
  wantsReplay ? player.Send<game::ReplayRoundAction>() : player.Send<game::NewRoundAction>();
}

RoundResultPopupIntent RoundEnd::CreateRoundResultIntent(const game::GameResult& gameResult,
                                                         const game::RoundResult& round,
                                                         const game::RoundScoreResult& scores, bool gameEnded,
                                                         base::CancellationSource tokenSource) const {
  auto intent =
      MakeRoundResultIntent(gameResult, round, scores, gameEnded, game_->config, services_, std::move(tokenSource));
  // MakeRoundResultIntent doesn't know the running game, so the add-on is put in here. It stays
  // unset if replays are off, and is null if the rules have none.
  if (game_->config.ReplayRoundEnabled()) intent.replayRoundAddOn = game_->AddOn<meta::IReplayRound>();
  return intent;
}

// ---- The game

base::Task<> RoundEnd::LastRoundFinished(game::GameResult gameResult, Token token) {
  const base::CancellationSource skipping;
  // The last entries belong to the round just played, so both lists must hold at least one. With
  // gameEnded true the intent tells who won the game, not who won the round.
  const auto intent = CreateRoundResultIntent(gameResult, gameResult.RoundResults()->back(),
                                              gameResult.RoundScoreResults()->back(), true, skipping);
  // Done before the first wait, so a flow cancelled during the popups has still counted the game
  // and sent its event.
  experience_->ProcessLeaderboardsOnGameFinish(game_->config, gameResult, schedulers_->Earned());
  services_.analytics.SendGameEndAnimationEvent();
  elements_.darkenerController->ShowDarkener();  // until the next game, or this round once more
  co_await game_->navigation.Push<RoundCompletePopup>({skipping})->CloseTask();
  if (token.IsCancelled()) co_return;
  game_->tooltips->HideAutoTooltips();
  // Nobody is asked for a rating right after an advertisement.
  if (!services_.rateUsFlowController.WillShowRateUs()) co_await services_.adManager.ShowInterstitial("game_end").task;
  if (token.IsCancelled()) co_return;
  services_.bannerOffset->RemovePadding();
  const auto popup = game_->navigation.Push<GameResultPopup>(intent).Keep();
  // Waits for the beginning of the closing, not its end. The bid elements go and gameLeft is
  // raised while the popup still covers the table; the action is sent only after it has closed.
  // The popup may also vanish without closing, which would otherwise leave this waiting.
  co_await base::WaitUntil([popup] { return popup->IsClosing() || !popup->IsAlive(); });
  if (token.IsCancelled()) co_return;
  seats_.DisableBidElements();  // as after each round
  const bool wantsReplay = popup->CloseResult() == GameResultPopup::Result::ReplayRound;
  // A replay stays in the same game, so nobody is told that it was left.
  if (!wantsReplay) gameLeft();
  co_await popup->CloseTask();
  if (token.IsCancelled()) co_return;
  auto& player = *game_->playerController;
  wantsReplay ? player.Send<game::ReplayRoundAction>() : player.Send<game::FinishAction>();
}

base::Task<> RoundEnd::ProcessWinFlow() {
  const auto darkener = elements_.darkenerController;
  if (schedulers_->Earned().IsEmpty()) {
    darkener->HideDarkener();  // nobody waits for the light: the dark table fades into the next game
    co_return;
  }
  const auto shown = schedulers_->ShowAfterGame();
  // The table is fully dark before this goes on to wait for the end of what was earned.
  co_await darkener->ShowDarkener()->Ended();
  co_await shown;
  // There is no token here. The darkener goes with the screen, and an empty reference ends the
  // flow.
  if (!darkener) co_return;
  darkener->RemoveAllDarkenerButtonListeners();
  const auto hidden = darkener->HideDarkener()->Ended();
  auto& rating = services_.rateUsFlowController;
  // The same question decided about the advertisement in LastRoundFinished. Without a rating the
  // flow lasts until the table is light; with one, the popups don't wait for that.
  if (!rating.WillShowRateUs()) co_return co_await hidden;
  co_await meta::RateUsFlowExt::ShowPopupsFlow(rating, game_->navigation, services_.zendeskManager,
                                               services_.analytics);
}

}  // namespace table
