/*
 * Builds the timelines that fade a dimmer and its glow in and out. An object is switched on before
 * it fades up and off only after the fade down. The callbacks do nothing once the controller is
 * gone.
 */
#include "ui/widgets/darkener_controller.h"

#include "ui/widgets/if_alive.h"

namespace ui {

using engine::FadeTo;

engine::TimelinePtr DarkenerController::ShowDarkener() {
  auto sequence = engine::MakeSequence();
  sequence->Append(IfAlive(*this, [this] {
    // A darkener still fading out keeps its present alpha, so showing it again goes on from, say,
    // 0.4 instead of blinking to 0.
    if (!IsDarkenerActive()) darkenerCanvasGroup->alpha = 0;
    darkenerCanvasGroup->Object().SetActive(true);
  }));
  sequence->Append(FadeTo(*darkenerCanvasGroup, 1, backgroundFadeDuration));
  return sequence;
}

engine::TimelinePtr DarkenerController::ShowRadialGlow(float fadeDuration) {
  auto sequence = engine::MakeSequence();
  sequence->Append(IfAlive(*this, [this] {
    radialGlow->color.a = 0;
    radialGlow->Object().SetActive(true);
  }));
  sequence->Append(FadeTo(*radialGlow, 1, fadeDuration));
  return sequence;
}

engine::TimelinePtr DarkenerController::HideDarkener() {
  auto sequence = engine::MakeSequence();
  sequence->Append(FadeTo(*darkenerCanvasGroup, 0, backgroundFadeDuration));
  sequence->Append(IfAlive(*this, [this] {
    darkenerCanvasGroup->Object().SetActive(false);
    radialGlow->Object().SetActive(false);
  }));
  return sequence;
}

base::Subscription DarkenerController::AddDarkenerButtonListener(std::function<void()> call) {
  return darkenerButton->clicked.Subscribe(std::move(call));
}

}  // namespace ui
