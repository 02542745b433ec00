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
// The calendar also shows solved days from before its first month. The search for them stops after this many
// months without one.
constexpr int MaxGapMonths = 12;
// Used instead of MaxGapMonths if the first month is unknown.
constexpr int MaxGapMonthsIfFirstMonthUnknown = 5 * 12;

DailyChallengeCommonData CreateCommonData(const DailyChallengeSettings& settings) {
  const base::DateTime now = DailyChallengeTimeManager::Now();
  const base::DateTime first =
      settings.UseStaticData
          ? std::min(base::DateTime(settings.InstallDateYear, settings.InstallDateMonth, 1), Today())
          : now.AddMonths(-settings.MonthBeforeInstallDate);
  return {.InstallDateRaw = std::to_string(base::ToPackedDate(now)),
          .FirstMonthRaw = std::to_string(base::ToPackedDate(first))};
}

base::DateTime FirstMonthOf(const DailyChallengeCommonData& data) {
  return base::FromPackedDate(base::ParseNumber<std::int64_t>(data.FirstMonthRaw).value_or(0));
}

}  // namespace

DailyChallengeDataController::DailyChallengeDataController(const DailyChallengeSettings& settings,
                                                           core::IDataProvider& store)
    : _store(store),
      _data(store.GetValue(DataKey, CreateCommonData(settings))),
      _firstMonth(FirstMonthOf(_data)) {}

void DailyChallengeDataController::SaveData() {
  _store.SetValue(DataKey, _data);
}

// Returns the month in which the calendar starts. Ignores a stored month before 2011, because device clocks
// that have been reset often restart in 1970, 2000 or 2010.
base::DateTime DailyChallengeDataController::FirstMonthData() const {
  const base::DateTime earliestPlausibleMonth(2011, 1, 1);
  const bool isFirstMonthKnown = _firstMonth >= earliestPlausibleMonth;
  const int maxGapMonths = isFirstMonthKnown ? MaxGapMonths : MaxGapMonthsIfFirstMonthUnknown;
  base::DateTime firstMonth = isFirstMonthKnown && _firstMonth <= Today() ? _firstMonth : Today();
  while (const auto earlierMonth = FindEarlierSolvedMonth(firstMonth, maxGapMonths))
    firstMonth = *earlierMonth;
  return std::max(firstMonth, Today().AddMonths(-MaxMonthCount));
}

std::optional<base::DateTime> DailyChallengeDataController::FindEarlierSolvedMonth(base::DateTime month,
                                                                                   int maxGapMonths) const {
  for (int monthsBack = 1; monthsBack <= maxGapMonths; ++monthsBack) {
    const base::DateTime earlierMonth = month.AddMonths(-monthsBack);
    if (GetCompletedDaysForMonth(earlierMonth) > 0) return earlierMonth;
  }
  return {};
}

DailyChallengeMonthData& DailyChallengeDataController::FindOrCreateMonth(base::DateTime date) {
  const std::string key = ToDateStringBackend(date);
  if (!_data.Find(key)) CreateMonths(date);
  DailyChallengeMonthData& month = *_data.Find(key);
  if (month.Count() == DaysInMonthOf(date)) return month;

  if (!month.Days) month.Days.emplace();
  month.Days->resize(static_cast<std::size_t>(DaysInMonthOf(date)));
  SaveData();
  return month;
}

// Creates the data of the month that contains `date`, and of all months from then until now. Creating them
// one by one would be slower, because each save writes all months.
void DailyChallengeDataController::CreateMonths(base::DateTime date) {
  const bool isInCalendar = date >= FirstDayOfMonth(FirstMonthData());
  const int laterMonthCount = isInCalendar ? std::max(MonthDifference(Today(), date), 0) : 0;
  for (int i = 0; i <= laterMonthCount; ++i) {
    const base::DateTime month = FirstDayOfMonth(date).AddMonths(i);
    std::string key = ToDateStringBackend(month);
    if (_data.Find(key)) continue;
    _data.Months.push_back({.Key = std::move(key), .Days = std::vector<float>(DaysInMonthOf(month))});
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
  int count = 0;
  for (const auto& month : _data.Months) {
    if (month.IsCompletedMonth || !month.Days) continue;
    const bool isCurrentMonth = month.Key == ToDateStringBackend(Today());
    const int lastAvailableDay = isCurrentMonth ? Today().Day() : month.Count();
    count += lastAvailableDay - month.CountCompleteDays(lastAvailableDay);
  }
  return count;
}

bool DailyChallengeDataController::IsAvailableDaysInCurrentMonth() {
  const base::DateTime today = Today();
  return FindOrCreateMonth(today).CountCompleteDays(today.Day()) < today.Day();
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

}  // namespace daily
