/*
 * Draws a sprite, or a plain area without one, into the object's rectangle. Draw chooses the
 * sprite, Body finds its place, and the fill decides whether it appears whole, as a pie or cut off
 * along one axis.
 */
#include "engine/ui/picture.h"

#include <algorithm>

#include "engine/engine.h"

namespace engine {

Rect Picture::Body(const Sprite& shown) const {
  const auto area = Object().Area();
  const auto size = shown.BodySize();
  if (!keepsAspect || size.x <= 0 || size.y <= 0) return area;
  // The smaller ratio fits both sides: 100 by 50 in an area of 200 by 200 becomes 200 by 100.
  return Rect::Around(area.Center(), size * std::min(area.width / size.x, area.height / size.y));
}

void Picture::Draw(Painter& painter, Color shade) {
  if (!sprite && !swapped && !plain_) plain_ = Engine::Current().Graphics().Art().Get("white");
  const auto& shown = swapped ? *swapped : sprite ? *sprite : *plain_;
  const auto body = &shown == plain_.get() ? painter.Visible(Body(shown)) : Body(shown);
  const auto mixed = color * shade;
  if (fill == PictureFill::Whole || fillAmount >= 1) return painter.Draw(shown, body, mixed, blend);
  if (fillAmount <= 0) return;
  if (fill == PictureFill::Radial)
    return painter.DrawPie(shown, body, 90, fillsBackwards ? fillAmount : -fillAmount, mixed, blend);

  auto part = Outside(body, shown.overhang);
  const bool isWide = fill == PictureFill::Horizontal;
  float& start = isWide ? part.x : part.y;
  float& length = isWide ? part.width : part.height;
  const float whole = length;
  length *= fillAmount;
  // A quarter of 80 leaves 20, so backwards the start moves by 60.
  if (fillsBackwards) start += whole - length;
  painter.DrawPart(shown, body, part, mixed, blend);
}

}  // namespace engine
