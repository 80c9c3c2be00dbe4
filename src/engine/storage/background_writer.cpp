#include "engine/storage/background_writer.h"

#include <mutex>
#include <utility>

#include "base/attempt.h"
#include "base/waits.h"

namespace engine {

struct BackgroundWriter::Queue {
  void WriteAll() {
    while (IsWaiting()) {
      const std::unique_lock alone(writing, std::try_to_lock);
      if (!alone) return;  // who is writing looks again
      WriteLast();
    }
  }
  void Finish() {
    {
      const std::lock_guard alone(writing);
      WriteLast();
    }
    WriteAll();  // who came meanwhile counts on it
  }
  // What fails is tried again with the next call, unless something newer has come.
  void WriteLast() {
    Writing write;
    {
      const std::lock_guard lock(mutex);
      write = std::exchange(last, nullptr);
    }
    if (!write) return;
    try {
      write();
    } catch (...) {
      const std::lock_guard lock(mutex);
      if (last) return;  // which takes its place, and is written next
      last = std::move(write);
      throw;
    }
  }
  bool IsWaiting() {
    const std::lock_guard lock(mutex);
    return last != nullptr;
  }

  std::mutex writing;
  std::mutex mutex;
  Writing last;
};

BackgroundWriter::BackgroundWriter() : queue_(std::make_shared<Queue>()) {}

void BackgroundWriter::Write(Writing writing) {
  {
    const std::lock_guard lock(queue_->mutex);
    queue_->last = std::move(writing);
  }
  base::Detach(base::RunOnWorker([queue = queue_] { queue->WriteAll(); }));
}

void BackgroundWriter::Finish() {
  base::Attempt("writing in the background", [this] { queue_->Finish(); });
}

base::Task<> BackgroundWriter::Written() const {
  return base::RunOnWorker([queue = queue_] { queue->Finish(); });
}

}  // namespace engine
