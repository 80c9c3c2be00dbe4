#include "engine/storage/files.h"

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

void WriteFileAtomically(const std::filesystem::path& path, std::string_view content) {
  if (path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
  auto fresh = path;
  fresh += ".new";
  std::ofstream file(fresh, std::ios::binary);
  file.write(content.data(), std::streamsize(content.size()));
  file.close();
  if (!file)
    throw std::filesystem::filesystem_error("can't write the file", path,
                                            std::error_code(errno, std::system_category()));
  std::filesystem::rename(fresh, path);
}

}  // namespace engine
