/*
 * Leads points from the world to the screen and back. SetScreenSize has to come first: it builds
 * the matrix for ToScreen and keeps the size from which ToWorld and RayThrough count.
 */
#include "engine/space/camera.h"

#include <algorithm>

namespace engine {

Vector2 Camera::CanvasFor(Vector2 pixels) {
  constexpr Vector2 least{1080, 1920};
  if (pixels.x <= 0 || pixels.y <= 0) return least;
  // Compares the proportions without dividing: 540 x 1200 is narrower than 1080 x 1920 and gives
  // 1080 x 2400.
  const bool isNarrow = pixels.x * least.y < pixels.y * least.x;
  return isNarrow ? Vector2{least.x, least.x * pixels.y / pixels.x} : Vector2{least.y * pixels.x / pixels.y, least.y};
}

bool Camera::SetScreenSize(Vector2 size) {
  if (size == screen_) return false;
  screen_ = size;
  const float fieldOfView = 2 * Degrees(std::atan(size.y / 2 / canvasUnits / -position.z));
  toScreen_ = Matrix4::Moved(size / 2) * Matrix4::Scaled({size.x / 2, size.y / 2, 1}) *
              Matrix4::Perspective(fieldOfView, size.x / size.y, near, far) * Matrix4::Moved(-position);
  return true;
}

Vector3 Camera::ToScreen(Vector3 world) const { return {toScreen_.Project(world).XY(), world.z - position.z}; }

Vector3 Camera::ToWorld(Vector3 screen) const {
  const auto onCanvas = (screen.XY() - screen_ / 2) / canvasUnits;
  // A depth of 40 ends on the plane z = 0; 20 halves the way, sideways as well.
  return position + Vector3(onCanvas, -position.z) * (screen.z / -position.z);
}

Ray Camera::RayThrough(Vector2 screen) const {
  return {position, Normalized(ToWorld({screen, -position.z}) - position)};
}

}  // namespace engine
