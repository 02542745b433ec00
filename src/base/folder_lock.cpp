#include "base/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

namespace base {

// Lock the folder itself: a lock file couldn't be created on a full disk. O_CLOEXEC prevents programs started
// by the game, such as a browser, from inheriting the lock and keeping it after the game has ended.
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
