/*
 * Takes the time of the start once and reports it once, whichever comes first, the time or the
 * wish for it. Both ReportLoadTime() and SetEnabled() end in ReportPending(), which waits for the
 * other.
 */
#include "analytics/telemetry/collectors/load_time_collector.h"

#include "base/context.h"

namespace analytics {

void LoadTimeCollector::ReportLoadTime(std::int64_t milliseconds) {
  constexpr std::int64_t longest = 300'000;
  // A negative time also comes from a caller whose clock failed. The fallback is in seconds, so
  // 4.2 becomes 4200.
  if (milliseconds < 0 || milliseconds > longest) {
    if (auto* log = app_.logger.Warning())
      log->Log("Invalid startup time: " + std::to_string(milliseconds) + "ms, using FrameClock.realTime as fallback");
    milliseconds = std::int64_t(base::Context::Current().Frames().realTime * 1000);
  }
  // The first time counts; later ones change nothing.
  if (reportStatus_ != ReportStatus::Undefined) return;
  reportedMillisecondsSinceStartup_ = std::int32_t(milliseconds);
  reportStatus_ = ReportStatus::Pending;
  ReportPending();
}

void LoadTimeCollector::SetEnabled(bool enable) {
  isEnabled_ = enable;
  ReportPending();
}

void LoadTimeCollector::ReportPending() {
  if (!isEnabled_ || reportStatus_ != ReportStatus::Pending) return;
  reportStatus_ = ReportStatus::Sent;
  const auto metric = isFirstTime_ ? Metric::FirstLoadTime : Metric::SubsequentLoadTime;
  ReportTrace(metric, reportedMillisecondsSinceStartup_);
  ReportEvent(metric, float(reportedMillisecondsSinceStartup_));
}

}  // namespace analytics
