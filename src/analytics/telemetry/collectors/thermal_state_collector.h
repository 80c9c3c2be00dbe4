/*
 * Keeps the device's last thermal state and whether it is still to be reported, so that listening
 * and reporting can go at different speeds.
 */
#pragma once
#include <boost/describe/enum.hpp>

#include "analytics/telemetry/collectors/metric_collector.h"

namespace analytics {

// How hot the device is, after each change.
class ThermalStateCollector final : public MetricCollector {
 public:
  enum class ThermalState { Unknown = -1, Nominal, Fair, Serious, Critical };
  // Lets the state be reported by its name; a new state must be added here as well.
  BOOST_DESCRIBE_NESTED_ENUM(ThermalState, Unknown, Nominal, Fair, Serious, Critical)

  explicit ThermalStateCollector(const Surroundings& app) : MetricCollector(app, {Metric::ThermalState}) {}

 private:
  void SetEnabled(bool enable) override;
  void Listen();
  void OnThermalStatusChanged(std::int32_t status);
  void OnFrame(float seconds) override;

  bool isEnabled_ = false;
  bool isPending_ = false;
  // Unknown at first, so the first known status counts as a change.
  ThermalState lastThermalState_ = ThermalState::Unknown;
  Interval checkInterval_{10};
};

}  // namespace analytics
