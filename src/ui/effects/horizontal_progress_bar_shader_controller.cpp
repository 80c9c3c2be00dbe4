/*
 * Builds the bar as a mesh of triangles and paints it in one call. Draw adds outlines from the
 * edge inwards, each with its own alpha, then either fills the last one or ends with a second soft
 * edge around an open middle. The outlines all have the same number of points in the same order,
 * so neighbours can be joined by index alone.
 */
#include "ui/effects/horizontal_progress_bar_shader_controller.h"

#include <algorithm>
#include <array>
#include <vector>

#include "engine/engine.h"

namespace ui {

using engine::Vector2;

namespace {

// Nested outlines of a rectangle with round corners; what lies between two of them runs from one alpha to the other.
class Rings {
 public:
  Rings(engine::Rect area, const CornerRadii& radii, const engine::Sprite& texture, engine::Color color)
      : area_(area), radii_(radii), texture_(texture), color_(color) {}

  void Add(float inset, float alpha) {
    // Where the previous outline begins, worked out before new points are appended. It is negative
    // for the first outline, which has nothing to be joined to.
    const int before = int(corners_.size()) - PointsAround();
    for (int corner = 0; corner < 4; ++corner) AddCorner(corner, std::min(inset, Largest()), alpha);
    for (int i = 0; before >= 0 && i < PointsAround(); ++i) {
      const int from = before + i, to = before + (i + 1) % PointsAround();
      AddTriangle(from, to, to + PointsAround());
      AddTriangle(from, to + PointsAround(), from + PointsAround());
    }
  }

  // What lies within the last one.
  void Fill() {
    // A fan from one point covers the inside because the outline is convex.
    const int first = int(corners_.size()) - PointsAround();
    for (int i = 1; i + 1 < PointsAround(); ++i) AddTriangle(first, first + i, first + i + 1);
  }

  void Draw(engine::Painter& painter) const { painter.DrawTriangles(texture_, corners_, indices_); }

 private:
  static constexpr int mostSteps = 24;
  static constexpr float stepLength = 8;  // of an arc, in canvas units

  float Largest() const { return std::min(area_.width, area_.height) / 2; }
  // Depends on the rectangle and not on the actual radii, so that all outlines match point for
  // point. With a shorter side of 100 this is 50 * 1.6 / 8 = 10 steps, or 44 points around.
  int Steps() const { return std::clamp(int(Largest() * 1.6f / stepLength), 3, mostSteps); }
  int PointsAround() const { return 4 * (Steps() + 1); }

  void AddCorner(int corner, float inset, float alpha) {
    const std::array radii{radii_.lowerLeft, radii_.upperLeft, radii_.upperRight, radii_.lowerRight};
    const float radius = std::clamp(radii[std::size_t(corner)], 0.f, Largest());
    // The arc keeps its centre and shrinks until the inset passes the radius; then it is a single
    // point that moves inwards. Radius 10 gives reach 10 and rest 6 at inset 4, but 15 and 0 at
    // inset 15.
    const float reach = std::max(radius, inset), rest = std::max(radius - inset, 0.f);
    const bool isUpper = corner == 1 || corner == 2, isRight = corner >= 2;
    const Vector2 center{isRight ? area_.Max().x - reach : area_.x + reach,
                         isUpper ? area_.Max().y - reach : area_.y + reach};
    for (int step = 0; step <= Steps(); ++step) {
      // Corner 0 runs from 270 to 180 degrees, corner 1 from there to 90, so each arc ends facing
      // the side where the next begins.
      const float angle = engine::Radians(270 - 90 * (float(corner) + float(step) / float(Steps())));
      const auto point = center + Vector2{std::cos(angle), std::sin(angle)} * rest;
      const auto share = (point - area_.Min()) / area_.Size();
      corners_.push_back({point, texture_.place.At({share.x, 1 - share.y}), color_.WithAlpha(color_.a * alpha)});
    }
  }

  void AddTriangle(int a, int b, int c) { indices_.insert(indices_.end(), {a, b, c}); }

  engine::Rect area_;
  CornerRadii radii_;
  const engine::Sprite& texture_;
  engine::Color color_;
  std::vector<engine::Painter::Corner> corners_;
  std::vector<int> indices_;
};

}  // namespace

float HorizontalProgressBarShaderController::Outline() const {
  const auto size = Object().Size();
  // A solid bar counts as thick as its shorter side, which makes Draw take the filling branch.
  return isOutlineOnly ? std::max(outlineThickness, 1.f) : std::min(size.x, size.y);
}

void HorizontalProgressBarShaderController::Draw(engine::Painter& painter, engine::Color shade) {
  const auto area = Object().Area();
  if (!fillTexture && !plain_) plain_ = engine::Engine::Current().Graphics().Art().Get("white");
  const auto& texture = fillTexture ? *fillTexture : *plain_;
  if (area.IsEmpty() || !texture.texture) return;

  const float thickness = Outline(), soft = std::clamp(smoothness, 0.01f, thickness / 2);
  Rings rings(area, Roundness(), texture, color * shade);
  rings.Add(0, 0);
  rings.Add(soft, 1);
  // There is a hole only if both walls leave room for one. Thickness 4 and smoothness 1.5 put the
  // outlines at 0, 1.5, 2.5 and 4.
  if (2 * thickness < std::min(area.width, area.height)) {
    rings.Add(thickness - soft, 1);
    rings.Add(thickness, 0);
  } else {
    rings.Fill();
  }
  rings.Draw(painter);
}

}  // namespace ui
