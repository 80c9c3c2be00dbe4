#pragma once
#include <algorithm>
#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <iterator>
#include <memory>
#include <utility>
#include <vector>

#include "base/attempt.h"
#include "base/context.h"
#include "base/task.h"

namespace base {

// A flow that its component can stop. It runs its first step inside the starting call, is asked once a frame whether
// its wait is over, and is destroyed, wherever it stands, when it is stopped. Inside one:
//   co_await Routine::Frame();  co_await Routine::Seconds(0.8);  co_await Routine::Until(condition);  co_await task;
class [[nodiscard]] Routine {
 public:
  using Condition = std::function<bool()>;

  struct promise_type {
    Condition isOver = Frame();
    std::exception_ptr error;

    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    std::suspend_always await_transform(Condition condition) {
      isOver = std::move(condition);
      return {};
    }
    template <class T>
    auto await_transform(Task<T> task) {
      struct Wait {
        Task<T> task;
        bool await_ready() const { return task.IsCompleted(); }
        void await_suspend(std::coroutine_handle<>) {}
        T await_resume() { return task.operator co_await().await_resume(); }
      };
      isOver = [task] { return task.IsCompleted(); };
      return Wait{task};
    }
  };

  static Condition Frame() {
    return [] { return true; };
  }
  static Condition Seconds(double seconds) {
    const double& time = Context::Current().Frames().time;
    return [&time, end = time + seconds - 1e-6] { return time >= end; };
  }
  static Condition Until(Condition condition) { return condition; }

  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
  }
  ~Routine() {
    if (handle_) handle_.destroy();
  }

  // Begins, or goes on if its wait is over; true when it has ended. Its error leaves here.
  bool Step() {
    if (handle_.promise().isOver()) handle_.resume();
    if (handle_.promise().error) std::rethrow_exception(handle_.promise().error);
    return handle_.done();
  }

 private:
  explicit Routine(std::coroutine_handle<promise_type> handle) : handle_(handle) {}
  std::coroutine_handle<promise_type> handle_;
};

// The running routines of one owner. A routine may stop itself or others, and start new ones.
class Routines {
 public:
  using Id = std::weak_ptr<void>;

  Id Start(Routine routine) {
    const auto running = running_.emplace_back(std::make_shared<Running>(std::move(routine)));
    const bool isWithinStep = std::exchange(stepping_, true);
    Step(*running);
    stepping_ = isWithinStep;
    DestroyStopped();
    return running;
  }
  void Stop(const Id& id) {
    const auto stopped = id.lock();
    for (auto& running : running_)
      if (running == stopped) running->stopped = true;
    DestroyStopped();
  }
  void StopAll() {
    for (auto& running : running_) running->stopped = true;
    DestroyStopped();
  }
  bool IsEmpty() const { return running_.empty(); }

  // Once a frame; who started within this frame waits for the next. Errors go to the console and end their routine.
  void Step() {
    stepping_ = true;
    const auto count = running_.size();
    const auto frame = Context::Current().Frames().frame;
    for (std::size_t i = 0; i < count; ++i) {
      const auto running = running_[i];
      if (!running->stopped && running->started != frame) Step(*running);
    }
    stepping_ = false;
    DestroyStopped();
  }

 private:
  struct Running {
    explicit Running(Routine started) : routine(std::move(started)) {}
    Routine routine;
    std::uint64_t started = Context::Current().Frames().frame;
    bool stopped = false;
  };

  static void Step(Running& running) {
    if (!Attempt("a routine", [&] { running.stopped |= running.routine.Step(); })) running.stopped = true;
  }

  // None while one is at its step: it may be that one. What they undo at their end may start and stop others.
  void DestroyStopped() {
    if (stepping_) return;
    const auto isStopped = [](const auto& running) { return running->stopped; };
    std::vector<std::shared_ptr<Running>> stopped;
    std::ranges::copy_if(running_, std::back_inserter(stopped), isStopped);
    std::erase_if(running_, isStopped);
  }

  std::vector<std::shared_ptr<Running>> running_;
  bool stepping_ = false;
};

}  // namespace base
