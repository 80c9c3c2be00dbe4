#include "ui/widgets/surface.h"

namespace ui {

void Surface::Draw(engine::Painter& painter, engine::Color shade) {
  swapped = nullptr;
  if (isPressed && pressed) swapped = pressed;
  if (isSuggested && suggested) swapped = suggested;
  if (isChosen && chosen) swapped = chosen;
  if (isDisabled && disabled) swapped = disabled;
  Picture::Draw(painter, shade);
}

}  // namespace ui
