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

}  // namespace table
