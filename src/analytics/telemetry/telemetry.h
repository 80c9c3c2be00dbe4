#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "analytics/telemetry/collectors_registry.h"
#include "analytics/telemetry/reporters.h"
#include "base/event.h"
#include "foundation/i_data_source.h"

namespace analytics {

// The remote settings "telemetry".
struct TelemetryConfig {
  bool enabled = false;
  bool lowEndDevicesEnabled = false;
  float activationRate = 0;                                // the share of devices that take part
  std::optional<std::vector<std::string>> enabledMetrics;  // by their aliases
};
BOOST_DESCRIBE_STRUCT(TelemetryConfig, (), (enabled, lowEndDevicesEnabled, activationRate, enabledMetrics))

// How the app fares on the players' devices: loading, frames, memory, heat, battery, sizes. The remote settings say on
// how many of them, and may change their mind at any time.
class Telemetry {
 public:
  Telemetry(const TelemetryServices& services, foundation::IDataSource<TelemetryConfig>& remoteConfig);

  void Initialize();
  // The first game is on the screen.
  void NotifyGameIsPlayable();

  // ---- For times that only somebody else can measure
  void StartTrace(const std::string& traceName);
  void StopTrace(const std::string& traceName);
  void SetAttribute(const std::string& traceName, const std::string& attribute, const std::string& value);
  void SetMetric(const std::string& traceName, const std::string& metric, std::int64_t value);

 private:
  bool ShouldEnableTelemetry(const TelemetryConfig& config) const;
  void OnConfigUpdated(const TelemetryConfig& config);
  // Says so if not.
  bool CanInvoke(const char* operation) const;

  foundation::IDataSource<TelemetryConfig>& remoteConfig_;
  foundation::ILogger& logger_;
  ReportersRegistry reportersRegistry_;
  CollectorsRegistry collectorsRegistry_;
  const float activationRateValue_;
  const bool isLowEndDevice_;
  bool initialized_ = false;
  base::Subscription configUpdated_;
};

}  // namespace analytics
