#include "analytics/upload/binary_queue.h"

#include <fcntl.h>
#include <unistd.h>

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
  if (!std::filesystem::exists(path_)) Create();
  file_ = open(path_.c_str(), O_RDWR | O_CLOEXEC);
  if (file_ < 0) Fail("opening " + path_.string());
  header_ = ReadHeader();
  initialDebugData_ = GetDebugData();
}

// Written aside and moved into place, so that there is a whole file or none.
void BinaryQueue::Create() const {
  auto aside = path_;
  aside += ".tmp";
  engine::WriteFile(aside, header_.ToBytes() + std::string(std::size_t(header_.bufferSize), '\0'));
  std::filesystem::rename(aside, path_);
}

void BinaryQueue::Add(std::string_view record) {
  const std::int64_t size = lengthSize + std::int64_t(record.size());
  Header next = header_;
  const auto roomAtTheEnd = [&next] { return next.TotalFileSize() - next.lastElementEnd; };
  const std::int64_t gap = !next.Ringed() && roomAtTheEnd() < size ? roomAtTheEnd() : 0;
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
  header.bufferSize *= 2;
  std::filesystem::resize_file(path_, std::uintmax_t(header.TotalFileSize()));
  if (!header.Ringed()) return;
  const std::string moved = Read(HeaderSize, header.lastElementEnd);
  Write(header.lastUnringedElementEnd, moved);
  header.lastElementEnd = header.lastUnringedElementEnd += std::int64_t(moved.size());
}

void BinaryQueue::Dequeue(std::int64_t count) {
  if (count > header_.elementCount)
    throw std::out_of_range("You tried to dequeue more items than are in the binary queue.");
  if (count < 0) throw std::invalid_argument("You tried to dequeue negative number of events. This is not allowed.");
  dequeueDebugData_ = GetDebugData() + " dequeueCount: " + std::to_string(count);
  Header next = header_;
  for (; count > 0; --count) {
    if (next.Ringed() && next.firstElementStart == next.lastUnringedElementEnd) {
      next.firstElementStart = HeaderSize;
      next.lastUnringedElementEnd = next.lastElementEnd;
    }
    const auto length =
        ByteReader(Read(next.firstElementStart, next.firstElementStart + lengthSize)).Number<std::int32_t>();
    next.firstElementStart += lengthSize + length;
    if (length < 0 || next.firstElementStart > next.lastUnringedElementEnd) throw std::runtime_error(damaged);
    --next.elementCount;
  }
  WriteHeader(next);
}

// The records fill their place exactly, or none of them can be trusted.
void BinaryQueue::ForEach(const std::function<void(std::string_view record)>& action) const {
  std::int64_t count = 0;
  const auto forEachIn = [&](std::int64_t from, std::int64_t to) {
    const std::string run = Read(from, to);
    for (ByteReader reader(run); reader.Left() > 0; ++count)
      action(reader.Take(std::size_t(reader.Number<std::int32_t>())));
  };
  forEachIn(header_.firstElementStart, header_.lastUnringedElementEnd);
  if (header_.Ringed()) forEachIn(HeaderSize, header_.lastElementEnd);
  if (count != header_.elementCount) throw std::runtime_error(damaged);
}

void BinaryQueue::Delete() {
  std::error_code ignored;
  std::filesystem::remove(path_, ignored);
}

// ---- The file

std::string BinaryQueue::Header::ToBytes() const {
  std::string bytes;
  for (const auto number : {bufferSize, firstElementStart, lastUnringedElementEnd, lastElementEnd, elementCount})
    bytes += Bytes(number);
  return bytes;
}

BinaryQueue::Header BinaryQueue::ReadHeader() const {
  const std::string bytes = Read(0, HeaderSize);
  ByteReader reader(bytes);
  const auto next = [&reader] { return reader.Number<std::int64_t>(); };
  const Header header{next(), next(), next(), next(), next()};
  const std::int64_t largestSize = std::int64_t(std::filesystem::file_size(path_)) - HeaderSize;
  const auto isInside = [&header](std::int64_t offset) {
    return offset >= HeaderSize && offset <= header.TotalFileSize();
  };
  const bool isSound = header.bufferSize > 0 && header.bufferSize <= largestSize &&
                       isInside(header.firstElementStart) && isInside(header.lastUnringedElementEnd) &&
                       isInside(header.lastElementEnd) && header.elementCount >= 0 &&
                       header.lastUnringedElementEnd >= header.firstElementStart &&
                       (header.Ringed() || header.lastUnringedElementEnd == header.lastElementEnd);
  if (!isSound) throw std::runtime_error(damaged);
  return header;
}

void BinaryQueue::WriteHeader(const Header& header) {
  Write(0, header.ToBytes());
  header_ = header;
}

std::string BinaryQueue::Read(std::int64_t from, std::int64_t to) const {
  std::string bytes(std::size_t(to - from), '\0');
  const auto count = pread(file_, bytes.data(), bytes.size(), from);
  if (count < 0) Fail("reading " + path_.string());
  if (std::size_t(count) < bytes.size()) throw std::runtime_error(damaged);
  position_ = to;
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
