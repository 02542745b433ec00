// Creates and damages the files of a player, either of this game or of an earlier application.
#pragma once

#include "fuzz/game/faulty_servers.h"

namespace fuzz {

// Creates the files of an earlier application, which is "android" or "ios".
void WriteOldFiles(const std::string& application, const base::Path& folder);

// Damages some values in each database and JSON file, and about one in `oneIn` of the other files.
void DamageFolder(const base::Path& folder, int oneIn, base::Random& random, Tally& tally);

}  // namespace fuzz
