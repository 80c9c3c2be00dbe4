/*
 * Builds the animations that show and hide a bubble, and sets its words. The state in shown_
 * changes when an animation is asked for, not when it plays, so asking twice for the same thing
 * gives an empty animation. Each direction kills the other's animation, so that the two don't pull
 * at one alpha.
 */
#include "ui/widgets/tooltip.h"

#include <algorithm>

#include "ui/animation.h"
#include "ui/sounds.h"
#include "ui/widgets/if_alive.h"
#include "ui/widgets/labels.h"

namespace ui {

namespace {

void Kill(std::shared_ptr<TweenAnimation>& animation) {
  if (const auto killed = std::exchange(animation, nullptr)) killed->Kill(false);
}

}  // namespace

void Tooltip::Init(std::string text) {
  SetLabel(*tooltipText, text);
  Init();
}

std::shared_ptr<TweenAnimation> Tooltip::ShowTooltip() {
  auto animation = std::make_shared<TweenAnimation>();
  if (shown_) return animation;
  onShow();
  // The last step of a hide still under way would otherwise disable the bubble while it is being
  // shown.
  Kill(hideAnimation_);
  shown_ = true;
  animation->Sequence().Append(IfAlive(*this, [this] {
    if (Object().IsActive()) return;  // one that is just going comes back without a blink
    canvasGroup->alpha = 0;
    Enable();
    PlaySound(showSound);
  }));
  animation->Sequence().Append(engine::FadeTo(*canvasGroup, 1, showDuration).With(showEase));
  return showAnimation_ = animation;
}

std::shared_ptr<TweenAnimation> Tooltip::ShowTooltip(float duration) {
  auto animation = ShowTooltip();
  // If the bubble was shown already, the animation holds nothing but this wait.
  animation->Sequence().AppendInterval(duration);
  return animation;
}

std::shared_ptr<TweenAnimation> Tooltip::HideTooltip() {
  auto animation = std::make_shared<TweenAnimation>();
  if (!shown_) return animation;
  onHide();
  Kill(showAnimation_);
  shown_ = false;
  animation->Sequence().Append(engine::FadeTo(*canvasGroup, 0, hideDuration).With(engine::Ease::Linear));
  // The ease is set on the whole sequence, so the fade inside stays linear; easing both would bend
  // the curve twice.
  animation->Sequence().Append(IfAlive(*this, [this] { Disable(); })).SetEasing(hideEase);
  return hideAnimation_ = animation;
}

void Tooltip::SetParameter(std::string_view key, std::string_view value) {
  SetLabelParameter(*tooltipText, key, value);
}

void BustedNilTooltip::SetVariant(int seat) {
  const auto found = std::ranges::find(seatsText, seat, &SeatToText::seat);
  if (found != seatsText.end() && !found->text.empty()) SetLabel(*tooltipText, found->text);
}

void SandbagPenaltyTooltip::SetVariant(bool opponentText) {
  Disable();
  SetLabel(*tooltipText, opponentText ? opponentTeam : thisTeam);
}

}  // namespace ui
