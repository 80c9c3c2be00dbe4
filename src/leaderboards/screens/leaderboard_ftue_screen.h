/*
 * Defines the tutorial screen for competitions: the data it is opened with, the screen itself and
 * the controller that animates it. The container and the sounds used in the animations come from
 * the controller's base class.
 */
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "analytics/i_analytics.h"
#include "engine/ui/canvas.h"
#include "leaderboards/i_leaderboards.h"
#include "ui/popups/popup_animation_controller.h"
#include "ui/screens/ui_screen.h"

namespace leaderboards {

// LeaderboardInfoPopup fills it by position, so the order of the fields matters. Both references
// must outlive the screen, which still uses analytics in OnClose.
struct LeaderboardFtueIntent {
  std::int32_t eventId = 0;
  std::string source;
  analytics::IAnalytics& analytics;
  ILeaderboards& leaderboards;
};

// Explains the competitions.
class LeaderboardFtueScreen : public ui::UIScreen<LeaderboardFtueIntent> {
 public:
  void OnDismiss() { Close(); }

  void OnScreenLoading() override;
  void OnClose() override;
};
BOOST_DESCRIBE_STRUCT(LeaderboardFtueScreen, (ui::UIScreen<LeaderboardFtueIntent>), ())

// The screen fades in as a whole; then its steps appear one after the other.
class LeaderboardFtueScreenAnimationController : public ui::PopupWithDarkenerAnimationController {
 public:
  engine::Ref<engine::CanvasGroup> ctaButton;  // the call to action
  engine::Vector3 imageTutorialStepScalePunchValue{0.3f, 0.3f, 0.3f};
  // Subtracted from the resting y, so -100 lets the button start 100 units above its place.
  float ctaButtonYOffset = -100;
  float popupFadeInOutTime = 0.5f;
  // Also the time in which the button fades in and moves.
  float tutorialIconFadeInTime = 0.2f;
  std::vector<engine::Ref<engine::CanvasGroup>> iconContainers;  // one for each step

  engine::TimelinePtr OpenAnimation() const override;
  engine::TimelinePtr CloseAnimation() const override;
};
BOOST_DESCRIBE_STRUCT(LeaderboardFtueScreenAnimationController, (ui::PopupWithDarkenerAnimationController),
                      (ctaButton, imageTutorialStepScalePunchValue, ctaButtonYOffset, popupFadeInOutTime,
                       tutorialIconFadeInTime, iconContainers))

}  // namespace leaderboards
