#pragma once
#include <vector>

#include "base/event.h"
#include "engine/ui/selectable.h"

namespace engine {

class ToggleGroup;

// On or off.
class Toggle : public Selectable, public IClickHandler {
 public:
  bool isOn = false;  // change it by SetOn
  // What is there only while it is on, and only while it is off.
  Ref<SceneObject> shownOn;
  Ref<SceneObject> shownOff;
  Ref<ToggleGroup> group;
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
BOOST_DESCRIBE_STRUCT(Toggle, (Selectable), (isOn, shownOn, shownOff, group, changed))

// Of all toggles that name it, one is on.
class ToggleGroup : public Component {
 public:
  bool allowsNone = false;

  std::vector<Ref<Toggle>> Toggles() const;
  Toggle* Chosen() const;
};
BOOST_DESCRIBE_STRUCT(ToggleGroup, (Component), (allowsNone))

}  // namespace engine
