#include "features/daily/rules/calendar_data.h"

#include "base/time_utils.h"
#include "features/daily/wire/progress_data.h"

namespace daily {

std::optional<std::size_t> DailyChallengeCalendarMonthData::FindDayToSelect(base::DateTime today) const {
  const bool hasJustSolvedDay = base::AreDatesInSameMonth(CompletedLevelDate, Month);
  const bool areAllDaysSolved = IsCompletedMonth || IsCompletedAllAvailableDays;
  const auto canBeSelected = [&](const DailyChallengeCalendarDayData& day) {
    if (!day.HasDate() || day.Date > today) return false;
    if (hasJustSolvedDay) return day.Date == CompletedLevelDate.Date();
    return IsComplete(day.Progress) == areAllDaysSolved;
  };
  for (std::size_t index = Days.size(); index > 0; --index)
    if (canBeSelected(Days[index - 1])) return index - 1;
  return {};
}

}  // namespace daily
