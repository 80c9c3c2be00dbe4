/*
 * Owns the collectors and is the one place through which settings and the end of loading reach
 * them. The services are kept as references, so they must outlive the registry.
 */
#pragma once
#include <memory>
#include <vector>

#include "analytics/telemetry/metric.h"
#include "foundation/i_logger.h"

namespace ads {
class IAdManager;
}
namespace foundation {
class ILifecycleEvents;
class IStartupTimeProvider;
}  // namespace foundation

namespace analytics {

class IAnalytics;
class IMetricReporter;
class LoadTimeCollector;
class MetricCollector;

// What measuring needs of the app.
struct TelemetryServices {
  IAnalytics& analytics;
  ads::IAdManager& adManager;
  foundation::ILifecycleEvents& lifecycleEvents;
  const foundation::IStartupTimeProvider& startupTime;
  foundation::ILogger& logger;
  // Chooses between the two load time metrics; the folder sizes are measured only when it is true.
  bool isFirstStartup;
};

// All who measure.
class CollectorsRegistry {
 public:
  CollectorsRegistry(const TelemetryServices& services, IMetricReporter& metricReporter);
  ~CollectorsRegistry();
  // A copy would share the collectors, and the first destructor would end them for both.
  CollectorsRegistry(const CollectorsRegistry&) = delete;
  CollectorsRegistry& operator=(const CollectorsRegistry&) = delete;

  // The others stop.
  void SetupCollectors(const std::vector<Metric>& enabledMetrics);
  // May come before or after the settings: the time waits until it is wanted.
  void NotifyGameIsPlayable();

 private:
  const foundation::IStartupTimeProvider& startupTime_;
  std::shared_ptr<LoadTimeCollector> loadTimeCollector_;
  std::vector<std::shared_ptr<MetricCollector>> collectors_;
};

}  // namespace analytics
