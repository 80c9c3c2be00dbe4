#pragma once

#include <cstddef>
#include <deque>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "analytics/i_analytics_proxy.h"
#include "analytics/upload/binary_queue.h"
#include "foundation/i_logger.h"

namespace analytics {

// The records that wait for their upload, oldest first: in memory, and in a file for the next run.
class UploadQueue {
 public:
  UploadQueue(std::filesystem::path path, foundation::ILogger& logger, IAnalyticsProxy& proxy)
      : path_(std::move(path)), logger_(logger), proxy_(proxy) {}

  // Takes up what earlier runs left behind.
  void Load();
  void Add(std::string record);
  void Remove(std::size_t count);

  // One that was damaged in the file is an empty text.
  const std::deque<std::string>& Records() const { return records_; }

 private:
  void Open();
  void Save(const std::function<void()>& change);
  // A file that fails goes, and the rest of the run is remembered in memory only.
  bool Try(const std::function<void()>& access);

  std::filesystem::path path_;
  foundation::ILogger& logger_;
  IAnalyticsProxy& proxy_;
  std::deque<std::string> records_;
  std::unique_ptr<BinaryQueue> file_;  // null once it has failed
};

}  // namespace analytics
