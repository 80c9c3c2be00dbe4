#pragma once
#include "base/event.h"
#include "base/task.h"

namespace foundation {

// The life of the app, for services that are no part of the scene.
class ILifecycleEvents {
 public:
  virtual ~ILifecycleEvents() = default;

  // True when the app goes into the background, false when it is back.
  virtual base::Event<bool>& ApplicationPauseEvent() = 0;
  virtual base::Event<bool>& ApplicationFocusEvent() = 0;
  // Every frame, with its seconds.
  virtual base::Event<float>& UpdateEvent() = 0;

  // True once the wait is over: AsyncYieldInstruction(base::EndOfFrame()).
  static base::Task<bool> AsyncYieldInstruction(base::Task<> yieldInstruction) {
    co_await yieldInstruction;
    co_return true;
  }
};

class ITickableService {
 public:
  virtual ~ITickableService() = default;
  // Once a second of frames, at most once a frame.
  virtual base::Event<>& SecondElapsed() = 0;
};

}  // namespace foundation
