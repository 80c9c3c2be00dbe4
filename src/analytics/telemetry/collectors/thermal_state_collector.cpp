/*
 * Follows the phone's thermal status and reports the latest state when it has changed. The
 * listener posts each status to the context, where OnThermalStatusChanged() turns it into a state
 * and marks it as pending. OnFrame() looks for the mark every ten seconds, so quick changes end in
 * one report.
 */
#include "analytics/telemetry/collectors/thermal_state_collector.h"

#include <iterator>
#include <utility>

#include "analytics/telemetry/attempt.h"
#include "base/context.h"
#include "base/record_json.h"
#include "engine/device/plugins.h"
#include "sdk/thermal_status.h"

namespace analytics {
namespace {

using ThermalState = ThermalStateCollector::ThermalState;

sdk::IThermalStatus& Phone() { return base::Context::Current().Get<engine::Plugins>().Get<sdk::IThermalStatus>(); }

ThermalState StateOf(std::int32_t status) {
  using enum ThermalState;
  // The status is the index: 2 is Serious, and 3, 4 and 5 are all Critical. Anything outside 0 to
  // 5 is Unknown.
  constexpr ThermalState states[] = {Nominal, Fair, Serious, Critical, Critical, Critical};
  return status >= 0 && status < std::ssize(states) ? states[status] : Unknown;
}

}  // namespace

void ThermalStateCollector::SetEnabled(bool enable) {
  constexpr int lastApiLevelWithout = 28;
  if (std::exchange(isEnabled_, enable) == enable) return;
  LeaveFrames();
  if (enable) FollowFrames();
  Attempt("ThermalStatus initialization", [this, enable] {
    if (Phone().ApiLevel() <= lastApiLevelWithout) return;
    if (enable)
      Listen();
    else
      Phone().RemoveStatusListener();
  });
}

// The phone calls on a thread of its own.
void ThermalStateCollector::Listen() {
  // Weak, so that the phone's listener doesn't keep the collector alive.
  const auto self = std::weak_ptr(std::static_pointer_cast<ThermalStateCollector>(shared_from_this()));
  Phone().AddStatusListener([self, &context = base::Context::Current()](std::int32_t status) {
    context.Post([self, status] {
      const auto collector = self.lock();
      // A status posted before the collector was switched off may arrive after it.
      if (collector && collector->IsAlive() && collector->isEnabled_) collector->OnThermalStatusChanged(status);
    });
  });
}

void ThermalStateCollector::OnThermalStatusChanged(std::int32_t status) {
  const auto state = StateOf(status);
  // Compares states, not numbers: from 3 to 4 nothing is pending, since both are Critical.
  if (std::exchange(lastThermalState_, state) != state) isPending_ = true;
}

void ThermalStateCollector::OnFrame(float seconds) {
  // The mark is taken only when the interval is over; the other way round, a change in between
  // would be lost.
  if (checkInterval_.IsOver(seconds) && std::exchange(isPending_, false))
    ReportEvent(Metric::ThermalState, base::EnumText(lastThermalState_));
}

}  // namespace analytics
