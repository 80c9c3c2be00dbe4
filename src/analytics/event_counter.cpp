/*
 * Counts events by name in memory and keeps a binary file in step. The file holds a version byte,
 * the flag for new names, the number of names, the names, and then the counts in four bytes each,
 * so that one count can be overwritten in place. Reads and changes go through Load, which does its
 * work once. A new name or a closed file leads to a full rewrite by Save; other changes go through
 * WriteCount.
 */
#include "analytics/event_counter.h"

#include <stdexcept>
#include <utility>

#include "analytics/bytes.h"
#include "base/attempt.h"
#include "engine/storage/files.h"

namespace analytics {
namespace {

constexpr char version = 1;

}  // namespace

EventCounter::EventCounter(const std::filesystem::path& dataFolder, std::function<bool()> isUpdatingUser)
    : path_(dataFolder / "qlx_analytics_event_counts"), isUpdatingUser_(std::move(isUpdatingUser)) {}

void EventCounter::IncrementCount(std::string_view eventName) {
  // No count means an unknown name or a failed load. In the second case SetEventCount stops at
  // Load too, so nothing changes.
  if (const auto count = TryGetEventCount(eventName)) {
    SetEventCount(eventName, *count + 1);
  } else if (countsNewNames_) {
    SetEventCount(eventName, 1);
  }
}

std::optional<int> EventCounter::TryGetEventCount(std::string_view eventName) {
  if (!Load()) return std::nullopt;
  const auto found = indexOf_.find(eventName);
  return found == indexOf_.end() ? std::nullopt : std::optional<int>(counts_[found->second]);
}

void EventCounter::SetEventCount(std::string_view eventName, int count) {
  if (!Load()) return;
  // The index of a new name is the next free place; names_, counts_ and indexOf_ must grow
  // together to stay in step.
  const auto [entry, isNew] = indexOf_.try_emplace(std::string(eventName), names_.size());
  if (isNew) {
    names_.emplace_back(eventName);
    counts_.push_back(0);
  }
  counts_[entry->second] = count;
  // A file that was closed by a failed write is written anew as a whole, with the counts that are
  // in memory.
  if (isNew || !file_.is_open())
    Save();
  else
    base::Attempt("writing an event count", [&] { WriteCount(entry->second); });
}

// A file that is there but can't be opened stays as it is, and nothing is counted in this run: counting from zero would
// report milestones a second time.
bool EventCounter::Load() {
  if (state_ == LoadState::NotLoaded) {
    const bool isLoaded = base::Attempt("loading the event counts", [this] {
      // Settled before the file is read: a file that can be read replaces this answer with its own
      // flag, and one that is started afresh stores it.
      countsNewNames_ = !isUpdatingUser_();
      ReadOrStartAfresh();
    });
    state_ = isLoaded ? LoadState::Loaded : LoadState::FailedToLoad;
  }
  return state_ == LoadState::Loaded;
}

void EventCounter::ReadOrStartAfresh() {
  if (std::filesystem::exists(path_)) {
    // Outside the inner attempt on purpose: a failure to open must reach Load and end counting,
    // while unreadable content only leads to a fresh start.
    OpenFile();
    const bool isRead = base::Attempt("reading the event counts, which start afresh",
                                      [this] { Parse(engine::ReadFile(path_).value()); });
    if (isRead) return;
  }
  Save();
}

void EventCounter::Parse(std::string_view content) {
  ByteReader reader(content);
  if (reader.Byte() != version) throw std::runtime_error("unknown version of the event counts");
  const bool countsNewNames = reader.Byte() != 0;
  const int32_t count = reader.Number<int32_t>();
  // Each name takes five bytes at least, its length and its count.
  if (count < 0 || static_cast<std::size_t>(count) > reader.Left() / 5) {
    throw std::runtime_error("impossible number of event counts");
  }
  std::vector<std::string> names;
  std::map<std::string, std::size_t, std::less<>> indexOf;
  for (int32_t i = 0; i < count; ++i) {
    names.emplace_back(reader.Text());
    if (!indexOf.try_emplace(names.back(), i).second) throw std::runtime_error("an event is counted twice");
  }
  // What is left after the names is where the counts begin. For the names "a" and "bc" that is 6
  // bytes of header plus 2 and 3, so 11, and the second count is at 15.
  const std::size_t countsOffset = content.size() - reader.Left();
  std::vector<int32_t> counts;
  for (int32_t i = 0; i < count; ++i) counts.push_back(reader.Number<int32_t>());

  // Members change only after everything was read, so damaged content leaves them empty for the
  // fresh start.
  countsNewNames_ = countsNewNames;
  names_ = std::move(names);
  counts_ = std::move(counts);
  indexOf_ = std::move(indexOf);
  countsOffset_ = countsOffset;
}

void EventCounter::Save() {
  base::Attempt("writing the event counts", [this] { WriteFile(); });
}

void EventCounter::WriteFile() {
  std::string content = {version, static_cast<char>(countsNewNames_)};
  content += Bytes(static_cast<int32_t>(names_.size()));
  for (const std::string& name : names_) content += Bytes(name);
  countsOffset_ = content.size();
  for (const int32_t count : counts_) content += Bytes(count);

  // Closed first, as a handle on the replaced file would miss the new one. If the writing fails it
  // stays closed, and the next change tries a full rewrite.
  file_.close();
  engine::WriteFileAtomically(path_, content);
  OpenFile();
}

void EventCounter::OpenFile() {
  // With both in and out the file is neither created nor emptied.
  file_ = std::fstream(path_, std::ios::binary | std::ios::in | std::ios::out);
  if (!file_) throw std::runtime_error("cannot open " + path_.string());
}

// Not through mapped memory: some full disks end a program that writes there.
void EventCounter::WriteCount(std::size_t index) {
  file_.seekp(static_cast<std::streamoff>(countsOffset_ + 4 * index));
  // The flush hands the bytes to the system, so they survive if the process is killed.
  file_.write(Bytes(counts_[index]).data(), 4).flush();
  if (file_) return;
  // Being closed is the sign by which SetEventCount chooses Save next time.
  file_.close();
  throw std::runtime_error("cannot write " + path_.string());
}

}  // namespace analytics
