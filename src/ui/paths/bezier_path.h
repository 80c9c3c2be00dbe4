#pragma once
#include <vector>

#include "base/event.h"
#include "engine/math.h"

namespace ui::techart {

// A chain of cubic curves through points. Baked, it is a line of points equally far apart, so that an offset, 0 at the
// beginning and 1 at the end, moves along it at an even pace.
class BezierPath {
 public:
  using Points = std::vector<engine::Vector3>;
  // The handles are places, not directions.
  struct ControlPoint {
    engine::Vector3 position;
    engine::Vector3 inHandle;
    engine::Vector3 outHandle;
  };

  int pixelsPerUnit = 100;
  float bakeInterval = 16;  // between two baked points at most, in pixels
  int detail = 64;          // samples of each curve, by which its length is measured
  base::Event<> onChanged;  // it was baked

  // ---- The curve. Each of these bakes it.
  void AddPoint(const ControlPoint& point);
  // Lists of different lengths make an empty path.
  void SetPoints(const Points& positions, const Points& inHandles, const Points& outHandles);
  void Clear();
  void Bake();

  // ---- The line
  float Length() const { return length_; }
  const Points& BakedPoints() const { return bakedPoints_; }
  engine::Vector3 Interpolate(float offset) const;
  // A part of it. Beyond its ends the path begins anew, each time higher or lower by its own height.
  Points GetBakedPoints(float start, float end) const;
  // With the origin in it.
  engine::Box GetBounds() const;
  // -1 if there are none.
  int GetClosestBakedPointIndex(engine::Vector3 point) const;
  float GetClosestOffset(engine::Vector3 point) const;

  // ---- Between two control points
  float GetLengthBetweenControlPoints(int from, int to) const;
  engine::Vector3 InterpolateBetweenControlPoints(int from, int to, float offset) const;

  // ---- Arithmetic
  static engine::Vector3 GetBezierInterpolatedPoint(engine::Vector3 from, engine::Vector3 outHandle,
                                                    engine::Vector3 inHandle, engine::Vector3 to, float t);
  // On the endless line through two points.
  static engine::Vector3 GetProjectedPoint(engine::Vector3 from, engine::Vector3 to, engine::Vector3 point);

 private:
  engine::Vector3 PointOf(std::size_t segment, int sample) const;

  std::vector<ControlPoint> controlPoints_;
  Points bakedPoints_;
  float length_ = 0;
};

}  // namespace ui::techart
