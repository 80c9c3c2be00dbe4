#pragma once

namespace engine {
class ComponentTypes;
}

namespace table {

// Everything in this room that a template can name.
void RegisterComponents(engine::ComponentTypes& types);

}  // namespace table
