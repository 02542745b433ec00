#include "features/migration/saves/calendar.h"

#include "base/runtime.h"
#include "base/time_utils.h"
#include "features/daily/wire/month_key.h"

namespace migration {

using base::DateTime;

namespace {
constexpr int FirstYearOfChallenges = 2015;  // earlier dates come from a wrong clock or a damaged row

// Returns the earliest month in which the player has played, or `defaultFirstMonth` if that is earlier.
DateTime FindFirstMonth(const daily::DailyChallengeCommonData& calendar, DateTime defaultFirstMonth) {
  DateTime firstMonth = defaultFirstMonth;
  for (const auto& month : calendar.Months) {
    const DateTime playedMonth = month.GetDateFromKey();
    if (playedMonth.Year() >= FirstYearOfChallenges) firstMonth = std::min(firstMonth, playedMonth);
  }
  return firstMonth;
}

DateTime GetDefaultFirstMonth(const daily::DailyChallengeSettings& settings, DateTime installDate,
                              int monthsBeforeInstallDate) {
  const bool isFirstMonthConfigured = settings.UseStaticData;
  if (isFirstMonthConfigured) return {settings.InstallDateYear, settings.InstallDateMonth, 1};
  return GetEarliestMonthDate(monthsBeforeInstallDate, installDate);
}

}  // namespace

daily::DailyChallengeMonthData& GetOrAddMonthData(daily::DailyChallengeCommonData& calendar, int year,
                                                  int month) {
  const std::string key = daily::ToDateStringBackend(DateTime(year, month, 1));
  if (auto* existingMonth = calendar.Find(key)) return *existingMonth;
  const auto days = static_cast<std::size_t>(DateTime::DaysInMonth(year, month));
  calendar.Months.push_back({.Key = key, .Days = std::vector<float>(days)});
  return calendar.Months.back();
}

void FillDcFromLevelProgress(daily::DailyChallengeCommonData& calendar, DateTime date, float progress) {
  GetOrAddMonthData(calendar, date.Year(), date.Month()).Set(date.Day(), progress);
}

void FillDcFromLevelData(daily::DailyChallengeCommonData& calendar, DateTime date,
                         std::span<const int> cells) {
  const auto filledCells =
      static_cast<float>(std::ranges::count_if(cells, [](int cell) { return cell > 0; }));
  constexpr float CellCount = 81, LeastProgress = 0.001f;
  FillDcFromLevelProgress(calendar, date, std::clamp(filledCells / CellCount, LeastProgress, 1.0f));
}

DateTime GetEarliestMonthDate(int monthsBeforeInstallDate, DateTime installDate) {
  return std::min(daily::FirstDayOfMonth(installDate).AddMonths(-monthsBeforeInstallDate),
                  daily::FirstDayOfMonth(base::Runtime::Current().clock->Now()));
}

void SetCalendarDates(daily::DailyChallengeCommonData& calendar,
                      const daily::DailyChallengeSettings& settings, DateTime installDate,
                      int monthsBeforeInstallDate) {
  const DateTime today = base::Runtime::Current().clock->Now().Date();
  const DateTime defaultFirstMonth =
      std::min(GetDefaultFirstMonth(settings, installDate, monthsBeforeInstallDate), today);
  const DateTime firstMonth = FindFirstMonth(calendar, defaultFirstMonth);
  for (DateTime month = daily::FirstDayOfMonth(firstMonth); month <= today; month = month.AddMonths(1))
    GetOrAddMonthData(calendar, month.Year(), month.Month());
  calendar.InstallDateRaw = std::to_string(base::ToPackedDate(installDate));
  calendar.FirstMonthRaw = std::to_string(base::ToPackedDate(firstMonth));
}

}  // namespace migration
