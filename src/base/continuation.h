#pragma once
#include <coroutine>
#include <utility>

namespace base {

// A suspended coroutine, owned by what it waits for: dropping the wait destroys the coroutine with its locals.
class Continuation {
 public:
  Continuation() = default;
  explicit Continuation(std::coroutine_handle<> handle) : handle_(handle) {}
  Continuation(Continuation&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
  Continuation& operator=(Continuation&& other) noexcept {
    if (auto old = std::exchange(handle_, std::exchange(other.handle_, nullptr))) old.destroy();
    return *this;
  }
  ~Continuation() {
    if (auto old = std::exchange(handle_, nullptr)) old.destroy();
  }

  void Resume() { std::exchange(handle_, nullptr).resume(); }

 private:
  std::coroutine_handle<> handle_;
};

}  // namespace base
