/*
 * Declares the one call that registers the campaign components.
 */
#pragma once

namespace engine {
class ComponentTypes;
}

namespace campaigns {

void RegisterComponents(engine::ComponentTypes& types);

}  // namespace campaigns
