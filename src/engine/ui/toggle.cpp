#include "engine/ui/toggle.h"

#include "engine/scene/scene.h"

namespace engine {

void Toggle::Enabled() {
  Selectable::Enabled();
  ShowChoice();
}

void Toggle::SetOn(bool on) {
  if (on == isOn) return;
  if (!on && group && !group->allowsNone && group->Chosen() == this) return;
  isOn = on;
  ShowChoice();
  // The others of the group first, so that whoever hears of this one finds a single choice.
  if (on && group)
    for (const auto& other : group->Toggles())
      if (other && !(other == this) && other->isOn) {
        other->SetOnSilently(false);
        other->changed(false);
      }
  if (isOn == on) changed(on);
}

void Toggle::SetOnSilently(bool on) {
  isOn = on;
  ShowChoice();
  if (on && group)
    for (const auto& other : group->Toggles())
      if (!(other == this) && other->isOn) other->SetOnSilently(false);
}

void Toggle::PointerClicked(const PointerEvent&) {
  if (IsInteractable()) SetOn(!isOn);
}

void Toggle::ShowChoice() {
  if (shownOn) shownOn->SetActive(isOn);
  if (shownOff) shownOff->SetActive(!isOn);
}

std::vector<Ref<Toggle>> ToggleGroup::Toggles() const {
  std::vector<Ref<Toggle>> toggles;
  for (auto* toggle : Object().Scene().Running<Toggle>())
    if (toggle->group == this) toggles.emplace_back(toggle);
  return toggles;
}

Toggle* ToggleGroup::Chosen() const {
  for (auto* toggle : Object().Scene().Running<Toggle>())
    if (toggle->isOn && toggle->group == this) return toggle;
  return nullptr;
}

}  // namespace engine
