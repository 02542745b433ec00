// Creates and damages a player's files, either of this game or of its predecessors on Android and iOS.
#pragma once

#include "fuzz/game/faulty_servers.h"

namespace fuzz {

// Creates the files of one of the old apps. `application` is "android" or "ios".
void CreateOldAppFiles(const std::string& application, const base::Path& folder);

// Damages some values in each database and JSON file, and about one in `filesPerDamage` of the other files.
void DamageFilesIn(const base::Path& folder, int filesPerDamage, base::Random& random,
                   DamageCounts& damageCounts);

}  // namespace fuzz
