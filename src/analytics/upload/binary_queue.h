#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace analytics {

// Records in one file, first in first out, each behind its length. They lie in a ring behind a header of five numbers.
// What a change writes lies where the present header counts nothing, and the new header goes out in one stroke:
// whenever the process is killed, the next one finds the queue as it was before the change or after it.
class BinaryQueue {
 public:
  using Action = std::function<void(std::string_view record)>;

  static constexpr std::int64_t HeaderSize = 40;

  // The size is that of a new file's ring, which doubles when a record doesn't fit.
  explicit BinaryQueue(std::filesystem::path path, std::int64_t bufferSize = 102'400);
  virtual ~BinaryQueue();
  BinaryQueue(const BinaryQueue&) = delete;
  BinaryQueue& operator=(const BinaryQueue&) = delete;

  bool Exists() const { return std::filesystem::exists(path_); }
  // An empty file in the place of what there is.
  void Create() const;
  // Once, before everything below. Makes the file if there is none, and repairs one whose header can't be true. All
  // that can't be done throws.
  void Initialize();
  // Not an empty one.
  void Add(std::string_view record);
  void Dequeue(std::int64_t count);
  std::int64_t Count() const { return header_.elementCount; }
  // The oldest first; all, or at most so many.
  void ForEach(const Action& action) const { ForEach(Count(), action); }
  void ForEach(std::int64_t count, const Action& action) const;
  // The last bytes that were added, at most so many.
  std::string End(std::int64_t size) const;
  // Reads the length of every record, which takes long in a long file. Any thread may ask a queue of its own.
  bool IsWhole() const { return LookThrough() == header_; }
  // Keeps the records before the first impossible length. Throws if there are none.
  void Repair();
  // One that can't be deleted stays.
  void Delete();

  // The state now, at the start, and before records were last taken, for whoever looks for a mistake.
  std::string GetDebugData() const;
  const std::string& InitialDebugData() const { return initialDebugData_; }
  const std::string& DequeueDebugData() const { return dequeueDebugData_; }

 protected:
  // Tests die here.
  virtual void Write(std::int64_t offset, std::string_view bytes);

 private:
  // All offsets count from the start of the file.
  struct Header {
    std::int64_t bufferSize;
    std::int64_t firstElementStart = HeaderSize;
    // Where the ring goes on at its start; the same as the next one if it doesn't.
    std::int64_t lastUnringedElementEnd = HeaderSize;
    std::int64_t lastElementEnd = HeaderSize;
    std::int64_t elementCount = 0;

    bool Ringed() const { return lastElementEnd < firstElementStart; }
    std::int64_t TotalFileSize() const { return HeaderSize + bufferSize; }
    std::int64_t UsedBytes() const { return lastElementEnd - firstElementStart + (Ringed() ? bufferSize : 0); }
    bool IsSound(std::int64_t fileSize) const;
    std::string ToBytes() const;
    bool operator==(const Header&) const = default;
  };
  struct Range {
    std::int64_t start;
    std::int64_t end;
  };

  Header ReadHeader() const;
  void WriteHeader(const Header& header);
  void Expand(Header& header);
  Range TakeFirst(Header& header) const;
  std::optional<Range> FirstIn(Range run) const;
  Header LookThrough() const;
  std::string Read(Range range) const;

  std::filesystem::path path_;
  Header header_;
  int file_ = -1;
  mutable std::int64_t position_ = 0;  // where the last access ended
  std::string initialDebugData_;
  std::string dequeueDebugData_;
};

}  // namespace analytics
