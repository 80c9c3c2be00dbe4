#pragma once
#include "base/waits.h"
#include "foundation/i_lifecycle_events.h"

namespace foundation::testing {

// The app's life by hand: lifecycle.pause(true).
struct FakeLifecycleEvents final : ILifecycleEvents {
  base::Event<bool> pause;
  base::Event<bool> focus;
  base::Event<float> update;

  base::Event<bool>& ApplicationPauseEvent() override { return pause; }
  base::Event<bool>& ApplicationFocusEvent() override { return focus; }
  base::Event<float>& UpdateEvent() override { return update; }
  base::Task<bool> AsyncYieldInstruction(base::Task<> yieldInstruction) override {
    return TrueAfter(std::move(yieldInstruction));
  }

 private:
  static base::Task<bool> TrueAfter(base::Task<> wait) {
    co_await wait;
    co_return true;
  }
};

}  // namespace foundation::testing
