/*
 * Declares how analytics adds its component types to the engine's.
 */
#pragma once

namespace engine {
class ComponentTypes;
}

namespace analytics {

void RegisterComponents(engine::ComponentTypes& types);

}  // namespace analytics
