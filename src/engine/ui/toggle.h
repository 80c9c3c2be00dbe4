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
  Ref<Graphic> mark;  // shown while it is on
  Ref<ToggleGroup> group;
  base::Event<bool> changed;

  void SetOn(bool on);
  // Nobody is told.
  void SetOnSilently(bool on);
  void PointerClicked(const PointerEvent&) override;

 protected:
  void Enabled() override;

 private:
  void ShowMark();
};
BOOST_DESCRIBE_STRUCT(Toggle, (Selectable), (isOn, mark, group, changed))

// Of all toggles that name it, one is on.
class ToggleGroup : public Component {
 public:
  bool allowsNone = false;

  std::vector<Ref<Toggle>> Toggles() const;
  Toggle* Chosen() const;
};
BOOST_DESCRIBE_STRUCT(ToggleGroup, (Component), (allowsNone))

}  // namespace engine
