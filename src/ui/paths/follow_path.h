#pragma once
#include <vector>

#include "engine/scene/field_forms.h"
#include "ui/paths/bezier_path.h"

namespace ui::techart {

// Marks a point of a path and how the path comes to it and leaves it.
class UIFollowPathControlPoint : public engine::Component {
 public:
  engine::Vector3 inHandle{-1, 0, 0};  // from the marker
  engine::Vector3 outHandle{1, 0, 0};
  base::Event<> onChanged;

  // The path goes straight through the marker: the other handle follows.
  void SetInHandle(engine::Vector3 handle);
  void SetOutHandle(engine::Vector3 handle) { SetInHandle(-handle); }
  BezierPath::ControlPoint Point() const;

 protected:
  void LateUpdate() override;

 private:
  engine::Vector3 reportedPosition_;
};
BOOST_DESCRIBE_STRUCT(UIFollowPathControlPoint, (engine::Component), (inHandle, outHandle))

enum class FollowMode { FullLength, ClampedIndex };
BOOST_DESCRIBE_ENUM(FollowMode, FullLength, ClampedIndex)

// Keeps an object on a path through markers, wherever they move. Who animates it turns `time`.
class UIFollowPath : public engine::Component {
 public:
  int pixelsPerUnit = 100;  // as many as the canvas has in a unit of the world
  engine::Ref<engine::SceneObject> target;
  FollowMode mode = FollowMode::FullLength;
  int startPointIndex = 0;  // for ClampedIndex: the part of the path that counts
  int endPointIndex = 1;
  float time = 0;  // from 0 to 1
  std::vector<engine::Ref<UIFollowPathControlPoint>> controlPoints;

  // Moves it at once.
  void SetTarget(engine::SceneObject& moved);
  const BezierPath& Path() const { return path_; }

 protected:
  void Enabled() override;
  void Disabled() override { changes_.clear(); }
  void Update(float) override { UpdateTarget(); }

 private:
  void UpdatePath();
  void UpdateTarget();

  BezierPath path_;
  std::vector<base::Subscription> changes_;
};
BOOST_DESCRIBE_STRUCT(UIFollowPath, (engine::Component),
                      (pixelsPerUnit, target, mode, startPointIndex, endPointIndex, time, controlPoints))

}  // namespace ui::techart
