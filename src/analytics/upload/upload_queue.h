#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "analytics/i_analytics_proxy.h"
#include "analytics/upload/binary_queue.h"
#include "base/task.h"
#include "foundation/i_logger.h"

namespace analytics {

// The records that wait for their upload, oldest first. They are in a file, where the next run finds them.
class UploadQueue {
 public:
  UploadQueue(std::filesystem::path path, foundation::ILogger& logger, IAnalyticsProxy& proxy)
      : path_(std::move(path)), logger_(logger), proxy_(proxy) {}

  // Once, before everything below: opens what earlier runs left behind, and gives the last id there, or 0.
  std::int32_t Open();
  // Once, before the first ones are read: a damaged spot costs what lies behind it, and no more. Nothing waits
  // meanwhile but the upload.
  base::Task<> Check();
  void Add(std::string record);
  // The oldest ones. One that was damaged in the file is an empty text.
  std::vector<std::string> First(std::size_t count);
  void Remove(std::size_t count);
  std::size_t Count() const { return Saved() + unsaved_.size(); }

 private:
  std::shared_ptr<BinaryQueue> OpenFile() const;
  void PutAside(const std::string& why);
  bool IsLong() const;
  void BeginAnew();
  // What finds no room is tried again with each batch.
  void SaveRest();
  std::size_t Saved() const { return file_ ? std::size_t(file_->Count()) : 0; }
  bool Save(const std::function<void()>& change) const;
  bool Try(const std::function<void()>& access) const;

  std::filesystem::path path_;
  foundation::ILogger& logger_;
  IAnalyticsProxy& proxy_;
  std::shared_ptr<BinaryQueue> file_;  // null once it can't be read: the next run sees what is left of it
  std::deque<std::string> unsaved_;    // what found no room in the file, and all that has come since
};

}  // namespace analytics
