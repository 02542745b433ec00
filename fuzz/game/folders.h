// Damages the files in which the game stores a player's data. Can also create and damage the files of the old
// Android and iOS apps.
#pragma once

#include "fuzz/game/faulty_servers.h"

namespace fuzz {

// Creates the files of one of the old apps. `application` is "android" or "ios".
void CreateOldAppFiles(const std::string& application, const base::Path& folder);

// Damages some values in each database and JSON file. Of the other files, damages about one in
// `filesPerDamage`.
void DamageFilesIn(const base::Path& folder, int filesPerDamage, base::Random& random,
                   DamageCounts& damageCounts);

}  // namespace fuzz
