#pragma once
#include <string>

#include "base/time_span.h"
#include "campaigns/popups/popup_element.h"
#include "engine/ui/text.h"

namespace campaigns {

// What stands behind the numbers of a count-down.
struct TimerModificator {
  std::string daysSuffix = "d";
  std::string hoursSuffix = "h";
  std::string minutesSuffix = "m";
  std::string secondsSuffix = "s";

  // "2d 5h", "3m 4s", "7s"
  std::string TextOf(base::TimeSpan time) const;
};
BOOST_DESCRIBE_STRUCT(TimerModificator, (), (daysSuffix, hoursSuffix, minutesSuffix, secondsSuffix))

// Counts down to a moment. Without one it isn't there.
class TimerPopupElementComponent : public PopupElement<TimerLayoutValue> {
 public:
  engine::Ref<engine::Text> text;
  TimerModificator timerModificator;
  base::Event<> onTimerEnd;

 protected:
  void PopulateInternal(const TimerLayoutValue& value, ILiveOpsProcessDelegate&) override;
  void Update(float seconds) override;

 private:
  base::TimeSpan ShowTimeLeft() const;

  base::DateTime targetTime_;
  bool isExpired_ = false;
};
BOOST_DESCRIBE_STRUCT(TimerPopupElementComponent, (PopupElement<TimerLayoutValue>),
                      (text, timerModificator, onTimerEnd))

}  // namespace campaigns
