#pragma once
#include "engine/math.h"

namespace engine {

// Canvas units to one unit of the world.
inline constexpr float canvasUnits = 100;

// The one perspective view of the world. The plane z = 0 is the canvas, and a point of the screen is a point of the
// canvas, counted from its lower left corner.
class Camera {
 public:
  static constexpr Vector3 position{0, 0, -40};
  static constexpr float near = 1, far = 200;
  Color background = black;

  // The size that a canvas has on a display of so many pixels: never smaller than 1080 x 1920.
  static Vector2 CanvasFor(Vector2 pixels);

  Vector2 ScreenSize() const { return screen_; }
  // True if it has changed.
  bool SetScreenSize(Vector2 size);

  // For the painter: together with its own place in the world, this leads a thing to the screen.
  const Matrix4& ProjectionToScreen() const { return toScreen_; }
  // x and y on the screen, z the depth counted from the camera.
  Vector3 ToScreen(Vector3 world) const;
  Vector3 ToWorld(Vector3 screen) const;
  Ray RayThrough(Vector2 screen) const;

 private:
  Vector2 screen_;
  Matrix4 toScreen_;
};

}  // namespace engine
