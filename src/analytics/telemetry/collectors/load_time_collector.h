#pragma once
#include "analytics/telemetry/collectors/metric_collector.h"

namespace analytics {

// How long the player waited for the first game. Known once in a run; told as soon as somebody wants it.
class LoadTimeCollector final : public MetricCollector {
 public:
  LoadTimeCollector(const Surroundings& app, bool isFirstTime)
      : MetricCollector(app, {Metric::FirstLoadTime, Metric::SubsequentLoadTime}), isFirstTime_(isFirstTime) {}

  void ReportLoadTime(std::int64_t milliseconds);

 private:
  enum class ReportStatus { Undefined, Pending, Sent };

  void SetEnabled(bool enable) override;
  void ReportPending();

  const bool isFirstTime_;
  bool isEnabled_ = false;
  ReportStatus reportStatus_ = ReportStatus::Undefined;
  std::int32_t reportedMillisecondsSinceStartup_ = 0;
};

}  // namespace analytics
