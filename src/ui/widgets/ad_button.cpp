#include "ui/widgets/ad_button.h"

namespace ui {

void AdButton::SetAdEnabled(bool state, bool instant) {
  adEnabled_ = state;
  Play(state ? adOn : adOff, instant);
}

void AdButton::SetCounter(int count, bool) {
  for (const auto& text : {label, nonInteractiveLabel}) text->SetText(count > 0 ? std::to_string(count) : "AD");
  if (counter) counter->SetActive(count > 0);
  if (adMark) adMark->SetActive(count <= 0);
}

void ButtonWithTutorial::Initialize() {
  Button::Initialize();
  interactiveTutorial.complete.SubscribeForever([this] { SetInteractive(true, true); });
}

}  // namespace ui
