#pragma once
#include <functional>
#include <optional>
#include <string>

#include "base/task.h"

namespace liveops {

// Turns an address into a local file. Failures are logged there and come back as nothing.
class IFileDownloader {
 public:
  using LocalPath = std::optional<std::string>;
  using Progress = std::function<void(float)>;  // hears values from 0 to 1

  virtual ~IFileDownloader() = default;

  // Where the file of this address is kept, whether it is there yet or not.
  virtual LocalPath GetFilePath(std::string url) = 0;
  // The path of a readable copy. What begins with "/" is a local file already.
  virtual base::Task<LocalPath> Download(std::string url, Progress progress = {}) = 0;
};

}  // namespace liveops
