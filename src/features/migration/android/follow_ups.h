// Creates an Android player's calendar and progress in seasonal events, from the data that has just been
// imported and from some old preferences.
#pragma once

#include "core/saves/data_provider.h"
#include "features/daily/wire/progress_data.h"
#include "features/migration/android/old_data.h"
#include "features/migration/saves/db_data_provider.h"

namespace migration {

inline constexpr std::string_view LiveopsMigrationState = "Liveops_MigrationState";

// Returns the months with the progress of each day. Adds a cup to the database for each complete month.
daily::DailyChallengeCommonData MigrateOldDailyData(DbDataProvider& saves);

// Returns false if the player has never seen a seasonal event.
bool MigrateOldLiveOpsData(const PrefUtils& old, std::span<const SeasonMedalNewDTO> medals,
                           base::DateTime installDate, core::IDataProvider& store);

}  // namespace migration
