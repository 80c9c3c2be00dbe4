/*
 * Turns control points into a cubic curve and then into a line of evenly spaced points. Each
 * change of the control points ends in Bake, which samples the segments, measures them, lays out
 * bakedPoints_ and raises onChanged. Positions along the path are then read from the baked points,
 * as an offset where 0 is the start and 1 the end by length, not by the curve's own parameter.
 */
#include "ui/paths/bezier_path.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace ui::techart {

using engine::Vector3;

namespace {

constexpr float nothing = std::numeric_limits<float>::min();

// So far along a line of points; its last point if it isn't that long.
Vector3 PointAt(const BezierPath::Points& points, float distance) {
  // With points at 0, 3 and 7 and a distance of 5, the first piece uses up 3, and the other 2 are
  // half of the second piece: 5.
  if (points.size() < 2) return {};
  for (std::size_t i = 1; i < points.size(); ++i) {
    const float piece = Distance(points[i - 1], points[i]);
    // A piece without length is answered with its first point, which avoids a division by zero.
    if (piece >= distance)
      return piece > 0 ? Lerp(points[i - 1], points[i], std::clamp(distance / piece, 0.f, 1.f)) : points[i - 1];
    distance -= piece;
  }
  return points.back();
}

}  // namespace

// ---- The curve

void BezierPath::AddPoint(const ControlPoint& point) {
  controlPoints_.push_back(point);
  Bake();
}

void BezierPath::SetPoints(const Points& positions, const Points& inHandles, const Points& outHandles) {
  controlPoints_.clear();
  // Lists of different lengths leave the path empty.
  if (positions.size() == inHandles.size() && positions.size() == outHandles.size())
    for (std::size_t i = 0; i < positions.size(); ++i)
      controlPoints_.push_back({positions[i], inHandles[i], outHandles[i]});
  Bake();
}

void BezierPath::Clear() {
  controlPoints_.clear();
  Bake();
}

Vector3 BezierPath::PointOf(std::size_t segment, int sample) const {
  // The handles are positions like the points themselves, not offsets from them. The segment needs
  // a control point after it.
  const auto &from = controlPoints_[segment], &to = controlPoints_[segment + 1];
  return GetBezierInterpolatedPoint(from.position, from.outHandle, to.inHandle, to.position,
                                    float(sample) / float(detail));
}

void BezierPath::Bake() {
  Points samples;
  // Later segments begin at sample 1, as their sample 0 is the end of the one before. The sum on
  // the left of the comparison keeps an empty path from wrapping around below zero.
  for (std::size_t segment = 0; segment + 1 < controlPoints_.size(); ++segment)
    for (int i = segment == 0 ? 0 : 1; i <= detail; ++i) samples.push_back(PointOf(segment, i));
  length_ = GetLengthBetweenControlPoints(0, int(controlPoints_.size()) - 1);

  bakedPoints_.clear();
  if (length_ >= nothing) {
    // A length of 2 with 100 pixels per unit and an interval of 5 gives 40 pieces, so 41 points.
    // Rounding up makes the pieces at most one interval long.
    const int pieces = int(std::ceil(length_ * float(pixelsPerUnit) / bakeInterval));
    for (int i = 0; i <= pieces; ++i)
      bakedPoints_.push_back(PointAt(samples, length_ * (float(i) * (1 / float(pieces)))));
  }
  onChanged();
}

// ---- The line

Vector3 BezierPath::Interpolate(float offset) const { return PointAt(bakedPoints_, length_ * offset); }

BezierPath::Points BezierPath::GetBakedPoints(float start, float end) const {
  if (start == 0 && end == 1) return bakedPoints_;
  // The absolute value allows an end before the start; the points then run backwards.
  const int pieces = int(std::ceil(std::abs(end - start) * length_ * float(pixelsPerUnit) / bakeInterval));
  if (pieces == 0) return {Interpolate((start + end) / 2)};
  const float height = GetBounds().size.y;
  Points part;
  for (int i = 0; i <= pieces; ++i) {
    const float offset = engine::Lerp(start, end, float(i) / float(pieces));
    if (offset >= 0 && offset <= 1) {
      part.push_back(Interpolate(offset));
    } else {
      // Outside 0 to 1 the path repeats, moved by its height for each round. Offset 1.25 is the
      // point at 0.25 one height up; offset -0.25 is the point at 0.75 one height down.
      const float rounds = offset < 0 ? -std::ceil(-offset) : std::floor(offset);
      part.push_back(Interpolate(offset - std::floor(offset)) + Vector3(0, height * rounds));
    }
  }
  return part;
}

