#include "base/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

namespace base {

// Lock the folder itself, because a lock file can't be created on a full disk. Without O_CLOEXEC, a program
// started by the game, such as a browser, would inherit the lock and keep it after the game has ended.
FolderLock::FolderLock(const Path& folder) {
  MakeFolder(folder);
  _folderDescriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (_folderDescriptor >= 0 && flock(_folderDescriptor, LOCK_EX | LOCK_NB) != 0)
    _isHeldByAnother = errno == EWOULDBLOCK;
}

FolderLock::~FolderLock() {
  if (_folderDescriptor >= 0) close(_folderDescriptor);
}

}  // namespace base
