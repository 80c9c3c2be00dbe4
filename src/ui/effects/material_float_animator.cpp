#include "ui/effects/material_float_animator.h"

#include <algorithm>

#include "engine/engine.h"

namespace ui {

void MaterialFloatAnimator::Created() {
  auto& art = engine::Engine::Current().Graphics().Art();
  sprite = art.Get(image);
  grey_ = art.GetGrey(image);
}

// The grey picture covers as much of the coloured one as is missing of its colours.
void MaterialFloatAnimator::Draw(engine::Painter& painter, engine::Color shade) {
  Picture::Draw(painter, shade);
  const float missing = 1 - std::clamp(valueToAnimate, 0.f, 1.f);
  if (missing <= 0) return;
  std::swap(sprite, grey_);
  Picture::Draw(painter, shade.WithAlpha(shade.a * missing));
  std::swap(sprite, grey_);
}

}  // namespace ui
