#pragma once
#include "base/event.h"
#include "engine/ui/selectable.h"

namespace engine {

// On or off.
class Toggle : public Selectable, public IClickHandler {
 public:
  bool isOn = false;  // change it by SetOn
  // What is there only while it is on, and only while it is off.
  Ref<SceneObject> shownOn;
  Ref<SceneObject> shownOff;
  base::Event<bool> changed;

  void SetOn(bool on);
  // Nobody is told.
  void SetOnSilently(bool on);
  void PointerClicked(const PointerEvent&) override;

 protected:
  void Enabled() override;

 private:
  void ShowChoice();
};
BOOST_DESCRIBE_STRUCT(Toggle, (Selectable), (isOn, shownOn, shownOff, changed))

}  // namespace engine
