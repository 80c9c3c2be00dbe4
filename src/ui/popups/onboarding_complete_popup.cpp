/*
 * Plays the popup's whole life as one sequence: fade in and grow, rest, fade out and shrink. Only
 * when that has ended does it ask to be closed.
 */
#include "ui/popups/onboarding_complete_popup.h"

#include "ui/sounds.h"

namespace ui {

void OnboardingCompletePopup::Hide() const { mainContainerCanvasGroup->alpha = backgroundCanvasGroup->alpha = 0; }

engine::TimelinePtr OnboardingCompletePopup::Show() const {
  auto& container = mainContainerCanvasGroup->Object();
  auto show = engine::MakeSequence();
  show->started.SubscribeForever([sound = showSound] { PlaySound(sound); });
  AppendFadeTo(*show, 1);
  show->Join(ScaleTo(container, 1, appearDuration).From({}).With(showCurve));
  // With the default values, 0.4 to appear, 1.6 of rest and 0.4 to disappear make 2.4 in all.
  show->AppendInterval(hideDelay);
  AppendFadeTo(*show, 0);
  show->Join(ScaleTo(container, 0, appearDuration).With(hideCurve));
  return show;
}

// Append opens a new step and Join runs beside it, so the scaling that the caller joins next
// shares the step with both fades.
void OnboardingCompletePopup::AppendFadeTo(engine::Timeline& timeline, float alpha) const {
  timeline.Append(FadeTo(*mainContainerCanvasGroup, alpha, appearDuration));
  timeline.Join(FadeTo(*backgroundCanvasGroup, alpha, appearDuration));
}

base::Task<> OnboardingCompletePopup::StartOpenAnimation() {
  co_await Show()->Ended();
  co_await CloseOnceOnTop();
}

}  // namespace ui
