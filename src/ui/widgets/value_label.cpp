/*
 * Counts a label from its present number to a new one, frame by frame, while a second label shows
 * the difference. SetValue starts the routine, or goes straight to the target if it can't or
 * needn't animate; both ways end in SetTargetValue. Text and change event are handled in Show
 * alone.
 */
#include "ui/widgets/value_label.h"

#include <boost/algorithm/string/replace.hpp>
#include <cmath>

#include "base/number_format.h"
#include "engine/engine.h"

namespace ui {

// ---- The change

void HalvesterValueNotificationLabel::Created() {
  animationComponent_ = Object().Get<engine::ClipPlayer>();
  animationComponent_->playsAutomatically = false;
  PlayAnimation(offAnimation);
}

void HalvesterValueNotificationLabel::ShowValue(std::int64_t value) {
  if (value == 0) return;
  label->color = value > 0 ? positiveColour : negativeColour;
  // A negative number brings its own sign: 250 gives "+250", -40 gives "-40".
  label->SetText((value > 0 ? "+" : "") + std::to_string(value));
  PlayAnimation(openAnimation);
}

void HalvesterValueNotificationLabel::PlayAnimation(const engine::ClipPtr& clip) {
  if (!clip) return;
  animationComponent_->Add(clip);
  animationComponent_->Play(clip->name);
}

// ---- The number

void HalvesterValueLabel::SetValue(std::int64_t value, bool animate) {
  targetValue_ = value;
  if (!animate || !IsRunning()) return SetTargetValue();
  StopRoutine(counting_);
  // Only the first of overlapping changes sets the base. From 100 to 150 and then, at 120, on to
  // 200, the notification says +100, not +80.
  if (!std::exchange(isUpdating_, true)) initialValue_ = currentValue_;
  if (notificationLabel) notificationLabel->ShowValue(targetValue_ - initialValue_);
  counting_ = StartRoutine(Count());
}

void HalvesterValueLabel::SetTargetValue() {
  isUpdating_ = false;
  StopRoutine(counting_);
  Show(targetValue_);
}

base::Routine HalvesterValueLabel::Count() {
  const auto start = currentValue_;
  const double way = double(targetValue_) - double(start);
  for (double elapsed = 0; elapsed < duration; elapsed += engine::Engine::Current().Time().delta) {
    // Rounds down in both directions: halfway from 10 to 5, -2.5 becomes -3 and 7 is shown.
    Show(start + std::int64_t(std::floor(elapsed / duration * way)));
    co_await base::Routine::Frame();
  }
  if (notificationLabel) notificationLabel->HideValue();
  co_await base::Routine::Frame();
  // The loop stops short of the full share, so this shows the exact target.
  SetTargetValue();
}

void HalvesterValueLabel::Show(std::int64_t value) {
  currentValue_ = value;
  const auto before = std::exchange(previousValue_, value);
  if (before == value) return;
  Object().Get<engine::Text>().SetText(TextOf(value));
  if (before != nothingShown) onValueChanged();
}

std::string HalvesterValueLabel::TextOf(std::int64_t value) const {
  auto text = useCommaSeparatorFormat ? base::FormatNumber(value, "N0") : std::to_string(value);
  if (!monospaceFont) return text;
  const auto wide = [](float width) { return "<mspace=" + base::NumberText(width) + "em>"; };
  // In "1,234" the comma gets its own width, and the digits after it return to the usual one.
  boost::replace_all(text, ",", wide(commaSeparatorMonospaceWidth) + "," + wide(monospaceWidth));
  return wide(monospaceWidth) + text;
}

}  // namespace ui
