#include "analytics/upload/upload_queue.h"

#include <algorithm>
#include <stdexcept>
#include <system_error>
#include <utility>

#include "analytics/bytes.h"
#include "analytics/upload/stat.h"
#include "base/attempt.h"
#include "base/number_format.h"
#include "base/waits.h"
#include "engine/storage/files.h"

namespace analytics {
namespace {

constexpr char version = 1;

std::string ToBytes(std::string_view record) { return version + Bytes(record); }

std::string FromBytes(std::string_view bytes) {
  try {
    ByteReader reader(bytes);
    return std::string(reader.Byte() == version ? reader.Text() : "");
  } catch (const std::runtime_error&) {
    return "";
  }
}

// Damaged ones had an id, too.
std::int32_t LastId(const BinaryQueue& queue) {
  std::vector<std::string> last;
  queue.ForEach(queue.Count() - 10, queue.Count(), [&](std::string_view bytes) { last.push_back(FromBytes(bytes)); });
  for (std::int32_t after = 0; !last.empty(); ++after, last.pop_back())
    if (const auto id = Stat::IdIn(last.back())) return *id + after;
  return 0;
}

}  // namespace

struct UploadQueue::Loaded {
  std::shared_ptr<BinaryQueue> file;
  bool wasWhole = true;
  std::int32_t lastId = 0;
};

// A shorter one is read sooner than a worker would begin, and events that come next are in it at once.
bool UploadQueue::IsLong() const {
  std::error_code isMissing;
  const auto size = std::filesystem::file_size(path_, isMissing);
  return !isMissing && size > 1'000'000;
}

// On any thread.
UploadQueue::Loaded UploadQueue::Open(const std::filesystem::path& path) {
  Loaded loaded{std::make_shared<BinaryQueue>(path)};
  loaded.wasWhole = loaded.file->Initialize();
  loaded.lastId = LastId(*loaded.file);
  return loaded;
}

base::Task<std::int32_t> UploadQueue::Load() {
  Loaded loaded;
  try {
    loaded = IsLong() ? co_await base::RunOnWorker([path = path_] { return Open(path); }) : Open(path_);
  } catch (const std::exception& error) {
    engine::TellProblem(path_, std::string("it is put aside: ") + error.what());
  }
  if (!loaded.file) {
    base::Attempt("a new event queue", [&] {
      std::filesystem::rename(path_, path_.string() + ".unreadable");
      loaded = Open(path_);
    });
  }
  file_ = loaded.file;
  if (!loaded.wasWhole) engine::TellProblem(path_, "it was damaged (" + file_->InitialDebugData() + ")");
  if (auto* log = logger_.Info()) log->Log(base::FormatText("Loaded {0} events to queue", {Count()}));
  co_return loaded.lastId;
}

void UploadQueue::Add(std::string record) {
  const bool isSaved = file_ && unsaved_.empty() && Save([&] { file_->Add(ToBytes(record)); });
  if (!isSaved) unsaved_.push_back(std::move(record));
}

std::vector<std::string> UploadQueue::First(std::size_t count) {
  std::vector<std::string> records;
  const auto read = [&] {
    file_->ForEach(0, std::int64_t(count), [&](std::string_view bytes) { records.push_back(FromBytes(bytes)); });
  };
  if (file_ && !Try(read)) {
    file_.reset();
    records.clear();
  }
  const auto more = std::min(count - records.size(), unsaved_.size());
  records.insert(records.end(), unsaved_.begin(), unsaved_.begin() + std::ptrdiff_t(more));
  return records;
}

void UploadQueue::Remove(std::size_t count) {
  const auto saved = std::min(count, Saved());
  unsaved_.erase(unsaved_.begin(), unsaved_.begin() + std::ptrdiff_t(count - saved));
  if (saved > 0 && !Save([&] { file_->Dequeue(std::int64_t(saved)); })) file_.reset();
  if (file_ && Count() == 0 && IsLong()) BeginAnew();
}

// The disk needs longer than a frame to forget a long file, which it does when nobody has it open.
void UploadQueue::BeginAnew() {
  base::Attempt("a new event queue", [this] {
    auto old = std::exchange(file_, nullptr);
    old->Delete();
    file_ = Open(path_).file;
    Detach(base::RunOnWorker([old = std::move(old)]() mutable { old.reset(); }));
  });
}

bool UploadQueue::Save(const std::function<void()>& change) const {
  const auto start = proxy_.GetDateTimeNowUtc();
  const bool isSaved = Try(change);
  if (auto* log = logger_.Verbose())
    log->Log(base::FormatText("Saving {0} event queue took {1} ms",
                              {Count(), (proxy_.GetDateTimeNowUtc() - start).TotalMilliseconds()}));
  return isSaved;
}

bool UploadQueue::Try(const std::function<void()>& access) const {
  const auto what = [this] {
    return "the event queue (" + file_->GetDebugData() + "; at the start " + file_->InitialDebugData() + "; last " +
           file_->DequeueDebugData() + ")";
  };
  return base::Attempt(what, access);
}

}  // namespace analytics
