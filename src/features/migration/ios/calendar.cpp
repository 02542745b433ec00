#include "features/migration/ios/calendar.h"

#include "features/migration/saves/calendar.h"
#include "features/migration/saves/old_dates.h"

namespace migration {

namespace {
bool IsDayWon(const DcLevelDTO& level, std::span<const DcMonthDTO> months) {
  const auto month = std::ranges::find_if(months, [&](const DcMonthDTO& monthData) {
    return monthData.year == level.year && monthData.month == level.month;
  });
  if (month == months.end()) return false;
  const bool hasDay = month->days >= level.day && std::ssize(month->data) >= level.day;
  return hasDay && month->data[static_cast<std::size_t>(level.day - 1)] == '1';
}
}  // namespace

base::DateTime ToDate(const DcLevelDTO& level) {
  return {level.year, level.month, level.day};
}

void IosCalendar::AddUnfinishedDay(const DcLevelDTO& level, std::span<const int> cells) {
  FillDcFromLevelData(Days, ToDate(level), cells);
  AddedLockedLevelsDC(level);
}

void IosCalendar::AddPlayedDays(std::span<const DcLevelDTO> levels, std::span<const DcMonthDTO> months) {
  constexpr float Completed = 1;
  for (const DcLevelDTO& level : levels) {
    if (IsDayWon(level, months)) FillDcFromLevelProgress(Days, ToDate(level), Completed);
    AddedLockedLevelsDC(level);
  }
}

void IosCalendar::AddedLockedLevelsDC(const DcLevelDTO& level) {
  constexpr base::GameMode Mode = base::GameModeHelper::CurrentGameMode;
  const base::LevelDifficulty difficulty = DbDataConvertersIos::GameDifficulty(level.difficulty);
  const daily::DcLockedLevelInfo lockedLevel{Mode, difficulty, level.lid};
  const bool isNewDay = _lockedLevels.try_emplace(ToDate(level), lockedLevel).second;
  if (isNewDay)
    MarkLevelAsUsed(_nextLevelIds, {.level_id = level.lid, .mode = Mode, .difficulty = difficulty});
}

std::vector<CupDTO> IosCalendar::AddCups(std::span<const DcMonthDTO> months) {
  std::vector<CupDTO> cups;
  for (const DcMonthDTO& oldMonth : months) {
    const bool hasMissedDay = oldMonth.data.find('0') != std::string::npos;
    if (hasMissedDay) continue;
    cups.push_back({std::to_string(GetLocalMidnight(base::DateTime(oldMonth.year, oldMonth.month, 1)))});
    auto& month = GetOrAddMonthData(Days, oldMonth.year, oldMonth.month);
    month.IsCompletedMonth = true;
    month.IsAwardReceived = true;
  }
  return cups;
}

}  // namespace migration
