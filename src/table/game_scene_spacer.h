#pragma once
#include "engine/math.h"
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

namespace table {

// The box around a rectangle of the interface.
engine::Box WorldBoundsOf(const engine::SceneObject& rect);

// Puts a thing in space where it covers a rectangle of the interface, as the player sees it. How far from the eye it is
// decides how large it looks.
class GameSceneSpacer : public engine::Component {
 public:
  engine::Vector3 pivot{0.5f, 0.5f, 0.5f};  // the point of the contents that lies on the pivot of the rectangle

  const engine::Ref<engine::SceneObject>& AlignTo() const { return canvasRect_; }
  void SetAlignTo(engine::Ref<engine::SceneObject> rect) { canvasRect_ = std::move(rect); }
  // Of the contents, from the object's position.
  const engine::Box& Bounds() const { return bounds_; }
  void SetBounds(engine::Box bounds) { bounds_ = bounds; }
  float Distance() const { return distance_; }
  void SetDistance(float distance) { distance_ = distance; }

  // The rectangle has moved or changed its size since the last update.
  bool IsDirty() const;
  // The distance at which the contents just fit the rectangle; 0 without one.
  float CalculateZScale() const;
  engine::Vector3 GetScenePosition(const engine::Box& bounds, float distance) const;
  void UpdatePosition();
  void UpdateSpacer();

 private:
  engine::Ref<engine::SceneObject> canvasRect_;
  engine::Box bounds_;
  float distance_ = 0;
  engine::Vector2 lastSize_;
  engine::Vector3 lastPosition_;
};
BOOST_DESCRIBE_STRUCT(GameSceneSpacer, (engine::Component), (pivot))

}  // namespace table
