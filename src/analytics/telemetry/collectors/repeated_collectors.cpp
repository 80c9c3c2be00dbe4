/*
 * Runs a measurement at fixed intervals of frame time until six rounds are done. SetEnabled()
 * calls Begin() and follows the frames, and OnFrame() calls Measure() when the interval is over.
 */
#include "analytics/telemetry/collectors/repeated_collectors.h"

#include <algorithm>
#include <utility>

#include "base/context.h"
#include "engine/device/device.h"

namespace analytics {
namespace {

constexpr std::int32_t repeatedReports = 6;

const engine::DeviceFacts& Facts() { return base::Context::Current().Get<engine::Device>().Facts(); }

}  // namespace

void RepeatedCollector::SetEnabled(bool enable) {
  enable = enable && reportsCounter_ < repeatedReports;
  // New settings that change nothing must not call Begin() again, which would move the battery's
  // starting level.
  if (std::exchange(isEnabled_, enable) == enable) return;
  if (!enable) return LeaveFrames();
  Begin();
  FollowFrames();
}

void RepeatedCollector::OnFrame(float seconds) {
  if (!interval_.IsOver(seconds)) return;
  Measure();
  // Counts the round even if Measure() had nothing to report.
  if (++reportsCounter_ >= repeatedReports) SetEnabled(false);
}

void RuntimeMemoryCollector::Measure() { ReportEvent(Metric::RuntimeMemory, float(Facts().usedMemoryBytes >> 20)); }

void BatteryCollector::Begin() { lastLevel_ = Facts().batteryLevel; }

void BatteryCollector::Measure() {
  const auto& facts = Facts();
  if (facts.batteryStatus == engine::BatteryStatus::Unknown || facts.batteryLevel < 0) return;
  const float before = std::exchange(lastLevel_, facts.batteryLevel);
  // From 0.80 to 0.78 gives 0.02, and charging gives 0. Without an earlier level this round only
  // sets one.
  if (before >= 0) ReportEvent(Metric::BatteryConsumption, std::max(before - lastLevel_, 0.f));
}

}  // namespace analytics
