/*
 * Decides whether this device takes part in the measurements and sets up reporters and collectors
 * to match. Initialize applies the loaded settings and then subscribes to changes, and both go
 * through OnConfigUpdated, so a later change can turn everything on, off or to other metrics. The
 * public calls work only after Initialize has succeeded; before that they log an error and do
 * nothing.
 */
#include "analytics/telemetry/telemetry.h"

#include "analytics/telemetry/attempt.h"
#include "analytics/telemetry/device_helpers.h"
#include "base/number_format.h"

namespace analytics {

// The collectors keep company with reportersRegistry_, which must therefore be declared, and so
// built, before collectorsRegistry_. The random number and the low-end verdict are fixed here for
// the life of the object.
Telemetry::Telemetry(const TelemetryServices& services, foundation::IDataSource<TelemetryConfig>& remoteConfig)
    : remoteConfig_(remoteConfig),
      logger_(services.logger),
      reportersRegistry_(services.analytics, services.logger),
      collectorsRegistry_(services, reportersRegistry_),
      activationRateValue_(base::Context::Current().Randomness().NextFloat()),
      isLowEndDevice_(IsThisALowEndDevice(services.logger)) {}

void Telemetry::Initialize() {
  if (initialized_) {
    if (auto* log = logger_.Warning()) log->Log("Telemetry is already initialized.");
    return;
  }
  if (auto* log = logger_.Verbose()) log->Log("Initialize Telemetry");
  // initialized_ takes the result of Attempt, so after a failure Initialize may be called again.
  // Later updates have an Attempt of their own, and a failure there leaves initialized_ as it is.
  initialized_ = Attempt("Initialization", [this] {
    OnConfigUpdated(remoteConfig_.Load().result);
    configUpdated_ = remoteConfig_.Updated().Subscribe(
        [this](const TelemetryConfig& config) { Attempt("Configuration", [&] { OnConfigUpdated(config); }); });
  });
}

// Without settings they are the default ones, which want nothing.
void Telemetry::OnConfigUpdated(const TelemetryConfig& config) {
  const bool enable = ShouldEnableTelemetry(config);
  reportersRegistry_.SetEnabled(enable);
  const bool hasMetrics = enable && config.enabledMetrics;
  // An empty list is passed on when telemetry is off or no metrics are named, so an update also
  // replaces an earlier choice. The names aren't even parsed while it is off, which spares the log
  // a warning.
  collectorsRegistry_.SetupCollectors(hasMetrics ? MetricAliases::ParseToMetrics(*config.enabledMetrics, logger_)
                                                 : std::vector<Metric>());
}

// The device drew its number once: it takes part in a whole run or not at all.
bool Telemetry::ShouldEnableTelemetry(const TelemetryConfig& config) const {
  if (!config.enabled) return false;
  auto* log = logger_.Verbose();
  if (isLowEndDevice_ && !config.lowEndDevicesEnabled) {
    if (log) log->Log("Telemetry Initialization discarded due to LowEndDevice rules");
    return false;
  }
  // A device that drew 0.3 is left out at a rate of 0.25 and takes part at 0.5. Since the draw
  // stays the same, raising the rate only adds devices.
  if (activationRateValue_ <= config.activationRate) return true;
  if (log)
    log->Log("Telemetry Initialization discarded due to activation rate of " + base::NumberText(config.activationRate));
  return false;
}

bool Telemetry::CanInvoke(const char* operation) const {
  // The missing log affects only the message; the answer depends on initialized_ alone.
  if (auto* log = logger_.Error(); log && !initialized_)
    log->Log(std::string("Cannot invoke Telemetry.") + operation + " before Telemetry is initialized.");
  return initialized_;
}

void Telemetry::NotifyGameIsPlayable() {
  if (CanInvoke("NotifyGameIsPlayable")) Attempt("Load time", [this] { collectorsRegistry_.NotifyGameIsPlayable(); });
}

void Telemetry::StartTrace(const std::string& traceName) {
  // Telemetry may be initialized and yet disabled; the trace reporter then has no plugin and drops
  // the call.
  if (CanInvoke("StartTrace")) reportersRegistry_.TraceReporter().StartTrace(traceName);
}

void Telemetry::StopTrace(const std::string& traceName) {
  if (CanInvoke("StopTrace")) reportersRegistry_.TraceReporter().StopTrace(traceName);
}

void Telemetry::SetAttribute(const std::string& traceName, const std::string& attribute, const std::string& value) {
  if (CanInvoke("SetAttribute")) reportersRegistry_.TraceReporter().SetAttribute(traceName, attribute, value);
}

void Telemetry::SetMetric(const std::string& traceName, const std::string& metric, std::int64_t value) {
  if (CanInvoke("SetMetric")) reportersRegistry_.TraceReporter().SetMetric(traceName, metric, value);
}

}  // namespace analytics
