// Stores the player's progress for every day. A solved day stays solved, even if the player starts its level
// again.
#pragma once

#include <map>

#include "base/signal.h"
#include "core/saves/data_provider.h"
#include "features/daily/rules/settings.h"
#include "features/daily/wire/progress_data.h"

namespace daily {

class DailyChallengeDataController {
 public:
  static constexpr std::string_view DataKey = "DailyChallenge_Data";

  DailyChallengeDataController(const DailyChallengeSettings& settings, core::IDataProvider& store);

  const DailyChallengeCommonData& Data() const { return _data; }
  base::DateTime FirstMonthData() const;  // the month in which the calendar starts

  // If there is no data for the month yet, these two functions create and save it.
  const DailyChallengeMonthData& GetProgressForMonth(base::DateTime date) { return FindOrCreateMonth(date); }
  float GetProgressForDay(base::DateTime date) { return FindOrCreateMonth(date)[date.Day()]; }
  void UpdateProgressForDay(base::DateTime date, float progress);  // ignores days after today
  void UpdateAwardStateForMonth(base::DateTime date, bool isReceived);

  int GetCompletedDaysForMonth(base::DateTime date) const;
  int GetCompletedCupsCount() const;
  static bool CheckCompletedMonth(const DailyChallengeMonthData& month);

  bool IsTutorialShown() const { return _data.IsTutorialShown; }
  void SetTutorialShown(bool isShown);
  void CompleteMigrationFor270();
  // Replaces all progress with data imported from the old Android or iOS app.
  void SetCommonDailyChallengeDataAfterMigration(DailyChallengeCommonData data);
  // If true, the first month in imported data is only used from the next launch on.
  bool FirstMonthDataFixed = false;
  void SaveData();

  // The dates are the days whose progress has changed.
  base::Signal<const DailyChallengeMonthData&, base::DateTime> ProgressChanged;
  base::Signal<base::DateTime> CompletedMonth;  // raised before the change is saved
  base::Signal<const DailyChallengeMonthData&, base::DateTime> UpdateAwardState;
  base::Signal<> MigrationCompleted;

  // --- Currently unused
  std::vector<base::DateTime> GetCompletedMonthsDates() const;
  // Returns the number of solved days of each month. The keys are the first days of the months.
  std::map<base::DateTime, int> GetAllMonthProgress() const;
  int GetAvailableDays() const;                       // the number of unsolved days up to today
  base::Signal<base::DateTime, float> LevelComplete;  // raised before ProgressChanged, for all progress

 private:
  DailyChallengeMonthData& FindOrCreateMonth(base::DateTime date);
  void CreateMonthAndLaterOnes(base::DateTime date);
  // Returns the closest earlier month with solved days. Looks back at most `maxMonthsBack` months.
  std::optional<base::DateTime> FindEarlierMonthWithSolvedDays(base::DateTime month, int maxMonthsBack) const;

  core::IDataProvider& _store;
  DailyChallengeCommonData _data;
  base::DateTime _firstMonth;
};

}  // namespace daily
