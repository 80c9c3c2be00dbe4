/*
 * Draws each letter as a quad of its own, placed by a matrix from the subclass. Draw works out
 * where the letter's foot lies across the text's width; CurveTextWarp reads its height there and
 * takes its lean from a second point just beyond.
 */
#include "ui/effects/text_warp.h"

#include <array>
#include <cmath>

namespace ui {

using engine::Vector2;

void TextWarp::Draw(engine::Painter& painter, engine::Color shade) {
  if (text.empty()) return;
  const auto& letters = Letters();
  const auto tint = TintOfLetters(shade);
  const auto area = Object().Area();
  const Vector2 bounds{-TextContainerWidth() / 2, TextContainerWidth() / 2};
  constexpr std::array order{0, 1, 2, 2, 3, 0};
  for (std::size_t i = 0; i < letters.size(); ++i) {
    const auto& letter = letters[i];
    if (!letter.sprite->texture) continue;
    const Vector2 foot{letter.area.Center().x, letter.foot};
    const Vector2 middle{foot.x - area.width / 2, foot.y};
    // In a text 200 wide, a letter 50 right of the middle is at (50 + 100) / 200 = 0.75.
    const float place = (middle.x - bounds.x) / (bounds.y - bounds.x);
    const auto warp = ComputeTransformationMatrix(bounds, middle, place, letters, i);

    std::array<engine::Painter::Corner, 4> corners;
    constexpr std::array<Vector2, 4> shares{{{0, 0}, {0, 1}, {1, 1}, {1, 0}}};
    for (std::size_t corner = 0; corner < 4; ++corner) {
      const auto share = shares[corner];
      // The foot is taken off before the matrix and put back after it, so that turning happens
      // about the foot and not the corner of the text.
      const auto moved = warp.Point(letter.area.At(share) - foot).XY() + foot + area.Min();
      corners[corner] = {moved, letter.sprite->place.At({share.x, 1 - share.y}), letter.color * tint};
    }
    painter.DrawTriangles(*letter.sprite, corners, order);
  }
}

engine::Matrix4 CurveTextWarp::ComputeTransformationMatrix(Vector2 minMaxBounds, Vector2 charMidBaselinePos,
                                                           float zeroToOnePos, const TextInfo&, std::size_t) const {
  constexpr float step = 0.0001f;
  const float next = zeroToOnePos + step, height = vertexCurve.At(zeroToOnePos) * curveScale;
  const float rise = vertexCurve.At(next) * curveScale - height;
  const float run = minMaxBounds.x + (minMaxBounds.y - minMaxBounds.x) * next - charMidBaselinePos.x;
  const float length = std::hypot(run, rise);
  const float angle = std::acos(length > 0.00001f ? run / length : 0) * AngleMultiplier;
  // The arc cosine has no sign, so the rise decides: a slope falling at about 45 degrees becomes
  // about 315.
  return engine::Matrix4::Moved({0, height + textYOffset, 0}) *
         engine::Matrix4::Turned({0, 0, rise > 0 ? angle : 360 - angle});
}

}  // namespace ui
