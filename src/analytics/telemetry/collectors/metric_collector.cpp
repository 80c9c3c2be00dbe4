/*
 * Picks from the wanted metrics those a collector can measure, switches it on or off, and passes
 * it the frames.
 */
#include "analytics/telemetry/collectors/metric_collector.h"

#include "analytics/telemetry/attempt.h"
#include "base/record_json.h"

namespace analytics {

void MetricCollector::Setup(const std::vector<Metric>& metricsToCollect) {
  enabledMetrics_.clear();
  for (const auto metric : metricsToCollect) {
    if (!collectableMetrics_.contains(metric)) continue;
    if (auto* log = app_.logger.Verbose()) log->Log("Enable Metric: " + base::EnumText(metric));
    enabledMetrics_.insert(metric);
  }
  // Comes last because SetEnabled may report at once, and ReportEvent looks into enabledMetrics_.
  SetEnabled(!enabledMetrics_.empty());
}

void MetricCollector::FollowFrames() {
  frames_ = app_.lifecycleEvents.UpdateEvent().Subscribe([this](float seconds) {
    if (!Attempt("Measuring", [&] { OnFrame(seconds); })) LeaveFrames();
  });
}

}  // namespace analytics
