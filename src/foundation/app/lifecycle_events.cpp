/*
 * Turns frame times into a signal about once a second.
 */
#include "foundation/app/lifecycle_events.h"

#include <cmath>

namespace foundation {

TickableService::TickableService(ILifecycleEvents& lifecycleEvents)
    : update_(lifecycleEvents.UpdateEvent().Subscribe([this](float seconds) { Tick(seconds); })) {}

void TickableService::Tick(float seconds) {
  constexpr float second = 1000;
  timer_ += seconds * second;
  if (timer_ < second) return;
  // Keeps the remainder: after 2500 ms there is one event and 500 stay.
  timer_ = std::fmod(timer_, second);
  secondElapsed_();
}

}  // namespace foundation
