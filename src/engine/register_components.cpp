#include "engine/register_components.h"

#include "engine/scene/component_types.h"
#include "engine/space/box_collider.h"
#include "engine/space/sorting.h"
#include "engine/space/sprite_renderer.h"

namespace engine {

void RegisterComponents(ComponentTypes& types) {
  types.Add<BoxCollider>("engine.BoxCollider");
  types.Add<SortingGroup>("engine.SortingGroup");
  types.Add<SpriteRenderer>("engine.SpriteRenderer");
}

}  // namespace engine
