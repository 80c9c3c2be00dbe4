#include "ui/widgets/darkener_controller.h"

namespace ui {

using engine::FadeTo;

engine::TimelinePtr DarkenerController::ShowDarkener() {
  auto sequence = engine::MakeSequence();
  sequence->Append([group = darkenerCanvasGroup] {
    group->alpha = 0;
    group->Object().SetActive(true);
  });
  sequence->Append(FadeTo(*darkenerCanvasGroup, 1, backgroundFadeDuration));
  return sequence;
}

engine::TimelinePtr DarkenerController::ShowRadialGlow(float fadeDuration) {
  auto sequence = engine::MakeSequence();
  sequence->Append([glow = radialGlow] {
    glow->color.a = 0;
    glow->Object().SetActive(true);
  });
  sequence->Append(FadeTo(*radialGlow, 1, fadeDuration));
  return sequence;
}

engine::TimelinePtr DarkenerController::HideDarkener() {
  auto sequence = engine::MakeSequence();
  sequence->Append(FadeTo(*darkenerCanvasGroup, 0, backgroundFadeDuration));
  sequence->Append([group = darkenerCanvasGroup, glow = radialGlow] {
    group->Object().SetActive(false);
    glow->Object().SetActive(false);
  });
  return sequence;
}

base::Subscription DarkenerController::AddDarkenerButtonListener(std::function<void()> call) {
  return darkenerButton->clicked.Subscribe(std::move(call));
}

}  // namespace ui
