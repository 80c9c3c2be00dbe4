/*
 * Measures the player's wait after a return, from the pause and focus events of the app and the
 * events of the advertisements. The state below is filled by one event and used by a later one.
 */
#pragma once
#include <optional>

#include "analytics/telemetry/collectors/metric_collector.h"
#include "base/date_time.h"

namespace ads {
class IAdManager;
}
namespace foundation {
class IStartupTimeProvider;
}

namespace analytics {

// How long it takes from the player's return until there is a frame again.
class ResumeTimeCollector final : public MetricCollector {
 public:
  ResumeTimeCollector(const Surroundings& app, ads::IAdManager& adManager,
                      const foundation::IStartupTimeProvider& clock)
      : MetricCollector(app, {Metric::ResumeTime}), adManager_(adManager), clock_(clock) {}

 private:
  void SetEnabled(bool enable) override;
  void OnPause(bool isPaused);
  void OnResume();
  bool WasGapExceeded();
  base::Task<> Measure();

  // Held by reference, as is the clock: both must outlive the collector.
  ads::IAdManager& adManager_;
  const foundation::IStartupTimeProvider& clock_;
  bool isEnabled_ = false;
  bool isAdBeingShown_ = false;
  // Empty until the focus is lost, and again once WasGapExceeded() has used it.
  std::optional<base::DateTime> unfocusDetectionTime_;
  std::optional<base::DateTime> pauseDetectionTime_;
  std::int64_t resumedAt_ = 0;
  // Not reset by SetEnabled(), so the limit holds over switching off and on.
  std::int32_t reportsCounter_ = 0;
  std::vector<base::Subscription> subscriptions_;
};

}  // namespace analytics
