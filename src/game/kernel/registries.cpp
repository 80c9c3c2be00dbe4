#include "game/kernel/registries.h"

#include "game/kernel/game.h"

namespace game {

void ActionRegistry::Enable(std::type_index action) {
  auto found = actions_.find(action);
  if (found != actions_.end() && found->second.action) ++found->second.enabled;
}

void ActionRegistry::DisablePlayerActions() {
  for (auto& [type, entry] : actions_) entry.enabled = 0;
}

void ActionRegistry::RegisterHandler(Listener& handler) { AddOnce(handlers_, handler); }

void ActionRegistry::UnregisterHandler(Listener& handler) {
  for (auto& [type, entry] : actions_) entry.handlers.Remove(handler);
  handlers_.Remove(handler);
}

void ActionRegistry::AddOnce(Listeners& handlers, Listener& handler) {
  if (!handlers.Contains(handler)) handlers.Add(handler);
}

std::shared_ptr<const void> ActionRegistry::KeepAlive() const { return game_.KeepAlive(); }
std::shared_ptr<const void> EventRegistry::KeepAlive() const { return game_.KeepAlive(); }
std::shared_ptr<const void> ViewRegistry::KeepAlive() const { return game_.KeepAlive(); }

}  // namespace game
