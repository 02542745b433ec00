// Creates and damages a player's files, either of this game or of the earlier Android and iOS apps.
#pragma once

#include "fuzz/game/faulty_servers.h"

namespace fuzz {

// Creates the files of an earlier app. `application` is "android" or "ios".
void CreateOldAppFiles(const std::string& application, const base::Path& folder);

// Damages some values in each database and JSON file. Of the other files, about one in `filesPerDamage` is
// damaged.
void DamageFilesIn(const base::Path& folder, int filesPerDamage, base::Random& random,
                   DamageCounts& damageCounts);

}  // namespace fuzz
