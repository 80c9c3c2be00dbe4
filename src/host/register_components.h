#pragma once

namespace engine {
class ComponentTypes;
}

namespace host {

// Everything in all rooms that a template can name.
void RegisterComponents(engine::ComponentTypes& types);

}  // namespace host
