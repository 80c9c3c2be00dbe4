/*
 * Sends a click to one of two events, depending on whether the button is interactive, so that
 * listeners can also respond to clicks on a disabled one.
 */
#pragma once
#include "ui/stagework/visual_component.h"

namespace ui::stagework {

class Button : public PressableComponent, public IClickable {
 public:
  base::Event<IClickable&> clickedNonInteractive;

  void Click() override { (IsInteractive() ? clicked : clickedNonInteractive)(*this); }
};
BOOST_DESCRIBE_STRUCT(Button, (PressableComponent), (clicked, clickedNonInteractive))

}  // namespace ui::stagework
