#pragma once
#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/continuation.h"
#include "base/kept.h"

namespace base {

template <class T = void>
class Task;

namespace detail {

struct Unit {};
template <class T>
using Stored = std::conditional_t<std::is_void_v<T>, Unit, T>;

void ResumeLater(std::vector<Continuation> waiters);
void ReportUnobserved(std::exception_ptr error) noexcept;

// How many coroutines exist; tests find forgotten ones by it.
inline long coroutineCount = 0;

template <class V>
struct TaskState {
  std::optional<V> value;
  std::exception_ptr error;
  std::vector<Continuation> waiters;
  bool observed = false;
  bool isAbandoned = false;  // nobody is left who could complete it

  ~TaskState() {
    if (error && !observed) ReportUnobserved(error);
  }
  bool IsDone() const { return value || error; }
  void Abandon() {
    isAbandoned = true;
    const auto dropped = std::move(waiters);
  }
};

// The completing side of a task. When it goes without completing, whoever still waits is dropped, and whoever comes
// later.
template <class V>
class Producer {
 public:
  Producer() = default;
  Producer(const Producer&) = delete;
  Producer& operator=(const Producer&) = delete;
  ~Producer() {
    if (!state->IsDone()) state->Abandon();
  }
  std::shared_ptr<TaskState<V>> state = std::make_shared<TaskState<V>>();
};

template <class T>
struct PromiseBase {
  std::shared_ptr<const Kept> keep;
  Producer<Stored<T>> producer;

  PromiseBase() { ++coroutineCount; }
  // A member coroutine of a Kept keeps the object's memory.
  template <class Self, class... Args>
    requires requires(Self& self) { self.KeepAlive(); }
  explicit PromiseBase(Self& self, Args&&...) : keep(self.KeepAlive()) {
    ++coroutineCount;
  }
  PromiseBase(const PromiseBase&) = delete;
  PromiseBase& operator=(const PromiseBase&) = delete;
  ~PromiseBase() { --coroutineCount; }

  std::suspend_never initial_suspend() noexcept { return {}; }

  struct Final {
    bool await_ready() noexcept { return false; }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> handle) noexcept {
      auto state = handle.promise().producer.state;
      auto kept = handle.promise().keep;
      handle.destroy();
      auto waiters = std::exchange(state->waiters, {});
      state.reset();  // so that an only waiter can take the value
      for (auto& waiter : waiters) waiter.Resume();
    }
    void await_resume() noexcept {}
  };
  Final final_suspend() noexcept { return {}; }
  void unhandled_exception() { producer.state->error = std::current_exception(); }
};

template <class T>
struct Promise : PromiseBase<T> {
  using PromiseBase<T>::PromiseBase;
  Task<T> get_return_object();
  template <class U>
  void return_value(U&& value) {
    this->producer.state->value.emplace(std::forward<U>(value));
  }
};

template <>
struct Promise<void> : PromiseBase<void> {
  using PromiseBase<void>::PromiseBase;
  Task<void> get_return_object();
  void return_void() { producer.state->value.emplace(); }
};

}  // namespace detail

// An operation that takes time. It runs at once up to its first real wait; any number of callers may await it, also
// after it has ended. An error reaches every awaiter, or the exception log when nobody awaits.
template <class T>
class [[nodiscard]] Task {
 public:
  using promise_type = detail::Promise<T>;
  using Value = detail::Stored<T>;

  explicit Task(std::shared_ptr<detail::TaskState<Value>> state) : state_(std::move(state)) {}

  static Task FromResult(Value value = {}) {
    auto state = std::make_shared<detail::TaskState<Value>>();
    state->value.emplace(std::move(value));
    return Task(std::move(state));
  }

  bool IsCompleted() const { return state_->IsDone(); }
  bool IsFailed() const { return state_->error != nullptr; }
  // The result of a completed task; throws its error.
  const Value& Result() const {
    state_->observed = true;
    if (state_->error) std::rethrow_exception(state_->error);
    return state_->value.value();
  }

  struct Awaiter {
    std::shared_ptr<detail::TaskState<Value>> state;
    bool await_ready() const { return state->IsDone(); }
    void await_suspend(std::coroutine_handle<> handle) {
      Continuation waiter(handle);
      if (!state->isAbandoned) state->waiters.push_back(std::move(waiter));
    }
    T await_resume() const {
      state->observed = true;
      if (state->error) std::rethrow_exception(state->error);
      if constexpr (!std::is_void_v<T>) return state.use_count() == 1 ? std::move(*state->value) : *state->value;
    }
  };
  Awaiter operator co_await() const& { return {state_}; }
  Awaiter operator co_await() && { return {std::move(state_)}; }

 private:
  std::shared_ptr<detail::TaskState<Value>> state_;
};

template <class T>
Task<T> detail::Promise<T>::get_return_object() {
  return Task<T>(this->producer.state);
}
inline Task<void> detail::Promise<void>::get_return_object() { return Task<void>(producer.state); }

// Lets a task run by itself: its error goes to the exception log.
template <class T>
void Detach(Task<T>) {}

// A task completed by hand: the first result wins, later ones are ignored. Its awaiters go on later in the same frame,
// in the order they began to wait, never inside Set. One that is a member of a Kept is made with it, so that nobody
// waits beyond its end: Completion<bool> closed_{*this};
template <class T = void>
class Completion {
 public:
  using Value = detail::Stored<T>;

  Completion() = default;
  explicit Completion(Kept& owner) { owner.Own(std::make_shared<Waiting>(producer_->state)); }

  static Completion Completed(Value value = {}) {
    Completion completion;
    completion.Set(std::move(value));
    return completion;
  }

  void Set(Value value = {}) const {
    if (IsCompleted()) return;
    producer_->state->value.emplace(std::move(value));
    detail::ResumeLater(std::exchange(producer_->state->waiters, {}));
  }
  void SetError(std::exception_ptr error) const {
    if (IsCompleted()) return;
    producer_->state->error = std::move(error);
    detail::ResumeLater(std::exchange(producer_->state->waiters, {}));
  }
  bool IsCompleted() const { return producer_->state->IsDone(); }
  Task<T> Get() const { return Task<T>(producer_->state); }

 private:
  struct Waiting : IDroppable {
    explicit Waiting(std::shared_ptr<detail::TaskState<Value>> waitedFor) : state(std::move(waitedFor)) {}
    void Drop() override { state->Abandon(); }
    std::shared_ptr<detail::TaskState<Value>> state;
  };
  std::shared_ptr<detail::Producer<Value>> producer_ = std::make_shared<detail::Producer<Value>>();
};

}  // namespace base
