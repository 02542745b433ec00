// The files of a player, of this game or of an earlier application.
#pragma once

#include "fuzz/game/lying_servers.h"

namespace fuzz {

// "android" or "ios".
void WriteOldFiles(const std::string& application, const base::Path& folder);

// Values in the databases and the preferences, and one in so many of the other files.
void DamageFolder(const base::Path& folder, int oneIn, base::Random& random, Tally& tally);

}  // namespace fuzz
