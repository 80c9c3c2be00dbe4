/*
 * Slides a bubble into place while it fades in, holds it and slides it back. The opening sequence
 * ends by calling CloseTooltip, so running out of time, a second toggle and a touch all take the
 * same way out. The bubble counts as open until the slide back has ended; isClosing_ marks that
 * last stretch.
 */
#include "ui/widgets/tooltip_controller.h"

#include <algorithm>

#include "engine/engine.h"
#include "ui/sounds.h"
#include "ui/widgets/if_alive.h"
#include "ui/widgets/labels.h"

namespace ui {

using engine::FadeTo;

namespace {

engine::Tween MoveUpTo(engine::SceneObject& object, float y, float seconds) {
  return engine::TweenTo(
      object, [](engine::SceneObject& moved) { return moved.AnchoredPosition().y; },
      [](engine::SceneObject& moved, float to) { moved.SetAnchoredPosition({moved.AnchoredPosition().x, to}); }, y,
      seconds);
}

}  // namespace

void TooltipController::ToggleTooltip(bool isTooltipShownOnOpen) {
  // Learned once, because later the bubble may be caught in the middle of a slide. A rest at 100
  // with an offset of -40 gives 60 as the outer position.
  if (!tooltipStartPos_) tooltipStartPos_ = tooltipRect->AnchoredPosition().y;
  tooltipOffsetPos_ = *tooltipStartPos_ + tooltipYOffset;
  if (!isTooltipOpen_) {
    OpenTooltip(isTooltipShownOnOpen ? biddingOnboardingAutoCloseDelay : autoCloseDelay);
    return;
  }
  CloseTooltip();
  // Otherwise its wait would run out later and close a bubble that may have been opened again by
  // then.
  if (tooltipOpenSequence_) tooltipOpenSequence_->Kill();
}

engine::TimelinePtr TooltipController::OpenTooltip() {
  if (!tooltipStartPos_) return nullptr;
  // One that was closed early still waits to close it.
  if (tooltipOpenSequence_) tooltipOpenSequence_->Kill();
  auto sequence = engine::MakeSequence();
  sequence->Append(IfAlive(*this, [this] {
    tooltipCanvasGroup->alpha = 0;
    SetShown(true);
    PlaySound(openSound);
  }));
  // Takes no time: it puts the bubble at the outer position before the slide to its rest.
  sequence->Append(MoveUpTo(*tooltipRect, tooltipOffsetPos_, 0));
  sequence->Append(MoveUpTo(*tooltipRect, *tooltipStartPos_, tooltipAnimationDuration));
  sequence->Join(FadeTo(*tooltipCanvasGroup, 1, tooltipAnimationDuration));
  sequence->completed.SubscribeForever(IfAlive(*this, [this] { CloseTooltip(); }));
  return tooltipOpenSequence_ = sequence;
}

engine::TimelinePtr TooltipController::OpenTooltip(float tooltipShownDuration) {
  auto sequence = OpenTooltip();
  if (sequence) sequence->AppendInterval(tooltipShownDuration);
  return sequence;
}

void TooltipController::CloseTooltip() {
  // A second call during the slide back stops here, or two sequences would move the same bubble.
  if (!isTooltipOpen_ || std::exchange(isClosing_, true)) return;
  auto sequence = engine::MakeSequence();
  sequence->Append(MoveUpTo(*tooltipRect, tooltipOffsetPos_, tooltipAnimationDuration));
  sequence->Join(FadeTo(*tooltipCanvasGroup, 0, tooltipAnimationDuration));
  // Only now does it count as closed, so a toggle during the slide doesn't reopen it.
  sequence->Append(IfAlive(*this, [this] { SetShown(false); }));
}

void TooltipController::Update(float) {
  if (!closesAtTouch || !isTooltipOpen_) return;
  const auto& touches = engine::Engine::Current().Input().Touches();
  if (std::ranges::count(touches, engine::TouchPhase::Began, &engine::Touch::phase) > 0) CloseTooltip();
}

void TooltipController::SetShown(bool isShown) {
  isTooltipOpen_ = isShown;
  isClosing_ = false;
  tooltipRect->SetActive(isShown);
  if (tooltipCloseArea) tooltipCloseArea->SetActive(isShown);
}

void PowerupTooltipController::Show(const std::string& term) {
  if (!controller->IsTooltipOpen()) SetLabel(*tooltipText, term);  // else it only goes, with the words it has
  controller->ToggleTooltip(false);
}

}  // namespace ui
