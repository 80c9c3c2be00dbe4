/*
 * Pops a score up out of nothing while a white overlay flashes over it. AnimateAppearance sets no
 * starting values for size and transparency, so SetHiddenState has to come first.
 */
#include "table/animations/score_element_animation_controller.h"

#include "ui/widgets/if_alive.h"

namespace table {

using engine::FadeTo;

void ScoreElementAnimationController::SetHiddenState() {
  canvasGroup->Object().SetScale(0);
  canvasGroup->alpha = 0;
  whiteOverlay->Object().SetActive(false);
}

engine::TimelinePtr ScoreElementAnimationController::AnimateAppearance() {
  const auto showOverlay = [this](bool isShown) {
    return ui::IfAlive(*this, [this, isShown] { whiteOverlay->Object().SetActive(isShown); });
  };
  // With the default 0.3 s the flash grows for 0.21 s and fades during the last 0.09 s, ending
  // together with the score's own tweens.
  const float brightening = 0.7f * animationDuration;
  auto sequence = engine::MakeSequence();
  sequence->Append(showOverlay(true));
  sequence->Append(FadeTo(*canvasGroup, 1, animationDuration));
  sequence->Join(ScaleTo(canvasGroup->Object(), 1, animationDuration).With(engine::Ease::OutQuad));
  sequence->Join(FadeTo(*whiteOverlay, 0.5f, brightening));
  sequence->Insert(brightening, FadeTo(*whiteOverlay, 0, animationDuration - brightening));
  sequence->Append(showOverlay(false));
  return sequence;
}

}  // namespace table
