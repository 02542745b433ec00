// A temporary folder for engines whose files no test looks at. All engines of one program share it. The
// temporary folder of the system itself would be wrong, because engines of other programs would read and
// write the same preferences there.
#pragma once

#include "tests/core/temporary_folder.h"

namespace test {

inline const base::Path& ProgramsFolder() {
  static const core::TemporaryFolder folder;
  return folder.path;
}

}  // namespace test
