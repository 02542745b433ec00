// Creates the calendar and the progress in seasonal events for an Android player. The sources are the data
// that has just been imported, and some old preferences.
#pragma once

#include "core/saves/data_provider.h"
#include "features/daily/wire/progress_data.h"
#include "features/migration/android/old_data.h"
#include "features/migration/saves/db_data_provider.h"

namespace migration {

inline constexpr std::string_view LiveopsMigrationState = "Liveops_MigrationState";

// Returns the months with the progress of their days. For each complete month, adds a cup to the database.
daily::DailyChallengeCommonData MigrateOldDailyData(DbDataProvider& saves);

// Returns false if the player has never seen a seasonal event.
bool MigrateOldLiveOpsData(const PrefUtils& old, std::span<const SeasonMedalNewDTO> medals,
                           base::DateTime installDate, core::IDataProvider& store);

}  // namespace migration
