#pragma once
#include <filesystem>
#include <memory>

#include "base/task.h"
#include "engine/storage/background_writer.h"
#include "engine/storage/memory_preferences.h"

namespace engine {

// Preferences in one file. At the end of a frame that changed something, a worker gets a snapshot to write; Save and
// the destructor return when the last one is on the disk.
class Preferences final : public MemoryPreferences {
 public:
  explicit Preferences(std::filesystem::path file);
  ~Preferences() override;
  Preferences(const Preferences&) = delete;
  Preferences& operator=(const Preferences&) = delete;

  void Save() override;

 private:
  class File;
  static base::Task<> SaveAtEndOfFrame(std::weak_ptr<Preferences*> preferences);
  void Changed() override;
  BackgroundWriter::Writing Snapshot() const;

  std::shared_ptr<File> file_;
  BackgroundWriter writer_;
  std::shared_ptr<Preferences*> self_ = std::make_shared<Preferences*>(this);
  std::uint64_t changes_ = 0;
  bool isWaiting_ = false;
};

}  // namespace engine
