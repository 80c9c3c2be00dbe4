#include "debug/register_components.h"

#include "engine/scene/component_types.h"

namespace debug {

void RegisterComponents(engine::ComponentTypes&) {}

}  // namespace debug
