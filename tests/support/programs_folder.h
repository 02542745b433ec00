// A temporary folder for engines in tests that don't check any files. All engines of one test program share
// it. They can't use the system's temporary folder, where engines of other test programs would read and write
// the same preferences.
#pragma once

#include "tests/core/temporary_folder.h"

namespace test {

inline const base::Path& SharedTemporaryFolder() {
  static const core::TemporaryFolder folder;
  return folder.path;
}

}  // namespace test
