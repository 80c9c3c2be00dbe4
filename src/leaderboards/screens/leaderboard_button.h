#pragma once
#include "leaderboards/screens/leaderboard_tooltip_controller.h"
#include "leaderboards/screens/time_left_label.h"
#include "ui/stagework/button.h"

namespace leaderboards {

class ILeaderboards;

// The way to the competition. It is locked as long as it isn't interactive.
class LeaderboardButton : public ui::stagework::Button {
 public:
  ui::stagework::Sequence activate;

  // It has just been unlocked.
  void Activate() { Play(activate); }
};
BOOST_DESCRIBE_STRUCT(LeaderboardButton, (ui::stagework::Button), (activate))

// What the button tells: the time that is left, the level that unlocks it, and among rays that a competition is new.
class LeaderboardButtonController : public engine::Component {
 public:
  engine::Ref<TimeLeftLabel> timerLabel;
  engine::Ref<engine::CanvasGroup> buttonBackground;  // makes room for the rays
  engine::Ref<engine::CanvasGroup> rays;
  engine::Ref<engine::SceneObject> raysImage;
  engine::Ref<LeaderboardTooltipController> tooltipController;
  float raysAppearScale = 0.6f;
  float raysAppearTime = 0.3f;
  float raysTargetRotation = -5;  // in radians
  float raysRotationTime = 10;

  void Init(ILeaderboards& leaderboards);
  void AnimateRays();
  void HideRays();
  bool IsPlayingHighlight() const { return highlight_ && highlight_->IsPlaying(); }
  void ShowUnlockTooltip() { tooltipController->OpenTooltip(); }

 private:
  void BringFaceBack();

  engine::TimelinePtr highlight_;  // on its way in or out
};
BOOST_DESCRIBE_STRUCT(LeaderboardButtonController, (engine::Component),
                      (timerLabel, buttonBackground, rays, raysImage, tooltipController, raysAppearScale,
                       raysAppearTime, raysTargetRotation, raysRotationTime))

}  // namespace leaderboards
