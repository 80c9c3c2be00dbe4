/*
 * Declares the registration without pulling in the engine's or the components' headers.
 */
#pragma once

namespace engine {
class ComponentTypes;
}

namespace sdk {

void RegisterComponents(engine::ComponentTypes& types);

}  // namespace sdk
