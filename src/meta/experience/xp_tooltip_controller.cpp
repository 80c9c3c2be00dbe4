/*
 * Fills the level tooltip and slides it in and out. Opening and closing both go through SlideTo,
 * which kills the sequence in sliding_ and builds a new one, so the latest request wins. Created
 * must run first, because both end positions come from startPosition_.
 */
#include "meta/experience/xp_tooltip_controller.h"

#include "ui/sounds.h"
#include "ui/widgets/if_alive.h"

namespace meta {

void XpTooltipController::Created() { startPosition_ = tooltipRect->AnchoredPosition(); }

void XpTooltipController::SetProgress(std::int64_t current, std::int64_t total) {
  const auto points = std::to_string(current);
  currentXp->SetText(total ? points : "+" + points + "XP");
  totalXp->SetText(total ? "/" + std::to_string(total) + "XP" : "");
  // A total of 0 shows a full bar and avoids the division; 30 of 120 gives 0.25.
  progress->SetValueSilently(total ? float(current) / float(total) : 1);
}

void XpTooltipController::OpenXpTooltip() {
  // One that is on its way out turns round where it is.
  if (!tooltipRect->IsActiveSelf()) {
    tooltipRect->SetAnchoredPosition(OffsetPosition());
    tooltipCanvasGroup->alpha = 0;
    tooltipRect->SetActive(true);
  }
  ui::PlaySound("tooltip");
  SlideTo(startPosition_, 1);
  // Opening again while it is shown starts this delay afresh, since SlideTo has killed the
  // sequence that held the earlier close.
  sliding_->Insert(tooltipAutoCloseDelay, ui::IfAlive(*this, [this] { CloseXpTooltip(); }));
}

void XpTooltipController::CloseXpTooltip() {
  if (!tooltipRect->IsActiveSelf()) return;
  SlideTo(OffsetPosition(), 0);
  sliding_->Append(ui::IfAlive(*this, [this] { tooltipRect->SetActive(false); }));
}

void XpTooltipController::SlideTo(engine::Vector2 position, float alpha) {
  if (sliding_) sliding_->Kill();
  sliding_ = engine::MakeSequence();
  sliding_->Append(MoveAnchoredTo(*tooltipRect, position, tooltipAnimationDuration).With(engine::Ease::OutCubic));
  sliding_->Join(FadeTo(*tooltipCanvasGroup, alpha, tooltipAnimationDuration));
}

}  // namespace meta
