/*
 * Shows the time left until a moment as short text and raises an event once it has passed.
 * PopulateInternal stores the moment and clears the expired flag, then Update refreshes the text
 * until it finds the difference below zero. A default-made date means that there is no target: the
 * object is then inactive and Update returns at once.
 */
#include "campaigns/popups/timer_popup_element_component.h"

#include <algorithm>

#include "base/context.h"

namespace campaigns {

std::string TimerModificator::TextOf(base::TimeSpan time) const {
  const auto part = [](int count, const std::string& suffix) { return std::to_string(count) + suffix; };
  const auto days = part(time.Days(), daysSuffix), hours = part(time.Hours(), hoursSuffix);
  const auto minutes = part(time.Minutes(), minutesSuffix), seconds = part(time.Seconds(), secondsSuffix);
  if (time.Days()) return days + " " + hours;
  if (time.Hours()) return hours + " " + minutes;
  if (time.Minutes()) return minutes + " " + seconds;
  return seconds;
}

void TimerPopupElementComponent::PopulateInternal(const TimerLayoutValue& value, ILiveOpsProcessDelegate&) {
  targetTime_ = value.TimeStamp();
  isExpired_ = false;
  const bool hasTarget = targetTime_ != base::DateTime();
  Object().SetActive(hasTarget);
  if (hasTarget) ShowTimeLeft();
}

// While the popup is being filled nobody would hear that the time is up.
void TimerPopupElementComponent::Update(float) {
  if (targetTime_ == base::DateTime() || isExpired_) return;
  isExpired_ = ShowTimeLeft() < base::TimeSpan();
  // The flag is set before the handlers run, so a handler that populates the timer anew doesn't
  // have its cleared flag overwritten.
  if (isExpired_) onTimerEnd();
}

base::TimeSpan TimerPopupElementComponent::ShowTimeLeft() const {
  const auto timeLeft = targetTime_ - base::Context::Current().Clock().UtcNow();
  // The text stops at zero, but the caller gets the unclamped difference, since Update detects the
  // end by a negative value.
  text->SetText(timerModificator.TextOf(std::max(timeLeft, base::TimeSpan())));
  return timeLeft;
}

}  // namespace campaigns
