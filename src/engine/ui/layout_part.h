#pragma once
#include <boost/container_hash/hash.hpp>
#include <cstddef>

#include "engine/math.h"

namespace engine {

enum class Axis { Horizontal, Vertical };

constexpr float Along(Vector2 size, Axis axis) { return axis == Axis::Horizontal ? size.x : size.y; }

// How long something would like to be along an axis. Below zero it has no opinion.
struct Wish {
  float min = -1;
  float preferred = -1;
  float flexible = -1;  // its share of the space that is left over

  bool IsAny() const { return min >= 0 || preferred >= 0 || flexible >= 0; }
};

template <class... Values>
std::size_t HashOf(const Values&... values) {
  std::size_t hash = 0;
  (boost::hash_combine(hash, values), ...);
  return hash;
}

// A component that has a say in the size or the place of its object. Layouts are made again when the inputs of any of
// their parts change.
class LayoutPart {
 public:
  virtual ~LayoutPart() = default;
  virtual Wish WishAlong(Axis) { return {}; }
  virtual std::size_t LayoutInputs() const = 0;

 private:
  friend class LayoutQueue;
  std::size_t seenInputs_ = 0;
};

}  // namespace engine
