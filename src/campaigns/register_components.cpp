#include "campaigns/register_components.h"

#include "engine/scene/component_types.h"

namespace campaigns {

void RegisterComponents(engine::ComponentTypes&) {}

}  // namespace campaigns
