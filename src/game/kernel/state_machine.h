#pragma once
#include <memory>
#include <typeindex>
#include <unordered_map>

#include "game/kernel/interfaces.h"

namespace game {

// One state per type; the first registered stays. A switch takes place within the call, also within another switch: the
// inner one runs whole before the outer one's OnEnter goes on.
class StateMachine {
 public:
  explicit StateMachine(Game& game) : game_(game) {}

  void Register(std::shared_ptr<IState> state);

  // To itself, too: exit, then enter. Nothing happens when there is no such state.
  template <class TState>
  void SwitchTo() {
    SwitchTo(typeid(TState));
  }
  void SwitchTo(std::type_index type);

  IState* Current() const { return current_; }

 private:
  Game& game_;
  std::unordered_map<std::type_index, std::shared_ptr<IState>> states_;
  IState* current_ = nullptr;
};

}  // namespace game
