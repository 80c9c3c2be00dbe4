/*
 * Builds the collectors, gives them the wanted metrics and ends them. They share one set of
 * references to the reporter, the lifecycle events and the logger. Each collector picks its own
 * metrics in Setup(), so the registry needn't know who measures what; only the load time is
 * brought from outside, by NotifyGameIsPlayable().
 */
#include "analytics/telemetry/collectors_registry.h"

#include "analytics/telemetry/attempt.h"
#include "analytics/telemetry/collectors/folder_size_collectors.h"
#include "analytics/telemetry/collectors/fps_collector.h"
#include "analytics/telemetry/collectors/load_time_collector.h"
#include "analytics/telemetry/collectors/repeated_collectors.h"
#include "analytics/telemetry/collectors/resume_time_collector.h"
#include "analytics/telemetry/collectors/thermal_state_collector.h"
#include "foundation/i_device_info_provider.h"

namespace analytics {

CollectorsRegistry::CollectorsRegistry(const TelemetryServices& services, IMetricReporter& metricReporter)
    : startupTime_(services.startupTime) {
  const MetricCollector::Surroundings app{metricReporter, services.lifecycleEvents, services.logger};
  const bool isFirstTime = services.isFirstStartup;
  // Kept by its own type as well, since ReportLoadTime() isn't part of MetricCollector.
  loadTimeCollector_ = std::make_shared<LoadTimeCollector>(app, isFirstTime);
  collectors_ = {loadTimeCollector_,
                 std::make_shared<FPSCollector>(app),
                 std::make_shared<RuntimeMemoryCollector>(app),
                 std::make_shared<ThermalStateCollector>(app),
                 std::make_shared<BatteryCollector>(app),
                 std::make_shared<ResumeTimeCollector>(app, services.adManager, services.startupTime),
                 std::make_shared<AppInstallSizeCollector>(app, isFirstTime),
                 std::make_shared<DataDownloadVolumeCollector>(app, isFirstTime)};
}

CollectorsRegistry::~CollectorsRegistry() {
  // A report that still waits for a worker or a frame may go on after this; it asks IsAlive()
  // before it touches anything else.
  for (const auto& collector : collectors_) collector->Destroy();
}

void CollectorsRegistry::SetupCollectors(const std::vector<Metric>& enabledMetrics) {
  // One attempt for each, so that an error in one collector doesn't keep the settings from the
  // others.
  for (const auto& collector : collectors_) Attempt("Setup", [&] { collector->Setup(enabledMetrics); });
}

void CollectorsRegistry::NotifyGameIsPlayable() {
  // Stays -1 if the clock throws; ReportLoadTime() takes that as invalid and uses the time of the
  // frames.
  std::int64_t milliseconds = -1;
  Attempt("ActivityStartupTime", [&] { milliseconds = startupTime_.GetTimeSinceProcessLaunchMs(); });
  loadTimeCollector_->ReportLoadTime(milliseconds);
}

}  // namespace analytics
