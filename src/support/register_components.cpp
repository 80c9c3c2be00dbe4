#include "support/register_components.h"

#include "engine/scene/component_types.h"

namespace support {

void RegisterComponents(engine::ComponentTypes&) {}

}  // namespace support
