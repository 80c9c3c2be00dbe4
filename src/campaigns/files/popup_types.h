#pragma once

namespace engine {
class ComponentTypes;
}

namespace campaigns {

// What the popups of a download may be made of: nothing that could open a screen of the game.
const engine::ComponentTypes& PopupTypes();

}  // namespace campaigns
