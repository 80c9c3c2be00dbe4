/*
 * Draws a sprite around the origin of its object, through the camera's projection.
 */
#include "engine/space/sprite_renderer.h"

#include "engine/scene/scene_object.h"
#include "engine/space/camera.h"

namespace engine {

Vector2 SpriteRenderer::BodySize() const {
  // Only 0 x 0 means as drawn.
  if (size != Vector2()) return size;
  return sprite ? sprite->BodySize() / canvasUnits : Vector2();
}

void SpriteRenderer::Draw(Painter& painter, const Camera& camera) {
  if (!sprite || color.a <= 0) return;
  const float unit = 1 / canvasUnits;
  // The rectangle is in canvas units: a body 2 wide is drawn as 200 and scaled back by 1/100.
  const auto toObject = Matrix4::Scaled({mirrored ? -unit : unit, unit, unit});
  painter.SetTransform(camera.ProjectionToScreen() * Object().ToWorld() * toObject);
  painter.Draw(*sprite, Rect::Around({}, BodySize() * canvasUnits), color, blend);
}

}  // namespace engine
