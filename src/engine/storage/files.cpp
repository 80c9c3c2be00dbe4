#include "engine/storage/files.h"

#include <unistd.h>

#include <cerrno>
#include <fstream>
#include <iterator>
#include <system_error>

#include "base/context.h"

namespace engine {

void TellProblem(const std::filesystem::path& path, std::string_view problem) {
  base::Context::Current().Log().Error(path.string() + ": " + std::string(problem));
}

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) return std::nullopt;
  return std::string(std::istreambuf_iterator<char>(file), {});
}

void WriteFile(const std::filesystem::path& path, std::string_view content) {
  using std::filesystem::perms;
  const auto folder = path.parent_path();
  if (!folder.empty() && std::filesystem::create_directories(folder))
    std::filesystem::permissions(folder, perms::owner_all);
  // Some disks make a program wait that empties a file to fill it again.
  unlink(path.c_str());
  std::ofstream file(path, std::ios::binary);
  // While it is still empty.
  if (file) std::filesystem::permissions(path, perms::owner_read | perms::owner_write);
  file.write(content.data(), std::streamsize(content.size()));
  file.close();
  if (!file)
    throw std::filesystem::filesystem_error("can't write the file", path,
                                            std::error_code(errno, std::system_category()));
}

void WriteFileAtomically(const std::filesystem::path& path, std::string_view content) {
  auto fresh = path;
  fresh += ".new";
  try {
    WriteFile(fresh, content);
    std::filesystem::rename(fresh, path);
  } catch (...) {  // a part of it would only fill the disk further
    std::error_code ignored;
    std::filesystem::remove(fresh, ignored);
    throw;
  }
}

}  // namespace engine
