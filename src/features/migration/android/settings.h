// Imports an Android player's settings.
#pragma once

#include "features/migration/android/preferences.h"
#include "features/migration/steps/services.h"

namespace migration {

void MigratePrefs(const PrefUtils& preferences, const ImportServices& services);

}  // namespace migration
