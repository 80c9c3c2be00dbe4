#pragma once
#include <limits>
#include <vector>

#include "engine/math.h"
#include "engine/scene/component.h"

namespace engine {

// A box that a finger can hit in space.
class BoxCollider : public Component {
 public:
  Vector3 center;
  Vector3 size{1, 1, 0};
  int layer = 0;  // 0 to 31; a mask picks some of them

  Box WorldBounds() const;
};
BOOST_DESCRIBE_STRUCT(BoxCollider, (Component), (center, size, layer))

struct RayHit {
  BoxCollider* collider;
  float distance;
};

// Everything that the ray meets, the nearest first.
std::vector<RayHit> CastRay(Scene& scene, const Ray& ray, unsigned layerMask = ~0u,
                            float reach = std::numeric_limits<float>::max());

}  // namespace engine
