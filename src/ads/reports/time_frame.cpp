/*
 * Takes all sinks from an event once the first hours of the install are over, and logs its name.
 */
#include "ads/reports/time_frame.h"

#include "foundation/logger_factory.h"

namespace ads {

void TimeFramedEventsPreprocessor::ProcessEvent(analytics::AnalyticsEvent& event) {
  if (!timeFrame_.IsTimeFrameEnded()) return;
  foundation::Log::Verbose("[QLXSDK][Analytics] Time frame ended, not sending event \"" + event.name + "\"");
  event.sinks.clear();
}

}  // namespace ads
