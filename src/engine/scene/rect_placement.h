#pragma once
#include <boost/describe.hpp>

#include "engine/math.h"

namespace engine {

// How a rectangle of the interface hangs in the rectangle of its parent. Anchors and pivot are shares of width and
// height: (0, 0) is the lower left corner.
struct RectPlacement {
  Vector2 anchorMin{0.5f, 0.5f};
  Vector2 anchorMax{0.5f, 0.5f};
  Vector2 pivot{0.5f, 0.5f};
  Vector2 position{};      // of the pivot, from its place between the anchors
  Vector2 size{100, 100};  // what it is larger than the space between the anchors

  // Fills the parent but for these margins.
  static RectPlacement Filling(Edges margins = {}) {
    const Vector2 lower{margins.left, margins.bottom}, upper{margins.right, margins.top};
    return {{0, 0}, {1, 1}, {0.5f, 0.5f}, (lower - upper) / 2, -(lower + upper)};
  }

  Vector2 SizeIn(Rect parent) const { return parent.Size() * (anchorMax - anchorMin) + size; }
  Vector2 PivotIn(Rect parent) const { return parent.At(anchorMin + (anchorMax - anchorMin) * pivot) + position; }

  friend bool operator==(const RectPlacement&, const RectPlacement&) = default;
};
BOOST_DESCRIBE_STRUCT(RectPlacement, (), (anchorMin, anchorMax, pivot, position, size))

}  // namespace engine
