#pragma once
#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <string_view>
#include <vector>

#include "base/context.h"
#include "base/waits.h"

namespace base::testing {

// The fixture of all rooms: its own context with a fixed date (2026-01-15 12:00 UTC), seed 1 and inline workers. Fails
// on exceptions in the console that the test didn't announce, and on coroutines left over.
class ContextTest : public ::testing::Test {
 public:
  ContextTest();
  ~ContextTest() override;

 protected:
  Context& GetContext() { return *context_; }
  ManualClock& Clock() { return *clock_; }

  // One frame. Overridden where there is more to step.
  virtual void Step(double seconds = 1.0 / 60) { context_->Step(seconds); }
  void StepFor(double seconds) {
    for (double passed = 0; passed < seconds - 1e-9; passed += 1.0 / 60) Step();
  }
  // Steps until the task ends, ten minutes of frames at most, and returns its result.
  template <class T>
  typename Task<T>::Value StepUntil(Task<T> task) {
    for (int frame = 0; frame < 36000 && !task.IsCompleted(); ++frame) Step();
    if (!task.IsCompleted()) throw std::runtime_error("the task never ended");
    return task.Result();
  }
  void StepUntil(const std::function<bool()>& condition) {
    for (int frame = 0; frame < 36000; ++frame) {
      if (condition()) return;
      Step();
    }
    throw std::runtime_error("the condition never came true");
  }

  // Exceptions whose text contains `part` are part of this test, which must see at least one.
  void ExpectException(std::string_view part) { expected_.emplace_back(part); }

 private:
  long coroutinesBefore_;
  std::shared_ptr<ManualClock> clock_;
  std::unique_ptr<Context> context_;
  std::vector<std::string> expected_;
};

}  // namespace base::testing
