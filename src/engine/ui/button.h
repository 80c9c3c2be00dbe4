#pragma once
#include "base/event.h"
#include "engine/ui/selectable.h"

namespace engine {

class Button : public Selectable, public IClickHandler {
 public:
  base::Event<> clicked;

  // As if the player had tapped it.
  void Click() {
    if (IsRunning() && IsInteractable()) clicked();
  }
  void PointerClicked(const PointerEvent&) override { Click(); }
};
BOOST_DESCRIBE_STRUCT(Button, (Selectable), (clicked))

}  // namespace engine
