/*
 * Holds records in two places: file_ has the older ones, unsaved_ those that couldn't be written
 * yet, so First and Remove go through the file before the rest. Open comes first, and Check before
 * the first batch. A failed write leaves its record in memory; a failed read or dequeue lets go of
 * the file, and the queue goes on without it.
 */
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

// The version byte also keeps a stored record from being empty, which BinaryQueue couldn't read
// back.
std::string ToBytes(std::string_view record) { return version + Bytes(record); }

// A damaged record, or one of another version, becomes an empty text instead of being dropped, so
// that the count given to Remove still matches the file.
std::string FromBytes(std::string_view bytes) {
  try {
    ByteReader reader(bytes);
    return std::string(reader.Byte() == version ? reader.Text() : "");
  } catch (const std::runtime_error&) {
    return "";
  }
}

}  // namespace

std::shared_ptr<BinaryQueue> UploadQueue::OpenFile() const {
  auto file = std::make_shared<BinaryQueue>(path_);
  file->Initialize();
  return file;
}

std::int32_t UploadQueue::Open() {
  try {
    file_ = OpenFile();
  } catch (const std::exception& error) {
    PutAside(error.what());
  }
  if (auto* log = logger_.Info()) log->Log(base::FormatText("Loaded {0} events to queue", {Count()}));
  return file_ ? Stat::LastIdIn(file_->End(100'000)) : 0;
}

// A worker reads the file as it is now: what is added meanwhile lies elsewhere.
base::Task<> UploadQueue::Check() {
  if (!file_) co_return;
  const auto isWhole = [file = OpenFile()] { return file->IsWhole(); };
  if (IsLong() ? co_await base::RunOnWorker(isWhole) : isWhole()) co_return;
  try {
    file_->Repair();
  } catch (const std::exception& error) {
    PutAside(error.what());
  }
}

void UploadQueue::PutAside(const std::string& why) {
  engine::TellProblem(path_, "it is put aside: " + why);
  file_.reset();
  base::Attempt("a new event queue", [this] {
    // An earlier file of that name is replaced. If a step fails, file_ stays null and records wait
    // in unsaved_.
    std::filesystem::rename(path_, path_.string() + ".unreadable");
    file_ = OpenFile();
  });
}

// A shorter one is read sooner than a worker would begin.
bool UploadQueue::IsLong() const {
  std::error_code isMissing;
  const auto size = std::filesystem::file_size(path_, isMissing);
  return !isMissing && size > 1'000'000;
}

void UploadQueue::Add(std::string record) {
  unsaved_.push_back(std::move(record));
  // If others wait already, there is no file or a write has failed; the next try is then left to
  // First.
  if (unsaved_.size() == 1) SaveRest();
}

void UploadQueue::SaveRest() {
  bool isSaved = true;
  while (file_ && !unsaved_.empty() && isSaved) {
    isSaved = Save([this] {
      file_->Add(ToBytes(unsaved_.front()));
      // Only once Add has succeeded, or a failed write would lose the record.
      unsaved_.pop_front();
    });
  }
}

std::vector<std::string> UploadQueue::First(std::size_t count) {
  SaveRest();
  std::vector<std::string> records;
  const auto read = [&] {
    file_->ForEach(std::int64_t(count), [&](std::string_view bytes) { records.push_back(FromBytes(bytes)); });
  };
  if (file_ && !Try(read)) {
    // From here on Saved() is 0, so Remove will count this batch in unsaved_ alone.
    file_.reset();
    records.clear();
  }
  const auto more = std::min(count - records.size(), unsaved_.size());
  records.insert(records.end(), unsaved_.begin(), unsaved_.begin() + std::ptrdiff_t(more));
  return records;
}

void UploadQueue::Remove(std::size_t count) {
  // Of 5 records with 3 in the file, 3 are dequeued and 2 leave unsaved_.
  const auto saved = std::min(count, Saved());
  unsaved_.erase(unsaved_.begin(), unsaved_.begin() + std::ptrdiff_t(count - saved));
  // After a failed Dequeue, First would give the same records again, so the file is let go.
  if (saved > 0 && !Save([&] { file_->Dequeue(std::int64_t(saved)); })) file_.reset();
  if (file_ && Count() == 0 && IsLong()) BeginAnew();
}

// The disk needs longer than a frame to forget a long file, which it does when nobody has it open.
void UploadQueue::BeginAnew() {
  base::Attempt("a new event queue", [this] {
    // The new file must be in place before OpenFile runs, or that would open the old one.
    BinaryQueue(path_).Create();
    Detach(base::RunOnWorker([old = std::exchange(file_, OpenFile())]() mutable { old.reset(); }));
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
