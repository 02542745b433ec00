#include "features/daily/rules/data_controller.h"

#include <algorithm>

#include "base/number_text.h"
#include "base/time_utils.h"
#include "features/daily/rules/time_manager.h"
#include "features/daily/wire/month_key.h"

namespace daily {

namespace {

// The calendar would only be longer than this if the device's clock was wrong.
constexpr int MaxMonthCount = 100 * 12;
// If the player has solved older daily challenges, the calendar starts earlier. The search for them stops
// after this many months without one.
constexpr int MaxMonthsWithoutSolvedDay = 12;
// Used instead of MaxMonthsWithoutSolvedDay if the first month is unknown.
constexpr int MaxMonthsWithoutSolvedDayIfStartUnknown = 5 * 12;

DailyChallengeCommonData CreateDataForNewPlayer(const DailyChallengeSettings& settings) {
  const base::DateTime firstLaunch = DailyChallengeTimeManager::Now();
  const bool hasFixedFirstMonth = settings.UseStaticData;
  const base::DateTime firstMonth =
      hasFixedFirstMonth
          ? std::min(base::DateTime(settings.InstallDateYear, settings.InstallDateMonth, 1), Today())
          : firstLaunch.AddMonths(-settings.MonthBeforeInstallDate);
  return {.InstallDateRaw = std::to_string(base::ToPackedDate(firstLaunch)),
          .FirstMonthRaw = std::to_string(base::ToPackedDate(firstMonth))};
}

base::DateTime FirstMonthOf(const DailyChallengeCommonData& data) {
  return base::FromPackedDate(base::ParseNumber<std::int64_t>(data.FirstMonthRaw).value_or(0));
}

}  // namespace

DailyChallengeDataController::DailyChallengeDataController(const DailyChallengeSettings& settings,
                                                           core::IDataProvider& store)
    : _store(store),
      _data(store.GetValue(DataKey, CreateDataForNewPlayer(settings))),
      _firstMonth(FirstMonthOf(_data)) {}

void DailyChallengeDataController::SaveData() {
  _store.SetValue(DataKey, _data);
}

// Returns the month in which the calendar starts. Ignores a stored month before 2011, because device clocks
// that have been reset often restart in 1970, 2000 or 2010.
base::DateTime DailyChallengeDataController::FirstMonthData() const {
  const base::DateTime earliestPlausibleMonth(2011, 1, 1);
  const bool isFirstMonthKnown = _firstMonth >= earliestPlausibleMonth;
  const int maxMonthsBack =
      isFirstMonthKnown ? MaxMonthsWithoutSolvedDay : MaxMonthsWithoutSolvedDayIfStartUnknown;
  base::DateTime firstMonth = isFirstMonthKnown && _firstMonth <= Today() ? _firstMonth : Today();
  while (const auto earlierMonth = FindEarlierMonthWithSolvedDays(firstMonth, maxMonthsBack))
    firstMonth = *earlierMonth;
  const base::DateTime earliestAllowedMonth = Today().AddMonths(-MaxMonthCount);
  return std::max(firstMonth, earliestAllowedMonth);
}

std::optional<base::DateTime> DailyChallengeDataController::FindEarlierMonthWithSolvedDays(
    base::DateTime month, int maxMonthsBack) const {
  for (int monthsBack = 1; monthsBack <= maxMonthsBack; ++monthsBack) {
    const base::DateTime earlierMonth = month.AddMonths(-monthsBack);
    if (GetCompletedDaysForMonth(earlierMonth) > 0) return earlierMonth;
  }
  return {};
}

DailyChallengeMonthData& DailyChallengeDataController::FindOrCreateMonth(base::DateTime date) {
  const std::string monthKey = ToDateStringBackend(date);
  if (!_data.Find(monthKey)) CreateMonthAndLaterOnes(date);
  DailyChallengeMonthData& month = *_data.Find(monthKey);
  const bool hasAllDays = month.Count() == DaysInMonthOf(date);
  if (hasAllDays) return month;

  if (!month.Days) month.Days.emplace();
  month.Days->resize(static_cast<std::size_t>(DaysInMonthOf(date)));
  SaveData();
  return month;
}

// Creates the data for the month that contains `date`. If the calendar goes back that far, also creates the
// data for all later months up to today. Creating them one by one would be slower, because each save writes
// all months.
void DailyChallengeDataController::CreateMonthAndLaterOnes(base::DateTime date) {
  const base::DateTime requestedMonth = FirstDayOfMonth(date);
  const bool isInCalendar = requestedMonth >= FirstDayOfMonth(FirstMonthData());
  const int laterMonthCount = isInCalendar ? std::max(MonthDifference(Today(), date), 0) : 0;
  for (int i = 0; i <= laterMonthCount; ++i) {
    const base::DateTime month = requestedMonth.AddMonths(i);
    std::string monthKey = ToDateStringBackend(month);
    if (_data.Find(monthKey)) continue;
    _data.Months.push_back({.Key = std::move(monthKey), .Days = std::vector<float>(DaysInMonthOf(month))});
  }
  SaveData();
}

void DailyChallengeDataController::UpdateProgressForDay(base::DateTime date, float progress) {
  if (date.Date() > Today() || std::isnan(progress)) return;
  DailyChallengeMonthData& month = FindOrCreateMonth(date);
  const float previousProgress = month[date.Day()];
  progress = std::clamp(progress, 0.0f, 1.0f);
  const bool isUnchanged = std::abs(progress - previousProgress) < Epsilon;
  if (IsComplete(previousProgress) || isUnchanged) return;
  month.Set(date.Day(), progress);
  const bool completesMonth = IsComplete(progress) && !month.IsCompletedMonth && CheckCompletedMonth(month);
  if (completesMonth) {
    month.IsCompletedMonth = true;
    CompletedMonth.Invoke(date);
  }
  SaveData();
  LevelComplete.Invoke(date, progress);
  ProgressChanged.Invoke(month, date);
}

void DailyChallengeDataController::UpdateAwardStateForMonth(base::DateTime date, bool isReceived) {
  DailyChallengeMonthData& month = FindOrCreateMonth(date);
  month.IsAwardReceived = isReceived;
  UpdateAwardState.Invoke(month, date);
  SaveData();
}

bool DailyChallengeDataController::CheckCompletedMonth(const DailyChallengeMonthData& month) {
  return month.Days && std::ranges::none_of(*month.Days, [](float progress) { return progress < 1; });
}

int DailyChallengeDataController::GetCompletedDaysForMonth(base::DateTime date) const {
  const auto* month = _data.Find(ToDateStringBackend(date));
  return month ? month->CountCompleteDays() : 0;
}

int DailyChallengeDataController::GetCompletedCupsCount() const {
  return static_cast<int>(std::ranges::count(_data.Months, true, &DailyChallengeMonthData::IsAwardReceived));
}

void DailyChallengeDataController::SetTutorialShown(bool isShown) {
  _data.IsTutorialShown = isShown;
  SaveData();
}

void DailyChallengeDataController::CompleteMigrationFor270() {
  _data.IsCompletedFileMigrationFor270 = true;
  SaveData();
}

void DailyChallengeDataController::SetCommonDailyChallengeDataAfterMigration(DailyChallengeCommonData data) {
  _data = std::move(data);
  if (!FirstMonthDataFixed) _firstMonth = FirstMonthOf(_data);
  SaveData();
  MigrationCompleted.Invoke();
}

// --- currently unused

std::vector<base::DateTime> DailyChallengeDataController::GetCompletedMonthsDates() const {
  std::vector<base::DateTime> dates;
  for (const auto& month : _data.Months)
    if (month.IsCompletedMonth) dates.push_back(month.GetDateFromKey());
  return dates;
}

std::map<base::DateTime, int> DailyChallengeDataController::GetAllMonthProgress() const {
  std::map<base::DateTime, int> progress;
  for (const auto& month : _data.Months) progress[month.GetDateFromKey()] = month.CompletedDays();
  return progress;
}

int DailyChallengeDataController::GetAvailableDays() const {
  int unsolvedDays = 0;
  for (const auto& month : _data.Months) {
    if (month.IsCompletedMonth || !month.Days) continue;
    const bool isCurrentMonth = month.Key == ToDateStringBackend(Today());
    const int lastAvailableDay = isCurrentMonth ? Today().Day() : month.Count();
    unsolvedDays += lastAvailableDay - month.CountCompleteDays(lastAvailableDay);
  }
  return unsolvedDays;
}

}  // namespace daily
