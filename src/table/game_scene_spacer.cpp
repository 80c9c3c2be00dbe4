/*
 * Keeps an object in space over a rectangle of the interface, for a camera with perspective.
 * CalculateZScale finds the distance at which the contents fit, the owner sets it, and
 * UpdateSpacer moves the object and remembers the rectangle for IsDirty.
 */
#include "table/game_scene_spacer.h"

#include <algorithm>

#include "engine/space/camera.h"

namespace table {

using engine::Box;
using engine::Camera;
using engine::Vector2;
using engine::Vector3;

namespace {

// Moves too small to be seen.
constexpr float still = 1e-10f;

}  // namespace

Box WorldBoundsOf(const engine::SceneObject& rect) {
  const auto corners = rect.WorldCorners();
  const Vector3 diagonal = corners[2] - corners[0];
  return {(corners[0] + corners[2]) / 2, {std::abs(diagonal.x), std::abs(diagonal.y), std::abs(diagonal.z)}};
}

bool GameSceneSpacer::IsDirty() const {
  if (!canvasRect_) return false;
  const auto moved = canvasRect_->WorldPosition() - lastPosition_;
  const auto grown = WorldBoundsOf(*canvasRect_).size.XY() - lastSize_;
  // Squared lengths are compared, so the limit of 1e-10 stands for a move of 1e-5.
  return Dot(moved, moved) >= still || Dot(grown, grown) >= still;
}

float GameSceneSpacer::CalculateZScale() const {
  if (!canvasRect_) return 0;
  const auto area = WorldBoundsOf(*canvasRect_);
  if (area.size.x <= 0 || area.size.y <= 0) return 0;
  // Contents 2 wide over a rectangle 4 wide at depth 10 fit at 2 / 4 * 10 = 5. The larger ratio
  // wins, so neither side sticks out.
  const float fit = std::max(bounds_.size.x / area.size.x, bounds_.size.y / area.size.y);
  return std::clamp(fit * (area.center.z - Camera::position.z), Camera::near, Camera::far);
}

Vector3 GameSceneSpacer::GetScenePosition(const Box& bounds, float distance) const {
  if (!canvasRect_) return {};
  const auto area = WorldBoundsOf(*canvasRect_);
  // The rectangle as it looks at that distance.
  const float scale = distance / (area.center.z - Camera::position.z);
  const auto center = Camera::position + (area.center - Camera::position) * scale;
  const auto size = area.size.XY() * scale;
  const auto onRect = center.XY() + size * (canvasRect_->RectInParent().pivot - Vector2(0.5f, 0.5f));
  // With a pivot of 0 and a width of 2 this adds 1, which brings the left edge onto the point.
  const auto ownPivot = bounds.size * (Vector3(0.5f, 0.5f, 0.5f) - pivot) - bounds.center;
  return Vector3(onRect, center.z) + ownPivot;
}

void GameSceneSpacer::UpdatePosition() { Object().SetWorldPosition(GetScenePosition(bounds_, distance_)); }

// UpdatePosition alone doesn't store the rectangle, so IsDirty would stay true after it.
void GameSceneSpacer::UpdateSpacer() {
  UpdatePosition();
  if (!canvasRect_) return;
  lastPosition_ = canvasRect_->WorldPosition();
  lastSize_ = WorldBoundsOf(*canvasRect_).size.XY();
}

}  // namespace table
