#include "foundation/app/lifecycle_events.h"

#include <cmath>

namespace foundation {

TickableService::TickableService(ILifecycleEvents& lifecycleEvents)
    : update_(lifecycleEvents.UpdateEvent().Subscribe([this](float seconds) { Tick(seconds); })) {}

void TickableService::Tick(float seconds) {
  constexpr float Second = 1000;
  timer_ += seconds * Second;
  if (timer_ < Second) return;
  timer_ = std::fmod(timer_, Second);
  secondElapsed_();
}

}  // namespace foundation
