#pragma once
#include <deque>
#include <memory>

#include "base/cancellation.h"
#include "base/task.h"
#include "table/dispatcher.h"

namespace table {

// Plays commands one after the other, each on a later frame than the one before and only when that has been shown.
class Scheduler {
 public:
  // The dispatcher must outlive this.
  explicit Scheduler(const Dispatcher& dispatcher);
  // A command that is being shown goes on to its end.
  ~Scheduler();
  Scheduler(const Scheduler&) = delete;
  Scheduler& operator=(const Scheduler&) = delete;

  // At any time, also from within a handler.
  void Schedule(Command command);
  // Nothing if it runs already.
  void Run(bool stopWhenQueueEmpty = false);
  // Counts between commands, and only while it runs.
  void SetPaused(bool isPaused);
  // Cancels what is being shown; what waits will be played by the next Run.
  void Stop();
  // Forgets what waits and cancels what is being shown, but runs on.
  void Clear();

  bool IsRunning() const;
  // For whatever belongs to the present commands. Read after a Stop or Clear it is a fresh one.
  base::CancellationToken CancellationToken() const;
  // The end of the latest run.
  base::Task<bool> AsyncWaitCompletion() const;

 private:
  struct State;
  static base::Task<> Play(std::shared_ptr<State> state, int run, bool stopWhenQueueEmpty);

  std::shared_ptr<State> state_;
};

}  // namespace table
