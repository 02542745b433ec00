#include "base/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

namespace base {

// The folder itself is locked, for a file in it could not be made on a full disk. A program that this one
// starts, such as a browser, must not inherit the lock and outlive it.
FolderLock::FolderLock(const Path& folder) {
  MakeFolder(folder);
  _folder = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (_folder >= 0 && flock(_folder, LOCK_EX | LOCK_NB) != 0) _isHeldByAnother = errno == EWOULDBLOCK;
}

FolderLock::~FolderLock() {
  if (_folder >= 0) close(_folder);
}

}  // namespace base
