// Converts calendar days from the old apps to this game's daily challenge data.
#pragma once

#include <algorithm>
#include <span>

#include "features/daily/rules/settings.h"
#include "features/daily/wire/progress_data.h"

namespace migration {

inline constexpr std::string_view DailyChallengeMigrationState = "DailyChallenge_MigrationState";

std::int64_t GetLocalMidnight(base::DateTime day);  // in Unix seconds
std::optional<base::DateTime> TryMakeDate(int year, int month, int day);
// Parses a date in the form DD-MM-YYYY, with `separator` instead of the hyphens.
std::optional<base::DateTime> ParseOldDate(std::string_view text, char separator);

daily::DailyChallengeMonthData& GetOrAddMonthData(daily::DailyChallengeCommonData& calendar, int year,
                                                  int month);
void FillDcFromLevelProgress(daily::DailyChallengeCommonData& calendar, base::DateTime date, float progress);
void FillDcFromLevelData(daily::DailyChallengeCommonData& calendar, base::DateTime date,
                         std::span<const int> cells);
base::DateTime GetEarliestMonthDate(int monthsBeforeInstallDate, base::DateTime installDate);
// Sets the install date, and a first month that includes all months in which the player has played.
void SetCalendarDates(daily::DailyChallengeCommonData& calendar,
                      const daily::DailyChallengeSettings& settings, base::DateTime installDate,
                      int monthsBeforeInstallDate);

template <class T, class Predicate>
bool RemoveLast(std::vector<T>& list, Predicate matches) {
  const auto found = std::find_if(list.rbegin(), list.rend(), matches);
  if (found == list.rend()) return false;
  list.erase(std::prev(found.base()));
  return true;
}

}  // namespace migration
