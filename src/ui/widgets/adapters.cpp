/*
 * Hands the events of widgets on, either to events without the sender or to the haptic provider,
 * and recolours lists of graphics. The event adapters subscribe to the widget on their own object
 * when created; the haptic ones subscribe to a referenced widget each time they are enabled.
 */
#include "ui/widgets/adapters.h"

#include "base/context.h"
#include "device/i_haptic_feedback_provider.h"

namespace ui {

void StageworkButtonAdapter::Created() {
  auto& button = Object().Get<stagework::Button>();
  clicked_ = button.clicked.Subscribe([this](stagework::IClickable&) { clicked(); });
  clickedNonInteractive_ =
      button.clickedNonInteractive.Subscribe([this](stagework::IClickable&) { clickedNonInteractive(); });
}

void StageworkToggleAdapter::Created() {
  toggled_ = Object().Get<stagework::Toggle>().toggled.Subscribe([this](stagework::IToggleable&, bool state) {
    // The general event comes first, then the one for the new state.
    toggled(state);
    (state ? toggledOn : toggledOff)();
  });
}

void StageworkRadioButtonAdapter::Created() {
  checked_ = Object().Get<RadioButton>().checked.Subscribe([this](ICheckable&, bool state) { checked(state); });
}

void HapticFeedbackTrigger::PlayHapticFeedback() {
  // Without a provider in the context there is simply no feedback.
  if (auto* provider = base::Context::Current().Find<device::IHapticFeedbackProvider>())
    provider->TriggerButtonHaptic();
}

void HapticFeedbackButtonAdapter::Enabled() {
  clicked_ = button->clicked.Subscribe([this](stagework::IClickable&) { PlayHapticFeedback(); });
}

void HapticFeedbackRadioButtonAdapter::Enabled() {
  checked_ = button->checked.Subscribe([this](ICheckable&, bool state) {
    if (state) PlayHapticFeedback();
  });
}

void HapticFeedbackToggleAdapter::Enabled() {
  toggled_ = toggle->toggled.Subscribe([this](stagework::IToggleable&, bool) { PlayHapticFeedback(); });
}

void GraphicColorShift::SetColor(engine::Color color) {
  // Empty entries are skipped, so a list may have gaps.
  for (const auto& element : uiElements)
    if (element) element->color = color;
}

}  // namespace ui
