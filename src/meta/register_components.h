/*
 * Declares the registration entry point, needing just a forward declaration of ComponentTypes.
 */
#pragma once

namespace engine {
class ComponentTypes;
}

namespace meta {

void RegisterComponents(engine::ComponentTypes& types);

}  // namespace meta
