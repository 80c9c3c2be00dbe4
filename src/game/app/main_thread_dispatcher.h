#pragma once
#include <functional>
#include <utility>

#include "base/context.h"

namespace game {

// Takes work from any thread to the main thread, where it runs in the order it came. Made on the main thread.
class MainThreadDispatcher {
 public:
  explicit MainThreadDispatcher(base::Context& context = base::Context::Current()) : context_(context) {}

  void ExecuteOnMainThread(std::function<void()> action) const { context_.Post(std::move(action)); }

 private:
  base::Context& context_;
};

}  // namespace game
