/*
 * Shows the trophy button of the competition during a game, opens its popups, and collects the
 * prize afterwards. SetUpLeaderboard decides from the competition's state whether the button
 * appears and listens to its taps. An unlocked trophy stays dimmed and closed to touches until
 * AuctionFinished wakes it, and isResumed_, set beforehand, then decides whether it may also be
 * highlighted. After the game LeaderboardFinished shows the result, and TakePrize turns what was
 * won into experience to be shown.
 */
#include "table/logic/leaderboard_view.h"

#include "analytics/i_event_names.h"
#include "leaderboards/screens/leaderboard_ftue_screen.h"
#include "leaderboards/screens/leaderboard_info_popup.h"

namespace table {

using State = enum leaderboards::ILeaderboards::State;
namespace Screens = analytics::VelmorScreenNames;

namespace {

constexpr float dimmedTrophy = 0.5f;  // its opacity while it can't be touched
constexpr float dimTheTrophy = 0.2f;  // seconds

}  // namespace

// ---- The button

void LeaderboardView::Disable() {
  elements_.leaderboard.leaderboardButton->SetInteractive(false, true);
  // Stays hidden until SetUpLeaderboard finds a competition to show.
  elements_.leaderboard.leaderboardButton->Object().SetActive(false);
}

void LeaderboardView::SetUpLeaderboard(bool isResumed) {
  isResumed_ = isResumed;
  auto& button = *elements_.leaderboard.leaderboardButton;
  auto& leaderboards = services_.leaderboards;
  const auto state = leaderboards.State();
  // The trophy needs both a game that gives experience and a running event.
  const bool isOn = game_->config.XpEnabled() && state != State::NoEvent;
  button.Object().SetActive(isOn);
  if (!isOn) return;
  button.SetInteractive(state != State::Locked, true);
  // Looks reversed but isn't: a locked trophy must let touches through, so that a tap can bring up
  // the unlock tooltip. In the other states it stays closed until the auction is over.
  SetActiveLeaderboardButton(state == State::Locked);
  elements_.leaderboard.leaderboardButtonController->Init(leaderboards);
  // Marked as soon as it is started, so that a later game doesn't play it again.
  if (leaderboards.ShouldShowUnlock()) {
    button.Activate();
    leaderboards.MarkUnlockAsShown();
  }
  // Nobody awaits the coroutine that a tap starts, hence Detach; it has to look after itself when
  // the game ends.
  clicked_ = button.clicked.Subscribe([this](auto&) { Detach(OnLeaderboardButtonClicked()); });
  lockedClicked_ = button.clickedNonInteractive.Subscribe([this](auto&) { OnLockedLeaderboardClicked(); });
}

void LeaderboardView::AuctionFinished() {
  SetActiveLeaderboardButton(true);
  HighlightLeaderboardButton();
}

void LeaderboardView::SetActiveLeaderboardButton(bool isActive) const {
  auto& group = *elements_.leaderboard.leaderboardWidgetCanvasGroup;
  // One chained assignment, so the two flags agree. They change at once, while the opacity takes
  // 0.2 seconds to reach 1 or 0.5.
  group.isInteractable = group.blocksTouches = isActive;
  engine::PlayTween(FadeTo(group, isActive ? 1 : dimmedTrophy, dimTheTrophy));
}

void LeaderboardView::HighlightLeaderboardButton() {
  // A resumed game isn't highlighted, and neither is an event that has had its turn, which is
  // marked below once the rays have started.
  if (isResumed_ || !game_->config.XpEnabled() || !services_.leaderboards.ShouldHighlightEvent()) return;
  elements_.leaderboard.leaderboardButtonController->AnimateRays();
  services_.leaderboards.MarkEventAsHighlighted();
}

base::Task<> LeaderboardView::OnLeaderboardButtonClicked() {
  const auto controller = elements_.leaderboard.leaderboardButtonController;
  auto& leaderboards = services_.leaderboards;
  // Read before HideRays below, which would end the highlight. While the rays play, a clicks_ of 1
  // still counts as animated and 2 no longer does.
  const bool isAnimated = clicks_ <= 1 && controller->IsPlayingHighlight();
  services_.analytics.SendLeaderboardsScreenInteractionEvent(
      Screens::Game, Screens::Game, "click", isAnimated ? std::optional<std::string>("animated") : std::nullopt);
  controller->HideRays();
  // Whoever is new to competitions first gets the explanation; the usual popup follows when it
  // closes.
  if (leaderboards.ShouldShowFtue()) {
    const auto tutorial = game_->navigation.Push<leaderboards::LeaderboardFtueScreen>(
        {leaderboards.ActiveLeaderboardId(), Screens::Game, services_.analytics, leaderboards});
    co_await tutorial->CloseTask();
    // The game may have gone while the explanation was open.
    if (!IsAlive()) co_return;
  }
  const auto popup = game_->navigation.Push<leaderboards::LeaderboardInfoPopup>(
      {.leaderboards = leaderboards,
       .analytics = services_.analytics,
       .avatarsCustomisationManager = services_.avatarsCustomisationManager,
       .isInGame = true,
       .source = Screens::Game});
  co_await popup->CloseTask();
}

void LeaderboardView::OnLockedLeaderboardClicked() {
  elements_.leaderboard.leaderboardButtonController->ShowUnlockTooltip();
  services_.analytics.SendLeaderboardsScreenInteractionEvent(Screens::Game, Screens::Game, "click", "locked");
}

// ---- After the game

base::Task<> LeaderboardView::LeaderboardFinished(leaderboards::LeaderboardFinishedCommand command, Token token) {
  const auto popup = game_->navigation.Push<leaderboards::LeaderboardInfoPopup>(
      {.leaderboards = services_.leaderboards,
       .analytics = services_.analytics,
       .avatarsCustomisationManager = services_.avatarsCustomisationManager,
       .isWinFlow = true,
       .source = command.won ? Screens::GameEndWin : Screens::GameEndLose});
  // A tap on the dark ground closes the popup as its own background does. The reference is tested
  // because the tap may come when the popup is already gone.
  const auto darkTap = elements_.darkenerController->AddDarkenerButtonListener([popup] {
    if (popup) popup->OnBackgroundCloseClicked();
  });
  co_await popup->CloseTask();
  // The prize waits until the result has been closed, so that its experience is shown after it.
  if (!token.IsCancelled()) TakePrize();
}

void LeaderboardView::TakePrize() {
  const auto player = game_->AddOn<meta::IGameExperience>();
  // Has to be read before UpdateActiveLeaderboard, which may add the prize to the player's
  // experience; the level from before couldn't be found afterwards.
  const auto before = player->State();
  const auto experience = leaderboards::ExperienceIn(services_.leaderboards.UpdateActiveLeaderboard());
  // No experience won means nothing to show, so no command is sent.
  if (experience <= 0) return;
  const auto now = player->State();
  // Joins the state before with the one after: from level 4 to level 5, previousLevel is 4 and
  // level is 5, and the attribute below is then set to 5.
  const game::XpChange change{.previousLevel = before.level,
                              .level = now.level,
                              .currentLevelXp = now.currentLevelXp,
                              .totalXpToNextLevel = now.totalXpToNextLevel,
                              .earnedXp = experience,
                              .totalXp = now.xp};
  if (change.IsLevelUp()) services_.userAttributes.SetAttribute("current_level", now.level);
  game_->viewRegistry->SendCommand(game::XpReceivedCommand{change});  // also to those who count
  // DefaultViewLogic's Take only adds an XpReceivedCommand to Earned() and doesn't schedule it, so
  // this has to be done here, and after the sending.
  schedulers_->Earned().ScheduleAll(schedulers_->Current());
}

}  // namespace table
