/*
 * Declares the function that registers the module's components with the engine.
 */
#pragma once

namespace engine {
class ComponentTypes;
}

namespace device {

void RegisterComponents(engine::ComponentTypes& types);

}  // namespace device
