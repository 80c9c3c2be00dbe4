#include "engine/ui/toggle.h"

#include <algorithm>

#include "engine/scene/scene.h"

namespace engine {

void Toggle::Enabled() {
  Selectable::Enabled();
  ShowMark();
}

void Toggle::SetOn(bool on) {
  if (on == isOn) return;
  if (!on && group && !group->allowsNone && group->Chosen() == this) return;
  isOn = on;
  ShowMark();
  // The others of the group first, so that whoever hears of this one finds a single choice.
  if (on && group)
    for (const Ref<Toggle> other : group->Toggles())
      if (other && other.Get() != this && other->isOn) {
        other->SetOnSilently(false);
        other->changed(false);
      }
  if (isOn == on) changed(on);
}

void Toggle::SetOnSilently(bool on) {
  isOn = on;
  ShowMark();
  if (on && group)
    for (auto* other : group->Toggles())
      if (other != this && other->isOn) other->SetOnSilently(false);
}

void Toggle::PointerClicked(const PointerEvent&) {
  if (IsInteractable()) SetOn(!isOn);
}

void Toggle::ShowMark() {
  if (mark) mark->SetEnabled(isOn);
}

std::vector<Toggle*> ToggleGroup::Toggles() const {
  auto toggles = Object().Scene().Running<Toggle>();
  std::erase_if(toggles, [this](const Toggle* toggle) { return !(toggle->group == this); });
  return toggles;
}

Toggle* ToggleGroup::Chosen() const {
  const auto toggles = Toggles();
  const auto found = std::ranges::find_if(toggles, [](const Toggle* toggle) { return toggle->isOn; });
  return found == toggles.end() ? nullptr : *found;
}

}  // namespace engine
