/*
 * Turns the markers' places and handles into a baked curve and puts the target on it. A marker
 * that moves or gets a new handle fires its event, and the whole path is baked again. The target
 * is placed after each bake and again on every update, so a changed `time` needs no event.
 */
#include "ui/paths/follow_path.h"

namespace ui::techart {

// ---- Markers

void UIFollowPathControlPoint::SetInHandle(engine::Vector3 handle) {
  inHandle = handle;
  outHandle = -handle;
  onChanged();
}

BezierPath::ControlPoint UIFollowPathControlPoint::Point() const {
  const auto position = Object().WorldPosition();
  return {position, position + inHandle, position + outHandle};
}

void UIFollowPathControlPoint::LateUpdate() {
  constexpr float tooLittle = 1e-5f;
  const auto position = Object().WorldPosition();
  // Measured from the last reported place, not from the last frame, so a slow drift adds up until
  // it is reported.
  if (Distance(position, reportedPosition_) < tooLittle) return;
  reportedPosition_ = position;
  onChanged();
}

// ---- The path

void UIFollowPath::Enabled() {
  for (const auto& marker : controlPoints)
    if (marker) changes_.push_back(marker->onChanged.Subscribe([this] { UpdatePath(); }));
  UpdatePath();
}

void UIFollowPath::UpdatePath() {
  BezierPath::Points positions, inHandles, outHandles;
  for (const auto& marker : controlPoints) {
    // Empty references are skipped, so the path's indices count only the markers that are set: in
    // {A, none, B}, B has index 1.
    if (!marker) continue;
    const auto point = marker->Point();
    positions.push_back(point.position);
    inHandles.push_back(point.inHandle);
    outHandles.push_back(point.outHandle);
  }
  path_.pixelsPerUnit = pixelsPerUnit;
  path_.SetPoints(positions, inHandles, outHandles);
  UpdateTarget();
}

void UIFollowPath::SetTarget(engine::SceneObject& moved) {
  target = &moved;
  UpdateTarget();
}

void UIFollowPath::UpdateTarget() {
  if (!target || controlPoints.empty()) return;
  target->SetWorldPosition(mode == FollowMode::FullLength
                               ? path_.Interpolate(time)
                               : path_.InterpolateBetweenControlPoints(startPointIndex, endPointIndex, time));
}

}  // namespace ui::techart
