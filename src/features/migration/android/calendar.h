// Imports an Android player's calendar of the daily challenge.
#pragma once

#include "features/daily/wire/progress_data.h"
#include "features/migration/saves/db_data_provider.h"

namespace migration {

// Reads the daily challenges that were already imported into `database`, and returns the calendar with each
// day's progress. Adds a cup to the database for each complete month.
daily::DailyChallengeCommonData MigrateOldDailyData(DbDataProvider& database);

}  // namespace migration
