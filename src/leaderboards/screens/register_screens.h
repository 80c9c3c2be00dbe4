/*
 * Declares the one call that registers the leaderboard screens' components.
 */
#pragma once

namespace engine {
class ComponentTypes;
}

namespace leaderboards {

void RegisterScreens(engine::ComponentTypes& types);

}  // namespace leaderboards
