// Imports an iOS player's settings.
#pragma once

#include "features/migration/ios/old_database.h"
#include "features/migration/steps/services.h"

namespace migration {

// `installTime` is in Unix seconds, or 0 if it is unknown.
void MigratePrefs(const SettingsDTO& oldSettings, std::int64_t installTime, const ImportServices& services);

}  // namespace migration
