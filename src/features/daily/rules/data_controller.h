// The month store: the progress of every day, which months are complete, and whose cups were handed out.
// A solved day never loses its star.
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
  base::DateTime FirstMonthData() const;  // where the calendar begins

  const DailyChallengeMonthData& GetProgressForMonth(base::DateTime date) {
    return MonthOf(date);
  }  // made when new
  float GetProgressForDay(base::DateTime date) { return MonthOf(date)[date.Day()]; }
  void UpdateProgressForDay(base::DateTime date, float progress);  // nothing for a day still to come
  void UpdateAwardStateForMonth(base::DateTime date, bool isReceived);

  int GetCompletedDaysForMonth(base::DateTime date) const;
  int GetCompletedCupsCount() const;
  std::vector<base::DateTime> GetCompletedMonthsDates() const;
  std::map<base::DateTime, int> GetAllMonthProgress() const;  // completed days, by first days
  int GetAvailableDays() const;                               // unsolved, up to today
  bool IsAvailableDaysInCurrentMonth();
  static bool CheckCompletedMonth(const DailyChallengeMonthData& month);

  bool IsTutorialShown() const { return _data.IsTutorialShown; }
  void SetTutorialShown(bool isShown);
  void CompleteMigrationFor270();
  // Imported progress takes the place of all that is here.
  void SetCommonDailyChallengeDataAfterMigration(DailyChallengeCommonData data);
  bool FirstMonthDataFixed = false;  // content was asked for: imported data no longer moves the first month
  void SaveData();

  // In this order, for one change.
  base::Signal<base::DateTime> CompletedMonth;        // the day that completed it
  base::Signal<base::DateTime, float> LevelComplete;  // every stored change, not only wins
  base::Signal<const DailyChallengeMonthData&, base::DateTime> ProgressChanged;

  base::Signal<const DailyChallengeMonthData&, base::DateTime> UpdateAwardState;
  base::Signal<> MigrationCompleted;

 private:
  DailyChallengeMonthData& MonthOf(base::DateTime date);
  void MakeMonths(base::DateTime date);

  core::IDataProvider& _store;
  DailyChallengeCommonData _data;
  base::DateTime _firstMonth;
};

}  // namespace daily
