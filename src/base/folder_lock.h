// Keeps other processes out of a folder. The system lets go of it when this process ends, however it ends.
//
//   const FolderLock lock(folder);
//   if (lock.IsHeldByAnother()) return;
#pragma once

#include "base/files.h"

namespace base {

class FolderLock {
 public:
  explicit FolderLock(const Path& folder);  // makes the folder
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;

  // Only when another process has it: a folder that can't be locked at all is free.
  bool IsHeldByAnother() const { return _isHeldByAnother; }

 private:
  int _folder = -1;
  bool _isHeldByAnother = false;
};

}  // namespace base
