// Converts the levels, level orders and settings in assets/levels to the files that the game reads.
#pragma once

#include "base/files.h"

namespace pack_levels {

// Throws std::runtime_error if a file is invalid or can't be written.
void PackLevels(const base::Path& levelsFolder, const base::Path& packsFolder);

}  // namespace pack_levels
