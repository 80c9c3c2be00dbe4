#include "engine/storage/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <thread>

#include "engine/storage/files.h"

namespace engine {

// Programs that this one starts must not inherit the file: they would keep the lock. Where a disk knows no locks, or
// nothing can be written, the player can still play. Windows' network drives answer EACCES when another one has it.
FolderLock::FolderLock(const std::filesystem::path& folder, std::chrono::milliseconds patience) {
  MakeFolder(folder);
  file_ = open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR);
  const auto isRefused = [this] {
    return flock(file_, LOCK_EX | LOCK_NB) != 0 && (errno == EWOULDBLOCK || errno == EACCES);
  };
  constexpr std::chrono::milliseconds pause(50);
  while ((isTaken_ = isRefused()) && patience.count() > 0) {
    std::this_thread::sleep_for(pause);
    patience -= pause;
  }
}

FolderLock::~FolderLock() { close(file_); }

}  // namespace engine
