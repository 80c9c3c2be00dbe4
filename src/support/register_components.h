/*
 * Declares the call that adds the support components to the engine's types.
 */
#pragma once

namespace engine {
class ComponentTypes;
}

namespace support {

void RegisterComponents(engine::ComponentTypes& types);

}  // namespace support
