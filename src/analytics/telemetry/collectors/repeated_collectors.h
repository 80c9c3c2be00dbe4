#pragma once
#include "analytics/telemetry/collectors/metric_collector.h"

namespace analytics {

// Measures a few times in a run, with a pause before each.
class RepeatedCollector : public MetricCollector {
 protected:
  RepeatedCollector(const Surroundings& app, Metric metric, float intervalInSeconds)
      : MetricCollector(app, {metric}), interval_(intervalInSeconds) {}

  virtual void Begin() {}
  virtual void Measure() = 0;

 private:
  void SetEnabled(bool enable) final;
  void OnFrame(float seconds) final;

  bool isEnabled_ = false;
  std::int32_t reportsCounter_ = 0;
  Interval interval_;
};

// What the app takes of the device's memory, in whole mebibytes.
class RuntimeMemoryCollector final : public RepeatedCollector {
 public:
  explicit RuntimeMemoryCollector(const Surroundings& app) : RepeatedCollector(app, Metric::RuntimeMemory, 60) {}

 private:
  void Measure() override;
};

// The part of a full charge that was used up.
class BatteryCollector final : public RepeatedCollector {
 public:
  explicit BatteryCollector(const Surroundings& app) : RepeatedCollector(app, Metric::BatteryConsumption, 300) {}

 private:
  void Begin() override;
  void Measure() override;

  float lastLevel_ = -1;  // unknown
};

}  // namespace analytics
