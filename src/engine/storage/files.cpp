#include "engine/storage/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <fstream>
#include <system_error>

#include "base/context.h"

namespace engine {

namespace {

[[noreturn]] void Fail(const char* what, const std::filesystem::path& path, int error = errno) {
  throw std::filesystem::filesystem_error(what, path, std::error_code(error, std::system_category()));
}
[[noreturn]] void FailToWrite(const std::filesystem::path& path) { Fail("can't write the file", path); }

// Waits until a file's content, or a folder's list of files, is on the disk.
bool Sync(const std::filesystem::path& path) {
  const int opened = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (opened < 0) return false;
  const bool isOnDisk = fsync(opened) == 0;
  close(opened);
  return isOnDisk;
}

}  // namespace

void TellProblem(const std::filesystem::path& path, std::string_view problem) {
  base::Context::Current().Log().Error(path.string() + ": " + std::string(problem));
}

bool IsMissing(const std::filesystem::path& path) {
  std::error_code unknown;
  return std::filesystem::status(path, unknown).type() == std::filesystem::file_type::not_found;
}

// A start reads hundreds of files, and streams take nearly twice as long.
std::optional<std::string> ReadFile(const std::filesystem::path& path) {
  const int opened = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (opened < 0) return std::nullopt;
  std::string content;
  if (struct stat facts; fstat(opened, &facts) == 0) content.reserve(std::size_t(facts.st_size));
  char part[1 << 14];  // the system's own files don't tell how long they are
  ssize_t count = 0;
  while ((count = read(opened, part, sizeof part)) > 0) content.append(part, std::size_t(count));
  const int error = errno;
  close(opened);
  if (count < 0) Fail("can't read the file", path, error);
  return content;
}

void MakeFolder(const std::filesystem::path& folder) {
  std::error_code shownByWhatIsWrittenThere;
  if (std::filesystem::create_directories(folder, shownByWhatIsWrittenThere))
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all, shownByWhatIsWrittenThere);
}

void WriteFile(const std::filesystem::path& path, std::string_view content) {
  MakeFolder(path.parent_path());
  // Some disks make a program wait that empties a file to fill it again, even an empty one.
  unlink(path.c_str());
  // Nobody else may read it, not even while it is empty. Some network drives pay no heed to that when they make a file,
  // others refuse to change it afterwards.
  constexpr mode_t onlyMine = S_IRUSR | S_IWUSR;
  const int empty = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, onlyMine);
  fchmod(empty, onlyMine);
  close(empty);
  std::ofstream file(path, std::ios::binary | std::ios::app);
  file.write(content.data(), std::streamsize(content.size()));
  file.close();
  if (!file) FailToWrite(path);
}

void WriteFileAtomically(const std::filesystem::path& path, std::string_view content, SafeFrom danger) {
  auto fresh = path;
  fresh += ".new";
  try {
    WriteFile(fresh, content);
    if (danger == SafeFrom::PowerFailure && !Sync(fresh)) FailToWrite(fresh);
    std::filesystem::rename(fresh, path);
    if (danger == SafeFrom::PowerFailure) Sync(path.parent_path());  // not every disk can
  } catch (...) {                                                    // a part of it would only fill the disk further
    std::error_code ignored;
    std::filesystem::remove(fresh, ignored);
    throw;
  }
}

}  // namespace engine
