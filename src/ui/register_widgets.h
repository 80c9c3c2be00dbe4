#pragma once

namespace engine {
class ComponentTypes;
}

namespace ui {

// The widgets among what this room has for templates.
void RegisterWidgets(engine::ComponentTypes& types);

}  // namespace ui
