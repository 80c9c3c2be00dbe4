#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

namespace analytics {

// Records in one file, first in first out, each behind its length. They lie in a ring behind a header of five numbers.
// What a change writes lies where the present header counts nothing, and the new header goes out in one stroke:
// whenever the process is killed, the next one finds the queue as it was before the change or after it.
class BinaryQueue {
 public:
  static constexpr std::int64_t HeaderSize = 40;

  // The size is that of a new file's ring, which doubles when a record doesn't fit.
  explicit BinaryQueue(std::filesystem::path path, std::int64_t bufferSize = 102'400);
  virtual ~BinaryQueue();
  BinaryQueue(const BinaryQueue&) = delete;
  BinaryQueue& operator=(const BinaryQueue&) = delete;

  // Once, before everything below. Makes the file if there is none. All that can't be done or read throws.
  void Initialize();
  void Add(std::string_view record);
  void Dequeue(std::int64_t count);
  // The oldest first.
  void ForEach(const std::function<void(std::string_view record)>& action) const;
  // Also a file that can't be read; one that can't be deleted stays.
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
    std::string ToBytes() const;
  };

  void Create() const;
  Header ReadHeader() const;
  void WriteHeader(const Header& header);
  void Expand(Header& header);
  std::string Read(std::int64_t from, std::int64_t to) const;

  std::filesystem::path path_;
  Header header_;
  int file_ = -1;
  mutable std::int64_t position_ = 0;  // where the last access ended
  std::string initialDebugData_;
  std::string dequeueDebugData_;
};

}  // namespace analytics
