#pragma once
#include <cstddef>
#include <deque>
#include <functional>
#include <memory>
#include <type_traits>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "base/cancellation.h"
#include "base/clock.h"
#include "base/console.h"
#include "base/continuation.h"
#include "base/frame_clock.h"
#include "base/random.h"
#include "base/task.h"

namespace base {

class WorkerPool;

struct ContextOptions {
  std::shared_ptr<IClock> clock;   // absent: the system's
  std::shared_ptr<Random> random;  // absent: unpredictable
  unsigned workers = 4;            // 0: on the main thread, at the next frame
};

// Owns what a process has only one of. The program makes one, every test makes its own; main thread only, but for
// Post().
class Context {
 public:
  explicit Context(ContextOptions options = {});
  ~Context();
  Context(const Context&) = delete;
  Context& operator=(const Context&) = delete;

  static Context& Current();
  static bool Exists();

  IClock& Clock() { return *clock_; }
  Random& Randomness() { return *random_; }
  Console& Log() { return console_; }
  WorkerPool& Workers() { return *workers_; }
  FrameClock& Frames() { return frames_; }

  // The one instance of T that is reached from anywhere; made at first use if it can be.
  template <class T>
  T& Get();
  template <class T>
  T* Find() const;
  template <class T>
  void Set(std::shared_ptr<T> instance) {
    instances_[typeid(T)] = std::move(instance);
  }

  // Runs `work` on a worker thread and then `done` on the main thread, on a later frame.
  void Submit(std::function<void()> work, std::function<void()> done);

  // Runs `function` on the main thread, on a later frame, first in first out. From any thread.
  void Post(std::function<void()> function);

  // The stages of a frame that concern waiting; the ready queue is drained after each stage.
  void BeginFrame(double seconds);
  void RunDueWaits();
  void RunEndOfFrameWaits();
  void Drain();
  // All stages: a frame without a scene.
  void Step(double seconds = 1.0 / 60);
  // Real and wall time pass, frames don't.
  void PassRealTime(double seconds);

  void ResumeLater(std::vector<Continuation> waiters);

  // Drops all flows that wait for time or for workers. For the end: work runs on the main thread from then on.
  void DropWaits();

 private:
  friend Task<> NextFrame();
  friend Task<> EndOfFrame();
  friend Task<> Delay(double, CancellationToken);
  friend Task<> DelayUnscaled(double, CancellationToken);
  friend Task<> DelayRealtime(double, CancellationToken);
  friend Task<> WaitUntil(std::function<bool()>);

  struct Wait {
    std::function<bool()> isOver;
    Completion<> completion;
  };
  Task<> AddWait(std::vector<Wait>& waits, std::function<bool()> isOver);
  static void CompleteDue(std::vector<Wait>& waits);

  Context* previous_;
  std::shared_ptr<IClock> clock_;
  std::shared_ptr<Random> random_;
  Console console_;
  FrameClock frames_;
  std::deque<Continuation> ready_;
  std::vector<Wait> waits_;
  std::vector<Wait> endOfFrameWaits_;
  struct Posted;
  std::unique_ptr<Posted> posted_;
  std::unique_ptr<WorkerPool> workers_;
  std::unordered_map<std::type_index, std::shared_ptr<void>> instances_;
};

template <class T>
T* Context::Find() const {
  const auto found = instances_.find(typeid(T));
  return found == instances_.end() ? nullptr : static_cast<T*>(found->second.get());
}

template <class T>
T& Context::Get() {
  if (auto* found = Find<T>()) return *found;
  if constexpr (std::is_default_constructible_v<T>) {
    auto made = std::make_shared<T>();
    Set<T>(made);
    return *made;
  } else {
    throw std::logic_error(std::string("nothing of this type in the context: ") + typeid(T).name());
  }
}

}  // namespace base
