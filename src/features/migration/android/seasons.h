// Imports an Android player's progress in seasonal events.
#pragma once

#include "core/saves/data_provider.h"
#include "features/migration/android/preferences.h"
#include "features/migration/saves/db_data_provider.h"

namespace migration {

inline constexpr std::string_view LiveopsMigrationState = "Liveops_MigrationState";

// Returns false if the player has never seen a seasonal event. `medals` are the player's imported medals.
bool MigrateOldLiveOpsData(const PrefUtils& preferences, std::span<const SeasonMedalNewDTO> medals,
                           base::DateTime installDate, core::IDataProvider& store);

}  // namespace migration
