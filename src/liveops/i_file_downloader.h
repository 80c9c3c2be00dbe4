#pragma once
#include <functional>
#include <optional>
#include <string>

#include "base/task.h"

namespace liveops {

// Turns an address into a local file. Failures are logged there and come back as nothing.
class IFileDownloader {
 public:
  virtual ~IFileDownloader() = default;

  // Where the file of this address is kept, whether it is there yet or not.
  virtual std::optional<std::string> GetFilePath(std::string url) = 0;
  // The path of a readable copy. What begins with "/" is a local file already. `progress` hears values from 0 to 1.
  virtual base::Task<std::optional<std::string>> Download(std::string url,
                                                          std::function<void(float)> progress = {}) = 0;
};

}  // namespace liveops
