#pragma once
#include <cstdint>
#include <set>
#include <string>
#include <vector>

#include "analytics/telemetry/reporters.h"
#include "base/event.h"
#include "base/kept.h"
#include "foundation/i_lifecycle_events.h"

namespace analytics {

// Measures one thing, while somebody wants a metric of it.
class MetricCollector : public base::Kept {
 public:
  struct Surroundings {
    IMetricReporter& metricReporter;
    foundation::ILifecycleEvents& lifecycleEvents;
    foundation::ILogger& logger;
  };

  void Setup(const std::vector<Metric>& metricsToCollect);

 protected:
  MetricCollector(const Surroundings& app, std::set<Metric> collectableMetrics)
      : app_(app), collectableMetrics_(std::move(collectableMetrics)) {}

  // Also with every new settings, when nothing has changed.
  virtual void SetEnabled(bool enable) = 0;

  // OnFrame comes every frame from now on. After an error it doesn't, until the next time.
  void FollowFrames();
  void LeaveFrames() { frames_ = {}; }
  virtual void OnFrame(float /*seconds*/) {}

  // What nobody wants is not told.
  template <class Value>
  void ReportEvent(Metric metric, const Value& value) const {
    if (enabledMetrics_.contains(metric)) app_.metricReporter.ReportEvent(metric, value);
  }
  void ReportTrace(Metric metric, std::int32_t millisecondsDuration) const {
    if (enabledMetrics_.contains(metric)) app_.metricReporter.ReportTrace(metric, millisecondsDuration);
  }

  const Surroundings app_;

 private:
  const std::set<Metric> collectableMetrics_;
  std::set<Metric> enabledMetrics_;
  base::Subscription frames_;
};

// Something that comes round every so often, by the time of the frames.
class Interval {
 public:
  explicit Interval(float seconds) : length_(seconds) {}
  bool IsOver(float secondsPassed) {
    elapsed_ += secondsPassed;
    if (elapsed_ < length_) return false;
    elapsed_ = 0;
    return true;
  }

 private:
  float length_;
  float elapsed_ = 0;
};

}  // namespace analytics
