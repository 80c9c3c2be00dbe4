#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "analytics/i_event_counter.h"

namespace analytics {

// Keeps the counts in a file of its own, which is right after every change, even if the process is killed: a count
// changes in place, a new name brings a new file. The first use reads it. There is one counter in a process.
class EventCounter : public IEventCounter {
 public:
  // An install whose first counter file is written right after an update counts only names that are set once: what
  // happened before the update is unknown.
  EventCounter(const std::filesystem::path& dataFolder, std::function<bool()> isUpdatingUser);

  void IncrementCount(std::string_view eventName) override;
  std::optional<int> TryGetEventCount(std::string_view eventName) override;
  void SetEventCount(std::string_view eventName, int count) override;

 private:
  enum class LoadState { NotLoaded, Loaded, FailedToLoad };

  bool Load();
  void ReadOrStartAfresh();
  void Parse(std::string_view file);
  void Save();
  void WriteFile();
  void OpenFile();
  void WriteCount(std::size_t index);

  std::filesystem::path path_;
  std::function<bool()> isUpdatingUser_;
  LoadState state_ = LoadState::NotLoaded;
  bool countsNewNames_ = true;
  std::vector<std::string> names_;
  std::vector<int32_t> counts_;
  std::map<std::string, std::size_t, std::less<>> indexOf_;
  // Open as long as it holds the same names as names_.
  std::fstream file_;
  std::size_t countsOffset_ = 0;
};

}  // namespace analytics
