// The player's folder for engines whose files no test looks at. Not the machine's temporary folder itself:
// other programs' engines would read and write the same preferences there.
#pragma once

#include "tests/core/temporary_folder.h"

namespace test {

inline const base::Path& ProgramsFolder() {
  static const core::TemporaryFolder folder;
  return folder.path;
}

}  // namespace test
