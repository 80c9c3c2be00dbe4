/*
 * Runs the tutorial screen. The screen marks the tutorial as shown and reports to analytics when
 * it loads and closes, while the animation controller builds the timelines for opening and
 * closing. Their sounds are tied to the start of a timeline, not to its making.
 */
#include "leaderboards/screens/leaderboard_ftue_screen.h"

#include "analytics/i_event_names.h"
#include "ui/sounds.h"

namespace leaderboards {

using engine::FadeTo;

namespace {
constexpr auto tutorialName = analytics::VelmorScreenNames::LeaderboardTutorial;
}

void LeaderboardFtueScreen::OnScreenLoading() {
  Intent().leaderboards.MarkFtueAsShown();
  Intent().analytics.SendLeaderboardsFtueScreenShownEvent(Intent().source, tutorialName, "event_id",
                                                          std::to_string(Intent().eventId));
}

void LeaderboardFtueScreen::OnClose() {
  Intent().analytics.SendLeaderboardsFtueScreenInteractionEvent(tutorialName, "close");
}

engine::TimelinePtr LeaderboardFtueScreenAnimationController::OpenAnimation() const {
  auto& button = ctaButton->Object();
  // The button's place at this moment becomes the goal of its move, so it has to be at rest when
  // the timeline is built.
  const auto place = button.AnchoredPosition();
  const float time = tutorialIconFadeInTime;
  auto opening = engine::MakeSequence();
  opening->started.SubscribeForever([sound = openSound] { ui::PlaySound(sound); });
  opening->Insert(0, FadeTo(*mainContainer, 1, popupFadeInOutTime).From(0));
  opening->Insert(0, FadeTo(*ctaButton, 1, time).From(0));
  opening->Insert(0, MoveAnchoredTo(button, place, time).From({place.x, place.y - ctaButtonYOffset}));
  for (const auto& icon : iconContainers) {
    // Each icon waits for what comes before: after the container's 0.5 s, three icons of 0.2 s
    // each end at 1.1 s.
    opening->Append(FadeTo(*icon, 1, time).From(0));
    opening->Join(PunchScale(icon->Object(), imageTutorialStepScalePunchValue, time, 1));
  }
  return opening;
}

engine::TimelinePtr LeaderboardFtueScreenAnimationController::CloseAnimation() const {
  auto closing = engine::MakeSequence();
  closing->started.SubscribeForever([sound = closeSound] { ui::PlaySound(sound); });
  closing->Append(FadeTo(*mainContainer, 0, popupFadeInOutTime));
  return closing;
}

}  // namespace leaderboards
