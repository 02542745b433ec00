// Locks a folder, so that only one process at a time uses it. The operating system releases the lock when the
// process ends, even after a crash.
//
//   const FolderLock lock(folder);
//   if (lock.IsHeldByAnother()) return;
#pragma once

#include "base/files.h"

namespace base {

class FolderLock {
 public:
  explicit FolderLock(const Path& folder);  // creates the folder if it doesn't exist
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;

  // Returns true if another FolderLock, usually in another process, has locked the folder. Returns false if
  // the folder can't be locked at all.
  bool IsHeldByAnother() const { return _isHeldByAnother; }

 private:
  int _folderDescriptor = -1;
  bool _isHeldByAnother = false;
};

}  // namespace base
