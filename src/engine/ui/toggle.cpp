/*
 * Keeps an on or off choice that a click flips while interactable; SetOn raises changed only if
 * the choice differs, after the objects show it.
 */
#include "engine/ui/toggle.h"

namespace engine {

void Toggle::Enabled() {
  Selectable::Enabled();
  ShowChoice();
}

void Toggle::SetOn(bool on) {
  if (on == isOn) return;
  SetOnSilently(on);
  changed(on);
}

void Toggle::SetOnSilently(bool on) {
  isOn = on;
  ShowChoice();
}

void Toggle::PointerClicked(const PointerEvent&) {
  if (IsInteractable()) SetOn(!isOn);
}

void Toggle::ShowChoice() {
  if (shownOn) shownOn->SetActive(isOn);
  if (shownOff) shownOff->SetActive(!isOn);
}

}  // namespace engine
