// Converts the level collections, orders and settings in assets/levels to the files that the game reads.
#pragma once

#include "base/files.h"

namespace pack_levels {

// Throws std::runtime_error with the reason and the name of the file if a file is invalid or can't be
// written.
void PackLevels(const base::Path& levels, const base::Path& packs);

}  // namespace pack_levels
