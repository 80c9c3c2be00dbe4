/*
 * Keeps records in a ring inside one file, read and written by offset through one descriptor.
 * Initialize opens the file and loads the header; after that Add and Dequeue work on a copy of
 * header_, and WriteHeader makes the change count, on the disk first and then in memory. Readers
 * walk a copy with TakeFirst and FirstIn. Where lengths or offsets can't be true, LookThrough
 * counts what is readable and Repair writes that as the new header.
 */
#include "analytics/upload/binary_queue.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <stdexcept>
#include <system_error>
#include <utility>

#include "analytics/bytes.h"
#include "base/number_format.h"
#include "engine/storage/files.h"

namespace analytics {
namespace {

constexpr std::int64_t lengthSize = 4;
constexpr const char* damaged = "the event queue is damaged";

[[noreturn]] void Fail(const std::string& what) { throw std::system_error(errno, std::system_category(), what); }

}  // namespace

BinaryQueue::BinaryQueue(std::filesystem::path path, std::int64_t bufferSize)
    : path_(std::move(path)), header_{bufferSize} {}

BinaryQueue::~BinaryQueue() {
  if (file_ >= 0) close(file_);
}

void BinaryQueue::Initialize() {
  if (file_ >= 0) return;
  if (!Exists()) Create();
  file_ = open(path_.c_str(), O_RDWR | O_CLOEXEC);
  if (file_ < 0) Fail("opening " + path_.string());
  header_ = ReadHeader();
  initialDebugData_ = GetDebugData();
  if (!header_.IsSound(std::int64_t(std::filesystem::file_size(path_)))) Repair();
}

// Written aside and moved into place, so that there is a whole file or none.
void BinaryQueue::Create() const {
  auto aside = path_;
  aside += ".tmp";
  // As long as Initialize hasn't run, header_ is that of an empty queue, so this needs a fresh
  // object. A ring of 102,400 bytes makes a file of 102,440.
  engine::WriteFile(aside, header_.ToBytes() + std::string(std::size_t(header_.bufferSize), '\0'));
  std::filesystem::rename(aside, path_);
}

void BinaryQueue::Add(std::string_view record) {
  const std::int64_t size = lengthSize + std::int64_t(record.size());
  Header next = header_;
  const auto roomAtTheEnd = [&next] { return next.TotalFileSize() - next.lastElementEnd; };
  // A record is never split: if the room at the end is too small, it stays a gap and the record
  // goes to the start. With a ring of 100 bytes (offsets 40 to 140), the first record at 100, the
  // end at 130 and a size of 24, the gap is 10, the record lands at 40 to 64, and UsedBytes grows
  // from 30 to 64, gap included.
  const std::int64_t gap = !next.Ringed() && roomAtTheEnd() < size ? roomAtTheEnd() : 0;
  // At least one byte stays free: in a full ring lastElementEnd would equal firstElementStart,
  // which reads as empty.
  if (gap + size + next.UsedBytes() >= next.bufferSize) {
    do Expand(next);
    while (roomAtTheEnd() < size);
  } else if (gap > 0 || roomAtTheEnd() == 0) {
    next.lastElementEnd = HeaderSize;
  }
  Write(next.lastElementEnd, Bytes(std::int32_t(record.size())).append(record));
  next.lastElementEnd += size;
  if (!next.Ringed()) next.lastUnringedElementEnd = next.lastElementEnd;
  ++next.elementCount;
  WriteHeader(next);
}

// The ring becomes one run again: what lay at its start moves behind the rest.
void BinaryQueue::Expand(Header& header) {
  // Only the caller's copy changes. A process killed after the resize leaves a file longer than
  // its header says, which IsSound accepts.
  header.bufferSize *= 2;
  std::filesystem::resize_file(path_, std::uintmax_t(header.TotalFileSize()));
  if (!header.Ringed()) return;
  const std::string moved = Read({HeaderSize, header.lastElementEnd});
  // This covers the gap and the new half, neither of which header_ counts, so the old ring stays
  // readable until WriteHeader.
  Write(header.lastUnringedElementEnd, moved);
  header.lastElementEnd = header.lastUnringedElementEnd += std::int64_t(moved.size());
}

void BinaryQueue::Dequeue(std::int64_t count) {
  if (count > header_.elementCount)
    throw std::out_of_range("You tried to dequeue more items than are in the binary queue.");
  if (count < 0) throw std::invalid_argument("You tried to dequeue negative number of events. This is not allowed.");
  dequeueDebugData_ = GetDebugData() + " dequeueCount: " + std::to_string(count);
  Header next = header_;
  // Each length is checked on the way; an impossible one throws before WriteHeader, and then
  // nothing has been taken.
  for (; count > 0; --count) TakeFirst(next);
  WriteHeader(next);
}

void BinaryQueue::ForEach(std::int64_t count, const Action& action) const {
  Header rest = header_;
  for (count = std::min(count, Count()); count > 0; --count) action(Read(TakeFirst(rest)));
}

// Where the oldest record lies, which the header then counts no more.
BinaryQueue::Range BinaryQueue::TakeFirst(Header& header) const {
  // The run at the back is used up: reading goes on at the start, and the ring is one run again.
  if (header.Ringed() && header.firstElementStart == header.lastUnringedElementEnd) {
    header.firstElementStart = HeaderSize;
    header.lastUnringedElementEnd = header.lastElementEnd;
  }
  const auto record = FirstIn({header.firstElementStart, header.lastUnringedElementEnd});
  if (!record) throw std::runtime_error(damaged);
  --header.elementCount;
  header.firstElementStart = record->end;
  return *record;
}

// Nothing if its length is impossible.
std::optional<BinaryQueue::Range> BinaryQueue::FirstIn(Range run) const {
  const std::int64_t start = run.start + lengthSize;
  if (start >= run.end) return std::nullopt;
  const std::int64_t end = start + ByteReader(Read({run.start, start})).Number<std::int32_t>();
  // A length of zero or less counts as damage, which is why Add takes no empty record. A 20-byte
  // record at 40 has its length at 40 to 44 and gives {44, 64}; the next one begins at 64.
  return end > start && end <= run.end ? std::optional(Range{start, end}) : std::nullopt;
}

std::string BinaryQueue::End(std::int64_t size) const {
  // In a ring only the piece at its start is read, so fewer bytes than asked for may come, and the
  // first may lie inside a record.
  const std::int64_t start = header_.Ringed() ? HeaderSize : header_.firstElementStart;
  return Read({std::max(start, header_.lastElementEnd - size), header_.lastElementEnd});
}

void BinaryQueue::Delete() {
  std::error_code ignored;
  std::filesystem::remove(path_, ignored);
}

// ---- A damaged file

// The header that counts all that can be read.
BinaryQueue::Header BinaryQueue::LookThrough() const {
  const auto fileSize = std::int64_t(std::filesystem::file_size(path_));
  Header whole = header_;
  whole.elementCount = 0;
  const auto endOfRecords = [&](std::int64_t start, std::int64_t end) {
    while (const auto record = FirstIn({start, std::min(end, fileSize)})) {
      start = record->end;
      ++whole.elementCount;
    }
    return start;
  };
  whole.firstElementStart = std::clamp(header_.firstElementStart, HeaderSize, fileSize);
  whole.lastUnringedElementEnd = endOfRecords(whole.firstElementStart, header_.lastUnringedElementEnd);
  // The two runs are read separately: a bad length in the first ends that run, but records at the
  // start of the ring still count.
  const auto ringEnd = endOfRecords(HeaderSize, header_.Ringed() ? header_.lastElementEnd : HeaderSize);
  whole.lastElementEnd = ringEnd > HeaderSize ? ringEnd : whole.lastUnringedElementEnd;
  if (header_.IsSound(fileSize)) return whole;
  // Where offsets are wrong, the count tells which records had been taken already.
  while (header_.elementCount > 0 && whole.elementCount > header_.elementCount) TakeFirst(whole);
  whole.bufferSize = fileSize - HeaderSize;
  return whole;
}

void BinaryQueue::Repair() {
  engine::TellProblem(path_, "it is damaged (" + initialDebugData_ + ")");
  const Header whole = LookThrough();
  if (whole.elementCount == 0) throw std::runtime_error(damaged);
  WriteHeader(whole);
}

// ---- The file

bool BinaryQueue::Header::IsSound(std::int64_t fileSize) const {
  const auto isInside = [this](std::int64_t offset) { return offset >= HeaderSize && offset <= TotalFileSize(); };
  // The bufferSize is tested first, since isInside measures against it.
  return bufferSize > 0 && bufferSize <= fileSize - HeaderSize && isInside(firstElementStart) &&
         isInside(lastUnringedElementEnd) && isInside(lastElementEnd) && lastUnringedElementEnd >= firstElementStart &&
         (Ringed() || lastUnringedElementEnd == lastElementEnd) && elementCount >= 0 &&
         (elementCount > 0) == (UsedBytes() > 0);
}

std::string BinaryQueue::Header::ToBytes() const {
  std::string bytes;
  // Five numbers of 8 bytes make up HeaderSize, and ReadHeader takes them in this same order, that
  // of the members.
  for (const auto number : {bufferSize, firstElementStart, lastUnringedElementEnd, lastElementEnd, elementCount})
    bytes += Bytes(number);
  return bytes;
}

BinaryQueue::Header BinaryQueue::ReadHeader() const {
  const std::string bytes = Read({0, HeaderSize});
  ByteReader reader(bytes);
  const auto next = [&reader] { return reader.Number<std::int64_t>(); };
  // Braces guarantee evaluation from left to right, so each call gives the next member.
  return {next(), next(), next(), next(), next()};
}

void BinaryQueue::WriteHeader(const Header& header) {
  // If this throws, header_ still describes what the queue held before the change.
  Write(0, header.ToBytes());
  header_ = header;
}

std::string BinaryQueue::Read(Range range) const {
  std::string bytes(std::size_t(range.end - range.start), '\0');
  const auto count = pread(file_, bytes.data(), bytes.size(), range.start);
  if (count < 0) Fail("reading " + path_.string());
  if (std::size_t(count) < bytes.size()) throw std::runtime_error(damaged);
  position_ = range.end;
  return bytes;
}

void BinaryQueue::Write(std::int64_t offset, std::string_view bytes) {
  const auto count = pwrite(file_, bytes.data(), bytes.size(), offset);
  if (count < 0) Fail("writing " + path_.string());
  if (std::size_t(count) < bytes.size()) throw std::runtime_error("the disk is full");
  position_ = offset + std::int64_t(bytes.size());
}

std::string BinaryQueue::GetDebugData() const {
  std::error_code error;
  const auto size = std::filesystem::file_size(path_, error);
  const std::string sizeText = !error                                          ? std::to_string(size)
                               : error == std::errc::no_such_file_or_directory ? "no file"
                                                                               : error.message();
  return base::FormatText(
      "bufferSize: {0} firstElementStart: {1} lastUnringedElementEnd: {2} lastElementEnd: {3} elementCount: {4} "
      "file.Position: {5} fileSize: {6}",
      {header_.bufferSize, header_.firstElementStart, header_.lastUnringedElementEnd, header_.lastElementEnd,
       header_.elementCount, position_, sizeText});
}

}  // namespace analytics
