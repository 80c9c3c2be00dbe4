#pragma once
#include "base/event.h"
#include "engine/ui/toggle.h"

namespace ui {

// A toggle that shows one object while it is on (`shownOn`) and another while it is off (`shownOff`).
using ToggleSwitch = engine::Toggle;

// A choice between a left tab and a right one; on means right.
class ToggleController : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> leftActiveTab;
  engine::Ref<engine::SceneObject> rightActiveTab;
  // Their colours follow the choice, if they are given.
  engine::Ref<engine::Graphic> leftLabel;
  engine::Ref<engine::Graphic> rightLabel;
  engine::Color chosenColor;
  engine::Color otherColor;
  base::Event<bool> toggled;

  // Nobody is told.
  void Init(bool isOn);
  void ToggleTab(bool isEnabled);
  bool IsOn() const { return isOn_; }
  void SetIsOn(bool isOn);

 protected:
  void Created() override { ShowTab(isOn_); }

 private:
  void ShowTab(bool isOn);

  bool isOn_ = false;
};
BOOST_DESCRIBE_STRUCT(ToggleController, (engine::Component),
                      (leftActiveTab, rightActiveTab, leftLabel, rightLabel, chosenColor, otherColor, toggled))

}  // namespace ui
