// Imports an iOS player's streaks and records.
#pragma once

#include "core/saves/data_provider.h"
#include "features/migration/ios/old_database.h"

namespace migration {

void MigrateTrends(const SettingsDTO& oldSettings, core::IDataProvider& store);

}  // namespace migration
