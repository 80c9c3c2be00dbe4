#include "analytics/upload/upload_queue.h"

#include <stdexcept>
#include <utility>

#include "analytics/bytes.h"
#include "base/attempt.h"
#include "base/number_format.h"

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

}  // namespace

void UploadQueue::Load() {
  const auto open = [this] { Open(); };
  if (!Try(open)) Try(open);
  if (auto* log = logger_.Info()) log->Log(base::FormatText("Loaded {0} events to queue", {records_.size()}));
}

void UploadQueue::Open() {
  records_.clear();
  file_ = std::make_unique<BinaryQueue>(path_);
  file_->Initialize();
  file_->ForEach([this](std::string_view bytes) { records_.push_back(FromBytes(bytes)); });
}

void UploadQueue::Add(std::string record) {
  records_.push_back(std::move(record));
  Save([this] { file_->Add(ToBytes(records_.back())); });
}

void UploadQueue::Remove(std::size_t count) {
  records_.erase(records_.begin(), records_.begin() + std::ptrdiff_t(count));
  Save([this, count] { file_->Dequeue(std::int64_t(count)); });
}

void UploadQueue::Save(const std::function<void()>& change) {
  if (!file_) return;
  const auto start = proxy_.GetDateTimeNowUtc();
  Try(change);
  if (auto* log = logger_.Verbose())
    log->Log(base::FormatText("Saving {0} event queue took {1} ms",
                              {records_.size(), (proxy_.GetDateTimeNowUtc() - start).TotalMilliseconds()}));
}

bool UploadQueue::Try(const std::function<void()>& access) {
  const auto what = [this] {
    return "the event queue (" + file_->GetDebugData() + "; at the start " + file_->InitialDebugData() + "; last " +
           file_->DequeueDebugData() + ")";
  };
  if (base::Attempt(what, access)) return true;
  file_->Delete();
  file_.reset();
  return false;
}

}  // namespace analytics
