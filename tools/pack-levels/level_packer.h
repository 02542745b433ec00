// Converts the levels, level orders and settings in assets/levels to the files that the game reads.
#pragma once

#include "base/files.h"

namespace pack_levels {

// `levels` is the source folder, and `packs` the folder for the new files. Throws std::runtime_error if a
// file is invalid or can't be written.
void PackLevels(const base::Path& levels, const base::Path& packs);

}  // namespace pack_levels
