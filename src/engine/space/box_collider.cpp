/*
 * Tests a ray against the running box colliders of a scene and collects the hits by distance.
 */
#include "engine/space/box_collider.h"

#include <algorithm>

#include "engine/scene/scene.h"

namespace engine {

namespace {

bool IsNearer(const RayHit& a, const RayHit& b) { return a.distance < b.distance; }

}  // namespace

Box BoxCollider::WorldBounds() const { return Box{center, size}.Transformed(Object().ToWorld()); }

std::vector<RayHit> CastRay(Scene& scene, const Ray& ray, unsigned layerMask, float reach) {
  std::vector<RayHit> hits;
  for (auto* collider : scene.Running<BoxCollider>()) {
    // The shift comes before the &: layer 3 with mask 8 gives 8 >> 3 & 1, which is 1, so it is
    // tested.
    if (!(layerMask >> collider->layer & 1) || !collider->HasStarted()) continue;
    const auto toObject = collider->Object().ToWorld().Inverse();
    // The direction keeps its scale, so that distances are those of the world.
    const Ray inside{toObject.Point(ray.origin), toObject.Direction(ray.direction)};
    const auto distance = Hit(inside, Box{collider->center, collider->size});
    if (!distance || *distance > reach) continue;
    const RayHit hit{collider, *distance};
    // upper_bound puts a hit behind those equally far away, so ties keep the order in which the
    // scene lists them.
    hits.insert(std::upper_bound(hits.begin(), hits.end(), hit, IsNearer), hit);
  }
  return hits;
}

}  // namespace engine
