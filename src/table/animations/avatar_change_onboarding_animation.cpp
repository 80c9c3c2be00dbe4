/*
 * Plays a hint made of a glow, a tapping hand and a tooltip as one animation. ShowTooltipAnimation
 * resets the scene and lays the three parts side by side from time 0, while TapWithHand lines up
 * the steps of the hand one after another. tooltipAnimation_ remembers the running one, which
 * blocks a second start and is what KillAnimationIfPlaying ends.
 */
#include "table/animations/avatar_change_onboarding_animation.h"

namespace table {

using engine::FadeTo;

namespace {

// There and back.
engine::TimelinePtr Twice(engine::Tween tween) {
  auto both = engine::MakeTimeline();
  both->Append(std::move(tween)).SetLoops(2, engine::Loop::BackAndForth);
  return both;
}

}  // namespace

std::shared_ptr<ui::TweenAnimation> AvatarChangeOnboardingAnimation::ShowTooltipAnimation() {
  auto animation = std::make_shared<ui::TweenAnimation>();
  if (IsPlaying()) return animation;
  tooltipAnimation_ = animation;
  Reset();
  tooltipController->ToggleTooltip(false);
  auto& all = animation->Sequence();
  if (const auto& tooltip = tooltipController->TooltipOpenSequence()) all.Insert(0, tooltip);
  // With the default times the glow takes 2 * 0.6 = 1.2 s, and the hand 0.2 + 0.5 + 2 * 0.12 + 0.2
  // = 1.14 s.
  all.Insert(0, Twice(FadeTo(*glowCanvasGroup, 1, glowDuration)));
  all.Insert(0, TapWithHand());
  animation->Play();
  return animation;
}

engine::TimelinePtr AvatarChangeOnboardingAnimation::TapWithHand() const {
  auto tap = engine::MakeTimeline();
  tap->Append(FadeTo(*handCanvasGroup, 1, handFadeInOutDuration));
  tap->Append(MoveTo(*handRectTransform, handEnd->Position(), handMoveDuration).With(engine::Ease::OutCubic));
  tap->Append(Twice(ScaleTo(*handRectTransform, handPressScale, handPressDuration)));
  tap->Append(FadeTo(*handCanvasGroup, 0, handFadeInOutDuration));
  return tap;
}

void AvatarChangeOnboardingAnimation::Reset() {
  glowCanvasGroup->alpha = handCanvasGroup->alpha = 0;
  handRectTransform->SetPosition(handStart->Position());
  Object().SetActive(true);
}

void AvatarChangeOnboardingAnimation::KillAnimationIfPlaying() {
  if (!IsPlaying()) return;
  // All fade from where they are.
  std::exchange(tooltipAnimation_, nullptr)->Kill(false);
  // The killed timeline no longer moves anything, so these fades play on their own.
  for (const auto& group : {glowCanvasGroup, handCanvasGroup}) PlayTween(FadeTo(*group, 0, handFadeInOutDuration));
  tooltipController->CloseTooltip();
}

}  // namespace table
