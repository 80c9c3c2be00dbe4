#pragma once
#include <memory>

#include "table/logic/view_logic.h"
#include "table/screen/game_screen_intent.h"
#include "ui/screens/ui_screen.h"

namespace table {

// The screen on which one game is played, from its first card to the next game.
class GameScreen : public ui::UIScreen<std::shared_ptr<GameScreenIntent>> {
 public:
  // From OnScreenLoading on, so from the moment the screen has been pushed.
  virtual IViewLogic& Logic() const = 0;
  BOOST_DESCRIBE_CLASS(GameScreen, (ui::UIScreen<std::shared_ptr<GameScreenIntent>>), (), (), ())
};

}  // namespace table
