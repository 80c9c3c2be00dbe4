/*
 * Offers the one call that registers the ads' scene components.
 */
#pragma once

namespace engine {
class ComponentTypes;
}

namespace ads {

void RegisterComponents(engine::ComponentTypes& types);

}  // namespace ads
