// Imports the player's data from the old iOS app.
#pragma once

#include "features/migration/ios/calendar.h"
#include "features/migration/steps/migration_manager.h"
#include "game/levels/difficulty/ios_levels_pack_resolver.h"
#include "serialization/records/level_data.h"

namespace migration {

class MigrationManagerIos final : public MigrationManager {
 public:
  using MigrationManager::MigrationManager;
  ~MigrationManagerIos() override { StopSteps(); }

  game::ExtremeDbController ExtremeDb;

 private:
  // Details of a level in progress. They are read from the old app's database, not from the level's file.
  struct GameCounters {
    int score, mistakesTowardsLimit, allMistakes, hintsLeft, usedHints, undos;
    bool hasMistakesLimit;
  };

  void AddSteps() override;
  void OnNothingToImport() override;
  void CloseOldDatabase() override { _oldDatabase.Destroy(); }
  float Progress() const override { return QueueProgress(); }
  std::string GetErrorText(const std::exception& failure) const override;

  // Defined in migration_manager_ios.cpp:
  void GetOldTables();
  void RemoveInvalidDates();
  void MigratePrefs();
  void MigrateUnlockedDifficulties();
  void MigrateTheme();
  void MigrateSwitches();
  void MigrateTutorials();
  void MigrateLiveops();
  void MigrateCups();
  void MigrateMedals();
  void ImportCalendar(daily::DailyChallengeController& controller);

  // Defined in games.cpp:
  std::optional<serialization::LevelSaveData> TryGetLevelData(base::GameType type, base::DateTime day,
                                                              game::LevelConfig& config,
                                                              const GameCounters& counters);
  std::optional<ExcludedLevelDTO> FindStandardLevelInProgress() const;
  void MigrateStandardSavedProgress();
  GameCounters ReadStandardGameCounters() const;
  static GameCounters ReadDailyGameCounters(const DcLevelDTO& oldLevel);
  void MigrateCompletedLevels();
  void MigrateDcSaveLevels(std::size_t nextIndex, const Action& onDone);
  std::optional<SavedProgressDTO> MigrateDcLevelProgress(const DcLevelDTO& oldLevel);
  // Reports a failure, and returns std::nullopt instead of throwing.
  std::optional<SavedProgressDTO> TryMigrateDailyGame(const DcLevelDTO& oldLevel);
  void MigrateCompletedDCLevels();
  void MigrateExcludedLevels();
  void MigrateStartedLevels();
  int AddRowsOfWonLevel(const CompletedGameDTO& wonGame, std::vector<StartedLevelDTO>& startedLevels,
                        std::vector<StatisticDTO>& statistics);

  DbDataProviderOldIos _oldDatabase;
  int _completedCount = 0;
  std::int64_t _installTime = 0;
  SettingsDTO _oldSettings, _oldSeasonalSettings;
  // The newest rows come first in _oldStartedGames, _oldCompletedGames and _oldDailyLevels.
  std::vector<StartedGameDTO> _oldStartedGames;
  CompletedGamesDTO _oldCompletedGames;
  std::vector<DcLevelDTO> _oldDailyLevels;
  std::vector<DcMonthDTO> _oldMonths;
  std::vector<SeasonalAwardDTO> _oldSeasonalAwards;

  IosCalendar _calendar;
  std::vector<ExcludedLevelDTO> _levelInProgress;
  std::optional<ExcludedLevelDTO> _savedLevel;  // the saved game's level, unless it is a daily challenge
  int _nextStartedId = 1;
};

}  // namespace migration
