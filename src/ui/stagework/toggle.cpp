#include "ui/stagework/toggle.h"

#include <algorithm>

#include "ui/stagework/logger.h"

namespace ui::stagework {

void Toggle::SubscribeToSequences() {
  on.start.SubscribeForever([this] { toggled(*this, true); });
  off.start.SubscribeForever([this] { toggled(*this, false); });
  on.start.SubscribeForever([this] { valueChanged(true); });
  off.start.SubscribeForever([this] { valueChanged(false); });
}

void Toggle::SetToggle(bool value, bool instant, bool interrupt, bool fireEvents) {
  isOn_ = value;
  Play(value ? on : off, instant, interrupt, fireEvents);
}

void Toggle::Click() {
  if (IsInteractive()) SetToggle(!isOn_);
}

// ---- The group

void ToggleGroup::Initialize() {
  const auto found = Object().FindAllBelow<IToggleable>(engine::Search::InactiveToo);
  toggles_.assign(found.begin(), found.end());
  activeToggles_.clear();
  subscriptions_.clear();
  isFound_ = true;
  for (auto* toggle : found)
    subscriptions_.push_back(
        toggle->toggled.Subscribe([this](IToggleable& changed, bool state) { OnToggled(changed, state); }));
  if (toggles_.empty()) Logger::LogWarning("Toggle Group " + Object().Name() + " has no child Toggles.");
}

void ToggleGroup::SetMinGroupSize(int size) {
  minGroupSize = std::max(size, 0);
  Refresh();
}

void ToggleGroup::SetMaxGroupSize(int size) {
  maxGroupSize = std::max(size, 1);
  Refresh();
}

// One that is switched on again has its place already.
void ToggleGroup::OnToggled(IToggleable& toggle, bool state) {
  const auto found = std::ranges::find(activeToggles_, &toggle);
  if (state && found == activeToggles_.end()) activeToggles_.emplace_back(toggle);
  if (!state && found != activeToggles_.end()) activeToggles_.erase(found);
  lastToggledIndex_ = int(std::ranges::find(toggles_, &toggle) - toggles_.begin());
  Refresh();
}

// Every correction is reported back to OnToggled, so that they follow one by one until the numbers fit.
void ToggleGroup::Refresh() {
  for (auto* list : {&toggles_, &activeToggles_}) std::erase_if(*list, [](const auto& toggle) { return !toggle; });
  // What comes at once doesn't wait either: one that is switched back on would go out first.
  const bool instant = !IsInitialized(), interrupt = instant || !animateCorrection;
  // More than may be on can't be asked for.
  const int most = std::max(maxGroupSize, 1), least = std::min(minGroupSize, most);
  if (int(activeToggles_.size()) > most) SwitchOffOne(instant, interrupt);
  if (int(activeToggles_.size()) < least) SwitchOnOne(instant, interrupt);
  ++refreshCount_;
}

void ToggleGroup::SwitchOffOne(bool instant, bool interrupt) {
  const auto index = correctionMode == CorrectionMode::MostRecent ? activeToggles_.size() - 2 : 0;
  Correct(*activeToggles_[index], false, instant, interrupt);
}

void ToggleGroup::SwitchOnOne(bool instant, bool interrupt) {
  for (std::size_t i = 0; i < toggles_.size(); ++i) {
    auto& toggle = *toggles_[(std::size_t(lastToggledIndex_) + i) % toggles_.size()];
    if (!toggle.IsOn()) return Correct(toggle, true, instant, interrupt);
  }
}

void ToggleGroup::Correct(IToggleable& toggle, bool state, bool instant, bool interrupt) {
  toggle.SetToggle(state, instant, interrupt, true);
  // So that it reports at once.
  if (auto* component = dynamic_cast<VisualComponent*>(&toggle); component && component->VisualObject())
    component->VisualObject()->Tick(0);
}

}  // namespace ui::stagework
