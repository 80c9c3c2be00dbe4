/*
 * Shows a positive count or "AD" on a power-up's button, plays its ad sequences, and unlocks a
 * tutorial button when its sequence completes.
 */
#include "ui/widgets/ad_button.h"

#include "engine/movement/timeline.h"

namespace ui {

void AdButton::SetAdEnabled(bool state, bool instant) {
  adEnabled_ = state;
  Play(state ? adOn : adOff, instant);
}

void AdButton::SetCounter(int count, bool) {
  for (const auto& text : {label, nonInteractiveLabel}) text->SetText(count > 0 ? std::to_string(count) : "AD");
  if (counter) counter->SetActive(count > 0);
  if (adMark) adMark->SetActive(count <= 0);
  // The first count doesn't greet, as count_ is still empty. After that 0 to 2 does, 3 to 2
  // doesn't.
  const bool hasRisen = count_ && count > *count_;
  count_ = count;
  if (!hasRisen || !counter) return;
  const engine::Vector3 large{greetingScale, greetingScale, 1};
  PlayTween(ScaleTo(*counter, 1, greetingTime).From(large).With(engine::Ease::InOutCubic));
}

void ButtonWithTutorial::Initialize() {
  Button::Initialize();
  interactiveTutorial.complete.SubscribeForever([this] { SetInteractive(true, true); });
}

}  // namespace ui
