/*
 * Shows a choice between two tabs and stores it, telling listeners only when it differs from the
 * last.
 */
#include "ui/widgets/toggle_switch.h"

namespace ui {

void ToggleController::Init(bool isOn) {
  ShowTab(isOn);
  isOn_ = isOn;
}

void ToggleController::ToggleTab(bool isEnabled) {
  ShowTab(isEnabled);
  SetIsOn(isEnabled);
}

void ToggleController::SetIsOn(bool isOn) {
  // Stored before toggled fires, so a listener that asks IsOn gets the new value.
  if (std::exchange(isOn_, isOn) != isOn) toggled(isOn);
}

void ToggleController::ShowTab(bool isOn) {
  leftActiveTab->SetActive(!isOn);
  rightActiveTab->SetActive(isOn);
  if (leftLabel) leftLabel->color = isOn ? otherColor : chosenColor;
  if (rightLabel) rightLabel->color = isOn ? chosenColor : otherColor;
}

}  // namespace ui
