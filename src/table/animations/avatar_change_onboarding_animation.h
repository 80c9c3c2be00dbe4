#pragma once
#include <memory>

#include "engine/ui/canvas.h"
#include "ui/animation.h"
#include "ui/widgets/tooltip_controller.h"

namespace table {

// Shows once that the player's face can be changed: a glow around it, a finger that taps it, and a tooltip.
class AvatarChangeOnboardingAnimation : public engine::Component {
 public:
  engine::Ref<ui::TooltipController> tooltipController;
  engine::Ref<engine::CanvasGroup> glowCanvasGroup;
  float glowDuration = 0.6f;
  engine::Ref<engine::SceneObject> handRectTransform;
  engine::Ref<engine::CanvasGroup> handCanvasGroup;
  float handFadeInOutDuration = 0.2f;
  engine::Ref<engine::SceneObject> handStart, handEnd;
  float handMoveDuration = 0.5f;
  engine::Vector3 handPressScale{0.9f, 0.9f, 0.9f};
  float handPressDuration = 0.12f;

  // Plays already. While another one does, it is an empty one.
  std::shared_ptr<ui::TweenAnimation> ShowTooltipAnimation();
  void KillAnimationIfPlaying();

 private:
  bool IsPlaying() const { return tooltipAnimation_ && tooltipAnimation_->IsPlaying(); }
  void Reset();
  engine::TimelinePtr TapWithHand() const;

  std::shared_ptr<ui::TweenAnimation> tooltipAnimation_;
};
BOOST_DESCRIBE_STRUCT(AvatarChangeOnboardingAnimation, (engine::Component),
                      (tooltipController, glowCanvasGroup, glowDuration, handRectTransform, handCanvasGroup,
                       handFadeInOutDuration, handStart, handEnd, handMoveDuration, handPressScale, handPressDuration))

}  // namespace table
