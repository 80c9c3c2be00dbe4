/*
 * Declares the call that makes the debug components known to the engine.
 */
#pragma once

namespace engine {
class ComponentTypes;
}

namespace debug {

void RegisterComponents(engine::ComponentTypes& types);

}  // namespace debug
