// Turns the collections, orders and settings of assets/levels into what the game reads.
#pragma once

#include "base/files.h"

namespace pack_levels {

// Throws std::runtime_error that names the file and what is wrong with it.
void PackLevels(const base::Path& levels, const base::Path& packs);

}  // namespace pack_levels
