/*
 * Turns frame times into two figures a minute: the share of slow samples and the average rate.
 * OnFrame first waits for a target rate, then feeds Sample(), which closes a sample about every
 * 0.1 seconds, and SendReport() sums up the samples of each minute. The counters of the sample and
 * of the report are cleared separately, as a sample may reach over the end of a report.
 */
#include "analytics/telemetry/collectors/fps_collector.h"

#include <algorithm>

#include "analytics/telemetry/device_helpers.h"
#include "engine/engine.h"

namespace analytics {
namespace {

constexpr std::int32_t fpsReports = 6;
constexpr float reportingIntervalInSeconds = 60;
constexpr std::int32_t defaultFPSThreshold = 45;
constexpr float frameSampleIntervalInSeconds = 0.1f;
constexpr float longestSearchInSeconds = 3;

}  // namespace

void FPSCollector::SetEnabled(bool enable) {
  LeaveFrames();
  if (!enable) return;
  secondsToFindTarget_ = longestSearchInSeconds;
  FollowFrames();
}

void FPSCollector::OnFrame(float seconds) {
  if (secondsToFindTarget_ > 0) FindTargetFrameRate(seconds);
  // Without a target nothing is sampled, and the first minute doesn't begin.
  if (targetFPS_ <= 0) return;
  Sample(seconds);
  elapsedReportTime_ += seconds;
  if (elapsedReportTime_ < reportingIntervalInSeconds) return;
  SendReport();
  aggregatedFPS_ = 0;
  lowSamplesCounter_ = totalSamplesCounter_ = 0;
  // Keeps the surplus, so that the minutes don't drift: 60.02 seconds leave 0.02 for the next.
  elapsedReportTime_ -= reportingIntervalInSeconds;
}

// The app may say a moment after its start what it aims at, or never.
void FPSCollector::FindTargetFrameRate(float seconds) {
  const bool isSet = engine::Engine::Current().targetFrameRate != -1;
  secondsToFindTarget_ = isSet ? 0 : secondsToFindTarget_ - seconds;
  if (secondsToFindTarget_ > 0) return;
  targetFPS_ = GetActualTargetFrameRate();
  // A target of 60 gives a threshold of 45, a target of 30 gives 30, so a game that aims low isn't
  // called slow for it.
  lowFPSThreshold_ = std::min(targetFPS_, defaultFPSThreshold);
}

void FPSCollector::Sample(float seconds) {
  ++framesInSample_;
  secondsInSample_ += seconds;
  sampleDuration_ += seconds;
  if (sampleDuration_ < frameSampleIntervalInSeconds) return;
  // Uses the sample's own time, not sampleDuration_, which has the last surplus in it. Three
  // frames of 0.04 seconds close a first sample at 0.12: the rate is 25, and 0.02 is carried over.
  const float sampleRate = float(framesInSample_) / secondsInSample_;
  ++totalSamplesCounter_;
  aggregatedFPS_ += sampleRate;
  if (sampleRate < float(lowFPSThreshold_)) ++lowSamplesCounter_;
  framesInSample_ = 0;
  secondsInSample_ = 0;
  sampleDuration_ -= frameSampleIntervalInSeconds;
}

void FPSCollector::SendReport() {
  if (totalSamplesCounter_ == 0) {
    if (auto* log = app_.logger.Warning()) log->Log("No frame data collected during the report period.");
    return;
  }
  const auto samples = float(totalSamplesCounter_);
  // 60 low samples of 600 give 10 percent.
  ReportEvent(Metric::FrameStability, float(lowSamplesCounter_) * 100 / samples);
  ReportEvent(Metric::FrameAverage, aggregatedFPS_ / samples);
  if (++reportsCounter_ >= fpsReports) SetEnabled(false);
}

}  // namespace analytics
