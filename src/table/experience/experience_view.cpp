/*
 * Shows the player's level while a game runs and plays what the game was worth once it is over.
 * ProcessLeaderboardsOnGameFinish only counts the game and fills the queue; the panels and popups
 * belong to the tasks below it, each of which takes one command. The tasks look at their
 * cancellation token after a wait and leave the elements alone once it is cancelled.
 */
#include "table/experience/experience_view.h"

#include "analytics/i_event_names.h"
#include "base/waits.h"
#include "meta/experience/level_up_popup.h"

namespace table {

namespace Screens = analytics::VelmorScreenNames;

namespace {

// The popup is taken by value, so the coroutine holds its own reference while it waits and doesn't
// depend on the caller's temporary.
base::Task<> WaitForEnd(engine::Ref<meta::LevelUpPopup> popup) { co_await popup->CloseTask(); }

}  // namespace

void ExperienceView::Setup(const game::GameConfig& config, const meta::IGameExperience* experience) {
  // Both conditions are needed: the switch may be on while there is no experience to read, and the
  // pointer is used further down without another check.
  const bool isOn = config.XpEnabled() && experience;
  elements_.topBarXpContainer->SetActive(isOn);
  if (!isOn) return;
  const auto state = experience->StateAtGameStart();
  auto& button = *elements_.xpButtonController;
  button.Init(services_.analytics);
  button.SetLevel(state.level);
  button.SetProgress(state.currentLevelXp, state.totalXpToNextLevel);
}

void ExperienceView::SendProgress(const game::GameConfig& config, std::string screenName, std::int32_t round) {
  if (config.XpEnabled() && services_.leaderboards.HasActiveLeaderboard())
    services_.leaderboards.SendProgressEvent(0, std::move(screenName), round, false);
}

void ExperienceView::ProcessLeaderboardsOnGameFinish(const game::GameConfig& config, const game::GameResult& result,
                                                     AfterGameQueue& queue) {
  auto& leaderboards = services_.leaderboards;
  if (!config.XpEnabled() || !leaderboards.HasActiveLeaderboard()) return;
  const bool hasWon = result.Winner() == game::Players::ThisTeam;
  // A game that brings no change puts no score in the queue, yet the checks below still run.
  if (const auto change = leaderboards.CountGame(result, config))
    queue.Add(leaderboards::LeaderboardScoreReceivedCommand{*change});
  // Only a game that wasn't won is reported here, with the number of rounds played as its round.
  if (!hasWon)
    leaderboards.SendProgressEvent(0, Screens::GameEndLose, std::int32_t(result.RoundResults()->size()), true);
  // Asked after CountGame, so that the state is the one with this game counted. The score and the
  // end may both be queued; the queue puts the end last.
  if (leaderboards.State() == leaderboards::ILeaderboards::State::Finished)
    queue.Add(leaderboards::LeaderboardFinishedCommand{hasWon});
}

base::Task<> ExperienceView::XpReceived(game::XpReceivedCommand command, base::CancellationToken token) {
  const auto animator = elements_.xpCollectionAnimator;
  bool isShown = false;
  const auto showProgress = [&isShown, change = command.change, button = elements_.xpButtonController] {
    // Two callers race for this, the arriving particles and the line after the animation. The
    // first one moves the bar, later ones find the flag set and return.
    if (std::exchange(isShown, true)) return;
    button->SetProgressAnimated(button->Progress(), change.LevelNormalizedProgress(), change.previousLevel,
                                change.level);
  };
  // The subscription must not outlive isShown, which its handler reaches by reference; both live
  // in this coroutine, and the flag is declared first.
  const auto arrival = animator->ParticlesReachedTarget.Subscribe([showProgress, &haptics = services_.hapticManager] {
    showProgress();
    haptics.Trigger("xp_collection_animation");
  });
  animator->Object().SetActive(true);
  co_await animator->PlayXpCollectAnimation("+" + std::to_string(command.change.earnedXp) + " XP");
  if (token.IsCancelled()) co_return;
  showProgress();  // the player may have skipped what was on its way
  co_await animator->SkipAnimationTask();
  if (!token.IsCancelled()) animator->Object().SetActive(false);
}

// The ranking stands as it was before the game until its panel is there.
base::Task<> ExperienceView::LeaderboardScoreReceived(leaderboards::LeaderboardScoreReceivedCommand command,
                                                      base::CancellationToken token) {
  constexpr double pause = 0.5;
  // A reference into the command is fine across the waits, because the coroutine has the command
  // by value.
  const auto& change = command.change;
  const auto panel = elements_.leaderboardWidget;
  auto& analytics = services_.analytics;
  panel->Object().SetActive(true);
  panel->timeLeft->Init(services_.leaderboards);
  analytics.SendLeaderboardsWidgetShownEvent(Screens::LeaderboardWidget, "event_id",
                                             std::to_string(services_.leaderboards.ActiveLeaderboardId()),
                                             std::to_string(change.currentRank), std::to_string(change.oldRank));
  co_await base::Delay(pause);
  if (token.IsCancelled()) co_return;
  // Starts from the old ranking and the old rank, so that ShowAnim has something to move away
  // from.
  panel->widget->Init(change.oldLeaderboard, services_.avatars, change.oldRank);
  co_await base::Delay(pause);
  if (token.IsCancelled()) co_return;
  const auto skipped = panel->Skipped.Subscribe(
      [&analytics] { analytics.SendLeaderboardsWidgetScreenInteractionEvent(Screens::LeaderboardWidget, "skip"); });
  panel->ShowAnim(change.ScoreChange(), change.currentRank, change.currentLeaderboard.at(change.currentRank).score,
                  services_.hapticManager);
  co_await panel->CloseTask();
  if (token.IsCancelled()) co_return;
  analytics.SendLeaderboardsWidgetScreenInteractionEvent(Screens::LeaderboardWidget, "continue");
  panel->Object().SetActive(false);
}

// A tap on its dark ground skips it.
base::Task<> ExperienceView::XpLevelUp(game::XpLevelUpCommand command, base::CancellationToken) {
  // Without a new level the task is finished at once and no popup opens.
  if (!command.change.IsLevelUp()) return base::Task<>::FromResult();
  return WaitForEnd(
      services_.navigation.Push<meta::LevelUpPopup>({command.change, services_.soundManager, services_.hapticManager}));
}

}  // namespace table
