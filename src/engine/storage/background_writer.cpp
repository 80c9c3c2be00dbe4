/*
 * Runs writings one at a time and keeps only the newest of those that wait. Write leaves one in
 * the queue and sends a worker; WriteNow and Finish work on the calling thread, once nobody else
 * is writing. Workers share the queue, so it can outlive the writer.
 */
#include "engine/storage/background_writer.h"

#include <condition_variable>
#include <exception>
#include <mutex>
#include <utility>

#include "base/attempt.h"
#include "base/waits.h"

namespace engine {

struct BackgroundWriter::Queue {
  void Put(Writing writing) {
    const std::lock_guard lock(mutex);
    last = std::move(writing);
  }
  void WriteAll() {
    std::unique_lock lock(mutex);
    if (!isWriting) WriteWhatIsLeft(lock);  // else who is writing does
  }
  void Finish() {
    std::unique_lock lock(mutex);
    stopped.wait(lock, [this] { return !isWriting; });
    WriteWhatIsLeft(lock);
  }
  // What fails is tried again with the next call, unless something newer has come.
  void WriteWhatIsLeft(std::unique_lock<std::mutex>& lock) {
    std::exception_ptr error;
    isWriting = true;
    while (last && !error) {
      // Leaves `last` empty, so that after the unlocked stretch it tells whether something newer
      // has come.
      auto write = std::exchange(last, nullptr);
      lock.unlock();
      try {
        write();
      } catch (...) {
        error = std::current_exception();
      }
      lock.lock();
      // Something newer makes the older failure pointless, and the loop goes on with it. Otherwise
      // the failed one goes back and the error ends the loop.
      if (last)
        error = nullptr;
      else if (error)
        last = std::move(write);
    }
    isWriting = false;
    // Has to come before the error is thrown, or whoever waits in Finish would not wake.
    stopped.notify_all();
    if (error) std::rethrow_exception(error);
  }

  std::mutex mutex;  // of what follows; nobody holds it while writing
  std::condition_variable stopped;
  bool isWriting = false;
  Writing last;
};

BackgroundWriter::BackgroundWriter() : queue_(std::make_shared<Queue>()) {}

void BackgroundWriter::Write(Writing writing) {
  queue_->Put(std::move(writing));
  base::Detach(base::RunOnWorker([queue = queue_] { queue->WriteAll(); }));
}

void BackgroundWriter::WriteNow(Writing writing) {
  queue_->Put(std::move(writing));
  Finish();
}

void BackgroundWriter::Finish() {
  base::Attempt("writing in the background", [this] { queue_->Finish(); });
}

base::Task<> BackgroundWriter::Written() const {
  return base::RunOnWorker([queue = queue_] { queue->Finish(); });
}

}  // namespace engine
