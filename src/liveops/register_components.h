/*
 * Lets a caller add this module's components to its type table.
 */
#pragma once

namespace engine {
class ComponentTypes;
}

namespace liveops {

void RegisterComponents(engine::ComponentTypes& types);

}  // namespace liveops
