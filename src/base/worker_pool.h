#pragma once
#include <condition_variable>
#include <cstddef>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace base {

// Threads for work that hands its result back. Without threads, the work runs on the main thread, in order of
// submission, when results are collected: the form for tests.
class WorkerPool {
 public:
  explicit WorkerPool(unsigned threads) : wanted_(threads) {}
  ~WorkerPool();
  WorkerPool(const WorkerPool&) = delete;
  WorkerPool& operator=(const WorkerPool&) = delete;

  // `work` runs on a worker; `done` runs, and both are destroyed, on the main thread.
  void Submit(std::function<void()> work, std::function<void()> done);

  // Calls `done` for all work that has ended.
  void Collect();

  // Blocks until everything submitted so far has run; Collect() delivers it.
  void Finish();

  // Ends the threads when they are through with what they are at, and forgets all work that wasn't collected.
  void Stop();
  bool HasWork() const { return !waiting_.empty() || !ended_.empty(); }  // once it has stopped

  // Blocks until `work` has run for every number below `count`, here and on all workers that are free. For what is
  // needed at once. What must happen here is done first, while the workers begin.
  void RunNow(
      std::size_t count, const std::function<void(std::size_t)>& work, const std::function<void()>& here = [] {});

 private:
  struct Job {
    std::function<void()> work;
    std::function<void()> done;
  };
  void Work();

  unsigned wanted_;
  std::vector<std::thread> threads_;
  std::mutex mutex_;
  std::condition_variable wake_;
  std::condition_variable idle_;
  std::deque<Job> waiting_;
  std::deque<Job> ended_;
  unsigned running_ = 0;
  bool stopping_ = false;
};

}  // namespace base
