#pragma once
#include "game/kernel/interfaces.h"

namespace table {

// Who shows a game on its screen. Whoever runs the game registers it there, as a view and as a handler of all results:
//
//   game.Register(logic);
//   game.actions.RegisterHandler(logic);
class IViewLogic : public virtual game::IView {
 public:
  // There is a table.
  virtual bool IsAlive() const = 0;
  // Leaves the game, wherever it is.
  virtual void Release() = 0;
};

template <class TLogic, class TCommand>
class TakesCommand : public game::ICommandHandler<TCommand> {
 public:
  void OnCommand(const TCommand& command) override { static_cast<TLogic&>(*this).Take(command); }
};

// Hears all these commands, and hands each to the logic's `Take`: a template for those that only wait for their turn,
// with an overload for each of the others.
template <class TLogic, class... TCommand>
class TakesCommands : public TakesCommand<TLogic, TCommand>... {
 public:
  using TakesCommand<TLogic, TCommand>::OnCommand...;
};

}  // namespace table