engine::Box BezierPath::GetBounds() const {
  Vector3 low, high;
  for (const auto& point : bakedPoints_) {
    low = {std::min(low.x, point.x), std::min(low.y, point.y), std::min(low.z, point.z)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y), std::max(high.z, point.z)};
  }
  return {(low + high) / 2, high - low};
}

int BezierPath::GetClosestBakedPointIndex(Vector3 point) const {
  // Squared distances order the points just as distances would, without a root.
  const auto away = [&](const Vector3& baked) { return Dot(baked - point, baked - point); };
  const auto closest = std::ranges::min_element(bakedPoints_, {}, away);
  return closest == bakedPoints_.end() ? -1 : int(closest - bakedPoints_.begin());
}

float BezierPath::GetClosestOffset(Vector3 point) const {
  if (bakedPoints_.size() < 2) return 0;
  const int closest = GetClosestBakedPointIndex(point), last = int(bakedPoints_.size()) - 1;
  const Vector3 from = bakedPoints_[closest];
  // Index over last index is the offset only because Bake spaces the points evenly.
  const float offset = float(closest) / float(last);

  // Which neighbour lies more in the direction of the point, if one does at all.
  const auto likeness = [&](int neighbour) {
    // The lowest possible likeness, so at an end of the path the neighbour that exists is
    // preferred.
    if (neighbour < 0 || neighbour > last) return -1.f;
    return Dot(Normalized(point - from), Normalized(bakedPoints_[neighbour] - from));
  };
  const int side = likeness(closest + 1) > likeness(closest - 1) ? 1 : -1;
  // Both neighbours lie away from the point, so the baked point itself is the answer.
  if (likeness(closest + side) < 0) return offset;
  const Vector3 projected = GetProjectedPoint(from, bakedPoints_[closest + side], point);
  // With 40 pieces on a length of 2, closest 10 and a projection 0.02 towards 11, this gives 0.25
  // + 0.02 / 2 = 0.26.
  return offset + float(side) * Distance(from, projected) / length_;
}

// ---- Between two control points

float BezierPath::GetLengthBetweenControlPoints(int from, int to) const {
  float length = 0;
  // Both ends are held to the control points there are; if none lie between them, the length is 0.
  for (int segment = std::max(from, 0); segment < std::min(to, int(controlPoints_.size()) - 1); ++segment)
    for (int i = 0; i < detail; ++i) length += Distance(PointOf(segment, i), PointOf(segment, i + 1));
  return length;
}

Vector3 BezierPath::InterpolateBetweenControlPoints(int from, int to, float offset) const {
  if (controlPoints_.empty()) return {};
  if (from >= int(controlPoints_.size()) - 1) return controlPoints_.back().position;
  // With segments of length 3 and 5, halfway from point 1 to point 2 is 3 + 2.5 = 5.5 along the
  // line.
  return PointAt(bakedPoints_,
                 GetLengthBetweenControlPoints(0, from) + GetLengthBetweenControlPoints(from, to) * offset);
}

// ---- Arithmetic

Vector3 BezierPath::GetBezierInterpolatedPoint(Vector3 from, Vector3 outHandle, Vector3 inHandle, Vector3 to, float t) {
  // The four weights add up to 1; at t = 0.5 they are 1/8, 3/8, 3/8 and 1/8.
  const float u = 1 - t;
  return from * (u * u * u) + outHandle * (3 * u * u * t) + inHandle * (3 * u * t * t) + to * (t * t * t);
}

Vector3 BezierPath::GetProjectedPoint(Vector3 from, Vector3 to, Vector3 point) {
  const Vector3 way = to - from;
  const float square = Dot(way.XY(), way.XY());
  // The result isn't held between the two ends. In the plane, (1, 3) on the way from (0, 0) to (4,
  // 0) gives 4 / 16, so (1, 0). A way without extent in x and y gives its start.
  return square < nothing ? from : from + way * (Dot(point - from, way) / square);
}

}  // namespace ui::techart
