// Imports an Android player's daily challenge calendar and seasonal event progress. Import the levels and
// medals first, because they are used here.
#pragma once

#include "core/saves/data_provider.h"
#include "features/daily/wire/progress_data.h"
#include "features/migration/android/old_data.h"
#include "features/migration/saves/db_data_provider.h"

namespace migration {

inline constexpr std::string_view LiveopsMigrationState = "Liveops_MigrationState";

// Returns the calendar with each day's progress. Adds a cup to the database for each complete month.
daily::DailyChallengeCommonData MigrateOldDailyData(DbDataProvider& database);

// Imports the player's progress in seasonal events. Returns false if the player has never seen one.
bool MigrateOldLiveOpsData(const PrefUtils& preferences, std::span<const SeasonMedalNewDTO> medals,
                           base::DateTime installDate, core::IDataProvider& store);

}  // namespace migration
