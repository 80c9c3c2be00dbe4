/*
 * Hands out three public events that fire just when a test calls them, so no engine, scene or
 * frame loop is needed.
 */
#pragma once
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
};

}  // namespace foundation::testing
