/*
 * Declares the one call that enters the menu components into ComponentTypes.
 */
#pragma once

namespace engine {
class ComponentTypes;
}

namespace meta {

void RegisterMenus(engine::ComponentTypes& types);

}  // namespace meta
