/*
 * Gives waits a result and makes an event per second out of the frames' durations.
 */
#include "foundation/lifecycle_events.h"

#include <cmath>

namespace foundation {

namespace {

base::Task<bool> TrueAfter(base::Task<> wait) {
  co_await wait;
  co_return true;
}

}  // namespace

base::Task<bool> LifecycleEvents::AsyncYieldInstruction(base::Task<> yieldInstruction) {
  return TrueAfter(std::move(yieldInstruction));
}

TickableService::TickableService(ILifecycleEvents& lifecycleEvents)
    : update_(lifecycleEvents.UpdateEvent().Subscribe([this](float seconds) { Tick(seconds); })) {}

void TickableService::Tick(float seconds) {
  constexpr float Second = 1000;
  timer_ += seconds * Second;
  if (timer_ < Second) return;
  // Keeps the remainder, so that no time is lost: 990 ms and a frame of 20 leave 10. A frame of
  // 2500 raises one event and leaves 500.
  timer_ = std::fmod(timer_, Second);
  secondElapsed_();
}

}  // namespace foundation
