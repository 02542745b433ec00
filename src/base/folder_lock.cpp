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
  _folder = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (_folder >= 0 && flock(_folder, LOCK_EX | LOCK_NB) != 0) _isHeldByAnother = errno == EWOULDBLOCK;
}

FolderLock::~FolderLock() {
  if (_folder >= 0) close(_folder);
}

}  // namespace base
