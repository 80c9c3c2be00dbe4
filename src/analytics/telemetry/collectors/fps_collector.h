#pragma once
#include "analytics/telemetry/collectors/metric_collector.h"

namespace analytics {

// How many frames the player sees, and how often too few. Each minute is cut into short samples.
class FPSCollector final : public MetricCollector {
 public:
  explicit FPSCollector(const Surroundings& app)
      : MetricCollector(app, {Metric::FrameStability, Metric::FrameAverage}) {}

 private:
  void SetEnabled(bool enable) override;
  void OnFrame(float seconds) override;
  void FindTargetFrameRate(float seconds);
  void Sample(float seconds);
  void SendReport();

  float secondsToFindTarget_ = 0;
  std::int32_t targetFPS_ = 0;  // 0: unknown
  std::int32_t lowFPSThreshold_ = 0;

  // ---- The present sample
  std::int32_t framesInSample_ = 0;
  float secondsInSample_ = 0;
  float sampleDuration_ = 0;  // with what the last one had too much

  // ---- The present report
  std::int32_t lowSamplesCounter_ = 0;
  std::int32_t totalSamplesCounter_ = 0;
  float aggregatedFPS_ = 0;
  float elapsedReportTime_ = 0;

  std::int32_t reportsCounter_ = 0;
};

}  // namespace analytics
