// Converts calendar days from the old apps to this game's daily challenge data.
#pragma once

#include <span>

#include "features/daily/rules/settings.h"
#include "features/daily/wire/progress_data.h"

namespace migration {

inline constexpr std::string_view DailyChallengeMigrationState = "DailyChallenge_MigrationState";

daily::DailyChallengeMonthData& GetOrAddMonthData(daily::DailyChallengeCommonData& calendar, int year,
                                                  int month);
void FillDcFromLevelProgress(daily::DailyChallengeCommonData& calendar, base::DateTime date, float progress);
void FillDcFromLevelData(daily::DailyChallengeCommonData& calendar, base::DateTime date,
                         std::span<const int> cells);
base::DateTime GetEarliestMonthDate(int monthsBeforeInstallDate, base::DateTime installDate);
// Sets the install date and the first month of the calendar. The first month is early enough to include all
// months in which the player has played.
void SetCalendarDates(daily::DailyChallengeCommonData& calendar,
                      const daily::DailyChallengeSettings& settings, base::DateTime installDate,
                      int monthsBeforeInstallDate);

}  // namespace migration
