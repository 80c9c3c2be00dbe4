#pragma once
#include <cstddef>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "base/cancellation.h"
#include "base/context.h"
#include "base/event.h"
#include "base/task.h"

namespace base {

Task<> NextFrame();
Task<> EndOfFrame();

// Seconds of scaled frame time, of frame time, and of real time, which also passes while suspended. A cancelled delay
// just ends early.
Task<> Delay(double seconds, CancellationToken token = {});
Task<> DelayUnscaled(double seconds, CancellationToken token = {});
Task<> DelayRealtime(double seconds, CancellationToken token = {});

// Asks once a frame; never over inside the call that made it.
Task<> WaitUntil(std::function<bool()> isOver);

namespace detail {

template <class T>
Task<> Ended(Task<T> task, Completion<std::size_t> ended, std::size_t index) {
  try {
    co_await task;
  } catch (...) {  // whoever reads the task itself sees its error
  }
  ended.Set(index);
}

template <class T>
Task<> ForgetResult(Task<T> task) {
  co_await task;
}

}  // namespace detail

// Ends when all have ended; then throws the first error in their order.
template <class T>
Task<> WhenAll(std::vector<Task<T>> tasks) {
  std::exception_ptr error;
  for (auto& task : tasks) {
    try {
      co_await task;
    } catch (...) {
      if (!error) error = std::current_exception();
    }
  }
  if (error) std::rethrow_exception(error);
}

template <class... T>
Task<> WhenAll(Task<T>... tasks) {
  std::vector<Task<>> all{detail::ForgetResult(std::move(tasks))...};
  return WhenAll(std::move(all));
}

// The index of the first that ends, in whatever way.
template <class... T>
Task<std::size_t> WhenAny(Task<T>... tasks) {
  Completion<std::size_t> first;
  std::size_t index = 0;
  (Detach(detail::Ended(std::move(tasks), first, index++)), ...);
  return first.Get();
}

template <class T>
Task<std::size_t> WhenAny(std::vector<Task<T>> tasks) {
  Completion<std::size_t> first;
  for (std::size_t i = 0; i < tasks.size(); ++i) Detach(detail::Ended(std::move(tasks[i]), first, i));
  return first.Get();
}

// The next raise of an event, with what it carries.
template <class... Args>
auto Next(Event<Args...>& event) {
  if constexpr (sizeof...(Args) == 0) {
    Completion<> next;
    event.SubscribeOnce([next] { next.Set(); });
    return next.Get();
  } else if constexpr (sizeof...(Args) == 1) {
    Completion<std::decay_t<Args>...> next;
    event.SubscribeOnce([next](Args... args) { next.Set(args...); });
    return next.Get();
  } else {
    Completion<std::tuple<std::decay_t<Args>...>> next;
    event.SubscribeOnce([next](Args... args) { next.Set({args...}); });
    return next.Get();
  }
}

// Runs `function` on a worker thread; the result comes back on the main thread, on a later frame.
template <class F>
auto RunOnWorker(F function) -> Task<std::invoke_result_t<F>> {
  using Result = std::invoke_result_t<F>;
  struct Job {
    F function;
    std::optional<detail::Stored<Result>> result;
    std::exception_ptr error;
  };
  auto job = std::make_shared<Job>(Job{std::move(function), {}, {}});
  Completion<Result> completion;
  Context::Current().Submit(
      [job = job.get()] {
        try {
          if constexpr (std::is_void_v<Result>) {
            job->function();
            job->result.emplace();
          } else {
            job->result.emplace(job->function());
          }
        } catch (...) {
          job->error = std::current_exception();
        }
      },
      [job, completion] { job->error ? completion.SetError(job->error) : completion.Set(std::move(*job->result)); });
  return completion.Get();
}

}  // namespace base
