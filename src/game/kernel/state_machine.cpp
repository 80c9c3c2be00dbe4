/*
 * Keeps states by their dynamic type and runs the switches between them.
 */
#include "game/kernel/state_machine.h"

#include "game/kernel/game.h"

namespace game {

void StateMachine::Register(std::shared_ptr<IState> state) {
  IState& registered = *state;
  states_.try_emplace(typeid(registered), std::move(state));
}

void StateMachine::SwitchTo(std::type_index type) {
  auto found = states_.find(type);
  if (found == states_.end()) return;
  // OnExit or OnEnter may drop the game's last owner, and this machine with it.
  auto alive = game_.KeepAlive();
  if (current_) current_->OnExit();
  // Set before OnEnter, so that a switch made in there exits this state.
  current_ = found->second.get();
  current_->OnEnter();
}

}  // namespace game
