/*
 * Passes progress on to the ring and the tooltip and remembers it as a share of the level.
 */
#include "meta/experience/xp_button_controller.h"

#include "analytics/i_event_names.h"

namespace meta {

void XpButtonController::SetProgress(std::int64_t current, std::int64_t total) {
  // 30 of 120 points give 0.25; a total of 0 counts as full instead of dividing by zero.
  progress_ = total ? float(current) / float(total) : 1;
  particleEmitterRotationController->ShowFill(progress_);
  tooltipController->SetProgress(current, total);
}

engine::TimelinePtr XpButtonController::SetProgressAnimated(float startProgress, float endProgress,
                                                            std::int64_t startLevel, std::int64_t endLevel) {
  // Set before the ring moves, so Progress() already tells the end value during the animation.
  progress_ = endProgress;
  auto& effect = *particleEmitterRotationController;
  effect.SetFillAnimationParams(startProgress, endProgress, startLevel, endLevel, false);
  auto sequence = engine::MakeSequence();
  sequence->Append(effect.FillBarToValue()).Join(effect.FlyingXpBounce());
  return sequence;
}

void XpButtonController::OnClick() {
  // The report needs an earlier Init; the tooltip opens either way.
  if (analytics_) analytics_->SendVelmorScreenInteractionEvent("level", analytics::VelmorScreenNames::Game);
  tooltipController->OpenXpTooltip();
}

}  // namespace meta
