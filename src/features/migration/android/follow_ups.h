// Calendar and seasonal events of an Android player, out of what the import has written and some old
// preferences.
#pragma once

#include "core/saves/data_provider.h"
#include "features/daily/wire/progress_data.h"
#include "features/migration/android/old_data.h"
#include "features/migration/saves/db_data_provider.h"

namespace migration {

inline constexpr std::string_view LiveopsMigrationState = "Liveops_MigrationState";

// The months with their days; a complete one gets its cup in the database.
daily::DailyChallengeCommonData MigrateOldDailyData(DbDataProvider& saves);

// False when the player never met an event.
bool MigrateOldLiveOpsData(const PrefUtils& old, std::span<const SeasonMedalNewDTO> medals,
                           base::DateTime installDate, core::IDataProvider& store);

}  // namespace migration
