// Imports the player's data from the old Android app.
#pragma once

#include "features/daily/host/level_locker.h"
#include "features/daily/wire/progress_data.h"
#include "features/migration/android/old_data.h"
#include "features/migration/android/preferences.h"
#include "features/migration/saves/next_level_ids.h"
#include "features/migration/steps/migration_manager.h"

namespace migration {

class MigrationManagerAndroid final : public MigrationManager {
 public:
  explicit MigrationManagerAndroid(ImportServices services);
  ~MigrationManagerAndroid() override { _steps.Stop(); }
  bool IsMigrationNeeded() override;

 private:
  using LevelsByDay = daily::SudokuDcLevelLocker::LockedLevels;
  void AddSteps() override;
  void CloseOldDatabase() override { _oldDatabase.Destroy(); }
  void ReportFailure() override;

  float GetProgress() const;
  // Adds a step that runs on a worker thread. `progress` is that of the whole import after this step.
  void AddWorkerStep(int stage, std::string name, float progress, Action importData);
  void MigrateStartedLevels();
  void MigrateCompletedLevels();
  void MigrateDailyChallenges();
  void MigrateMedals();
  void StoreLevelsByDay(LevelsByDay levelsByDay);
  bool MigrateNextSavedGames();  // returns true if there are more
  void MigrateSavedProgress(std::span<const SudokuGameDTO* const> oldGames);
  void ImportTutorials();
  std::optional<SavedProgressDTO> TryConvertSavedGame(const SudokuGameDTO& game, bool isInNotesMode);
  void MigrateLiveOps();
  void ImportCalendar(daily::DailyChallengeController& controller);
  void ReportInvalidDay(const std::string& day);
  void SkipUsedLevels(std::string_view storageKey, NextLevelIds nextLevelIds);

  DbDataProviderOldAndroid _oldDatabase;
  PrefUtils _preferences;
  int _winsInOldDatabase = 0;
  std::size_t _nextSavedGame = 0;
  daily::DailyChallengeCommonData _calendar;
  std::atomic<float> _progress = 0.1f;
  std::atomic<int> _startedLevelsCount = 0, _completedLevelsCount = 0;
};

}  // namespace migration
