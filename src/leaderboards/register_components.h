/*
 * Declares the function that registers the leaderboard components with the engine.
 */
#pragma once

namespace engine {
class ComponentTypes;
}

namespace leaderboards {

void RegisterComponents(engine::ComponentTypes& types);

}  // namespace leaderboards
