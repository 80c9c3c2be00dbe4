/*
 * Makes a uniquely named folder on construction and removes it with its contents on destruction.
 */
#pragma once
#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

namespace base::testing {

// A new folder that goes with its owner.
class TemporaryFolder {
 public:
  TemporaryFolder() {
    // mkdtemp overwrites the six X in place, so it needs a writable, terminated buffer.
    std::string name = (std::filesystem::temp_directory_path() / "velmor_XXXXXX").string();
    if (!mkdtemp(name.data())) throw std::runtime_error("can't make a temporary folder");
    path_ = name;
  }
  ~TemporaryFolder() { std::filesystem::remove_all(path_); }
  // A copy would remove the same folder a second time, while the other owner may still use it.
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;

  const std::filesystem::path& Path() const { return path_; }

 private:
  std::filesystem::path path_;
};

}  // namespace base::testing
