#include "campaigns/popups/timer_popup_element_component.h"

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
  Object().SetActive(targetTime_ != base::DateTime());
  UpdateTimerVisualisation();
}

void TimerPopupElementComponent::UpdateTimerVisualisation() {
  if (targetTime_ == base::DateTime() || isExpired_) return;
  auto timeLeft = targetTime_ - base::Context::Current().Clock().UtcNow();
  isExpired_ = timeLeft < base::TimeSpan();
  if (isExpired_) timeLeft = {};
  text->SetText(timerModificator.TextOf(timeLeft));
  if (isExpired_) onTimerEnd();
}

}  // namespace campaigns
