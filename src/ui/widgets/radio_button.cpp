/*
 * Plays the sequences for a button's states. Listeners of checked are called when the on or off
 * sequence starts, not by SetChecked itself.
 */
#include "ui/widgets/radio_button.h"

#include "ui/animation.h"

namespace ui {

void RadioButton::SubscribeToSequences() {
  on.start.SubscribeForever([this] { checked(*this, true); });
  off.start.SubscribeForever([this] { checked(*this, false); });
}

void RadioButton::SetChecked(bool value, bool instant, bool interrupt, bool fireEvents) {
  // Stored before Play, so that a listener that asks IsOn already gets the new value.
  isOn_ = value;
  Play(value ? on : off, instant, interrupt, fireEvents);
}

void RadioButton::Click() {
  if (IsInteractive()) SetChecked(true);
}

void BidRadioButton::SetHint(bool state, bool instant) {
  hint_ = state;
  Play(state ? hintOn : hintOff, instant);
}

void BidRadioButton::PulseHighlight() {
  pulseHighlight->Enable();
  pulseHighlight->Pulse()->Play();
}

void BidRadioButton::StopPulseHightlight() { pulseHighlight->Disable(); }

}  // namespace ui
