/*
 * Holds the registry code that needs the whole Game or no template type.
 */
#include "game/kernel/registries.h"

#include "game/kernel/game.h"

namespace game {

std::shared_ptr<const void> Registry::KeepAlive() const { return game_.KeepAlive(); }

void ActionRegistry::Enable(std::type_index action) {
  auto found = actions_.find(action);
  // An entry may exist for its validator or handlers alone; without an action the count stays put.
  if (found != actions_.end() && found->second.action) ++found->second.enabled;
}

void ActionRegistry::DisablePlayerActions() {
  // Clears the whole count: after two Enables, one call here is enough.
  for (auto& [type, entry] : actions_) entry.enabled = 0;
}

void ActionRegistry::UnregisterHandler(Listener& handler) {
  for (auto& [type, entry] : actions_) entry.handlers.Remove(handler);
  handlers_.Remove(handler);
}

}  // namespace game
