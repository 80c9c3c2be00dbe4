#include "engine/storage/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

#include "engine/storage/files.h"

namespace engine {

// Programs that this one starts must not inherit the file: they would keep the lock. Where a disk knows no locks, or
// nothing can be written, the player can still play. Windows' network drives answer EACCES when another one has it.
FolderLock::FolderLock(const std::filesystem::path& folder) {
  MakeFolder(folder);
  file_ = open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR);
  isTaken_ = flock(file_, LOCK_EX | LOCK_NB) != 0 && (errno == EWOULDBLOCK || errno == EACCES);
}

FolderLock::~FolderLock() { close(file_); }

}  // namespace engine
