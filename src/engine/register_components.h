#pragma once

namespace engine {

class ComponentTypes;

// Everything in this room that a template can name.
void RegisterComponents(ComponentTypes& types);

}  // namespace engine
