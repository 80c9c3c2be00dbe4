/*
 * Draws the face for the widget's state and blends the disabled one over it.
 */
#include "ui/widgets/surface.h"

namespace ui {

void Surface::Draw(engine::Painter& painter, engine::Color shade) {
  swapped = nullptr;
  if (isPressed && pressed) swapped = pressed;
  if (isSuggested && suggested) swapped = suggested;
  if (isChosen && chosen) swapped = chosen;
  const float share = disabled ? disabledAmount : 0;
  // At 0.3 the usual face is drawn with alpha 0.7, then the disabled one with 0.3.
  if (share < 1) Picture::Draw(painter, shade * engine::white.WithAlpha(1 - share));
  if (share <= 0) return;
  swapped = disabled;
  Picture::Draw(painter, shade * engine::white.WithAlpha(share));
}

}  // namespace ui
