#pragma once
#include <chrono>
#include <filesystem>

namespace engine {

// Of all programs that want to keep files in the same folder, the first one has it to itself until this object goes,
// or the process ends in whatever way.
class FolderLock {
 public:
  // Waits for so long if another one has it.
  explicit FolderLock(const std::filesystem::path& folder, std::chrono::milliseconds patience = {});
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;
  FolderLock& operator=(const FolderLock&) = delete;

  bool IsTaken() const { return isTaken_; }  // by another one

 private:
  int file_;
  bool isTaken_;
};

}  // namespace engine
