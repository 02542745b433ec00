// Imports the player's data from the earlier Android application.
#pragma once

#include "features/daily/wire/progress_data.h"
#include "features/migration/android/old_data.h"
#include "features/migration/steps/migration_manager.h"

namespace migration {

class MigrationManagerAndroid final : public MigrationManager {
 public:
  explicit MigrationManagerAndroid(Services services);
  ~MigrationManagerAndroid() override { StopSteps(); }

 private:
  void AddSteps() override;
  void WhenNothingToImport() override;
  void CloseOldDatabase() override { _old.Destroy(); }
  float Progress() const override;
  std::string IssueOf(const std::exception& failure) const override;
  void ReportFailure() override;

  void AddWork(int stage, std::string name, void (MigrationManagerAndroid::*work)(), float progress);
  void MigrateStartedLevels();
  void MigrateCompletedLevels();
  void MigrateDcLevels();
  void MigrateMedals();
  void MigrateSavedProgressFrom(std::size_t first, const Action& onDone);
  void MigrateSavedProgress(std::span<const SudokuGameDTO* const> old);
  void ReadTutorials();
  void MigratePrefs();
  void MigrateTheme();
  void MigrateLiveOps();
  void HandOverCalendar(daily::DailyChallengeController& controller);
  std::optional<base::DateTime> DayOf(const SudokuGameDTO& game);  // reports an invalid date to analytics
  void RaiseLevelsUsed(std::string_view key, LevelsUsed used);

  DbDataProviderOldAndroid _old;
  PrefUtils _preferences;
  int _completedCount = 0;
  daily::DailyChallengeCommonData _calendar;
  std::atomic<float> _progress = 0.1f;
  std::atomic<int> _startedRows = 0, _completedRows = 0;
};

}  // namespace migration
