/*
 * Fades a tooltip in and out with one timeline at a time. Opening activates the object, fades it
 * to opaque and schedules its own close; closing fades it to zero and then deactivates it. A new
 * fade first kills the last one, so a close scheduled by an earlier opening can't cut a reopened
 * tooltip short.
 */
#include "leaderboards/screens/leaderboard_tooltip_controller.h"

#include "ui/sounds.h"
#include "ui/widgets/if_alive.h"
#include "ui/widgets/labels.h"

namespace leaderboards {

void LeaderboardTooltipController::Init(std::int32_t unlockLevel) {
  ui::SetLabelParameter(*tooltipBodyText, "UNLOCK_LEVEL", std::to_string(unlockLevel));
}

void LeaderboardTooltipController::OpenTooltip() {
  if (fading_) fading_->Kill();
  if (!tooltipRect->IsActiveSelf()) tooltipCanvasGroup->alpha = 0;  // else it stays, or turns round on its way out
  tooltipRect->SetActive(true);
  ui::PlaySound("tooltip");
  fading_ = engine::MakeSequence();
  fading_->Append(FadeTo(*tooltipCanvasGroup, 1, animationDuration));
  fading_->Insert(autoCloseDelay, ui::IfAlive(*this, [this] { CloseTooltip(); }));
}

void LeaderboardTooltipController::CloseTooltip() {
  if (!tooltipRect->IsActiveSelf()) return;
  if (fading_) fading_->Kill();
  fading_ = engine::MakeSequence();
  fading_->Append(FadeTo(*tooltipCanvasGroup, 0, animationDuration));
  fading_->Append(ui::IfAlive(*this, [this] { tooltipRect->SetActive(false); }));
}

}  // namespace leaderboards
