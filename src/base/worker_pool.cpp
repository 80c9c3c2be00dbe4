/*
 * Moves jobs from a waiting queue through the threads to an ended queue, whose callbacks run in
 * Collect(). Threads start one at a time as work is submitted, up to the wanted number; with none
 * wanted, Finish() runs the jobs on the calling thread. While threads run, one mutex guards the
 * queues, the running count and the stopping flag.
 */
#include "base/worker_pool.h"

#include <atomic>
#include <memory>
#include <utility>

#include "base/attempt.h"

namespace base {

WorkerPool::~WorkerPool() { Stop(); }

void WorkerPool::Stop() {
  {
    std::lock_guard lock(mutex_);
    stopping_ = true;
  }
  wake_.notify_all();
  for (auto& thread : threads_) thread.join();
  threads_.clear();
  wanted_ = 0;
  // Both queues are emptied before any job is destroyed, since destroying one may run code of its
  // captures.
  const auto waiting = std::exchange(waiting_, {});
  const auto ended = std::exchange(ended_, {});
}

void WorkerPool::Submit(std::function<void()> work, std::function<void()> done) {
  {
    std::lock_guard lock(mutex_);
    waiting_.push_back({std::move(work), std::move(done)});
  }
  if (threads_.size() < wanted_) threads_.emplace_back([this] { Work(); });
  wake_.notify_one();
}

void WorkerPool::Work() {
  std::unique_lock lock(mutex_);
  while (true) {
    wake_.wait(lock, [this] { return stopping_ || !waiting_.empty(); });
    // Stopping goes before waiting jobs; those are left for Stop() to drop.
    if (stopping_) return;
    Job job = std::move(waiting_.front());
    waiting_.pop_front();
    ++running_;
    lock.unlock();
    job.work();
    lock.lock();
    // Counted down and queued under one lock, so when Finish() wakes, the result is already there
    // to collect.
    --running_;
    ended_.push_back(std::move(job));
    idle_.notify_all();
  }
}

void WorkerPool::Collect() {
  if (wanted_ == 0) Finish();
  std::deque<Job> ended;
  {
    std::lock_guard lock(mutex_);
    ended.swap(ended_);
  }
  for (auto& job : ended) Attempt("the result of a worker", job.done);
}

void WorkerPool::Finish() {
  if (wanted_ == 0) {
    for (auto& job : std::exchange(waiting_, {})) {
      job.work();
      ended_.push_back(std::move(job));
    }
    return;
  }
  std::unique_lock lock(mutex_);
  idle_.wait(lock, [this] { return waiting_.empty() && running_ == 0; });
}

void WorkerPool::RunNow(std::size_t count, const std::function<void(std::size_t)>& work,
                        const std::function<void()>& here) {
  struct Progress {
    std::atomic<std::size_t> begun = 0, ended = 0;
  };
  // A worker that comes late, perhaps after this call, finds nothing left and doesn't touch `work`.
  const auto takePart = [&work, count, progress = std::make_shared<Progress>()] {
    // Each number is handed out once: with a count of 3, one thread may take 0 and 2, another 1,
    // and whoever draws 3 or more leaves.
    for (auto i = progress->begun++; i < count; i = progress->begun++) {
      work(i);
      if (++progress->ended == count) progress->ended.notify_one();
    }
    return progress;
  };
  for (std::size_t i = 1; i <= count && i <= wanted_; ++i) Submit(takePart, [] {});
  std::exception_ptr error;  // leaves only when nobody uses `work` any more
  try {
    here();
  } catch (...) {
    error = std::current_exception();
  }
  const auto progress = takePart();
  // Returns at once if the number has moved since it was loaded, so the last notification can't be
  // missed.
  for (auto ended = progress->ended.load(); ended < count; ended = progress->ended.load()) progress->ended.wait(ended);
  if (error) std::rethrow_exception(error);
}

}  // namespace base
