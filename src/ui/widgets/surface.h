#pragma once
#include "engine/ui/picture.h"

namespace ui {

// A picture with a face for each state of a widget. What it has no face for looks as usual.
class Surface : public engine::Picture {
 public:
  engine::SpritePtr pressed;
  engine::SpritePtr suggested;
  engine::SpritePtr chosen;
  engine::SpritePtr disabled;

  // The later ones hide the earlier. Clips move them.
  bool isPressed = false;
  bool isSuggested = false;
  bool isChosen = false;
  float disabledAmount = 0;  // from 0 to 1: this face comes by itself, in each turn, and so it fades

  void Draw(engine::Painter& painter, engine::Color shade) override;
};
BOOST_DESCRIBE_STRUCT(Surface, (engine::Picture),
                      (pressed, suggested, chosen, disabled, isPressed, isSuggested, isChosen, disabledAmount))

}  // namespace ui
