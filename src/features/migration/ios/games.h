// Imports an iOS player's levels: those that were won or started, and the saved games.
#pragma once

#include "features/migration/ios/calendar.h"
#include "features/migration/steps/import_steps.h"
#include "serialization/records/level_data.h"

namespace game {
struct LevelConfig;
struct LevelProviders;
}  // namespace game

namespace migration {

class IosGames {
 public:
  struct Services {
    base::Path OldFolder;  // contains the saved games
    game::LevelProviders& Levels;
    DbDataProvider& Database;
    IosCalendar& Calendar;  // receives the days of the daily challenges
    std::function<void(const std::string& message)> ReportSkipped;
  };

  // `old` must contain the player's levels as soon as the first step starts.
  IosGames(OldIosData& old, Services services) : _old(old), _services(std::move(services)) {}

  // Adds the steps that write the levels to the save database. Levels that an earlier step has written are
  // removed from `old`, so that the later steps skip them.
  void AddSteps(ImportSteps& steps);

  // The number of wins, after the steps have finished.
  int LevelWins() const { return _levelWins; }
  int DailyWins() const { return _dailyWins; }

 private:
  void MigrateStandardSavedProgress();
  void MigrateCompletedLevels();
  bool MigrateDcSaveLevels();  // returns true if there may be more
  void MigrateCompletedDCLevels();
  void MigrateExcludedLevels();
  void MigrateStartedLevels();

  // Details of a level in progress. They are read from the old app's database, not from the level's file.
  struct GameCounters {
    int score, mistakesTowardsLimit, allMistakes, hintsLeft, usedHints, undos;
    bool hasMistakesLimit;
  };

  std::optional<serialization::LevelSaveData> TryGetLevelData(base::GameType type, base::DateTime day,
                                                              game::LevelConfig& config,
                                                              const GameCounters& counters) const;
  std::optional<ExcludedLevelDTO> FindStandardLevelInProgress() const;
  GameCounters ReadStandardGameCounters() const;
  static GameCounters ReadDailyGameCounters(const DcLevelDTO& oldLevel);
  std::optional<SavedProgressDTO> MigrateDcLevelProgress(const DcLevelDTO& oldLevel);
  // Reports a failure, and returns std::nullopt instead of throwing.
  std::optional<SavedProgressDTO> TryMigrateDailyGame(const DcLevelDTO& oldLevel);
  int AddRowsOfWonLevel(const CompletedGameDTO& wonGame, std::vector<StartedLevelDTO>& startedLevels,
                        std::vector<StatisticDTO>& statistics);

  OldIosData& _old;
  Services _services;
  std::size_t _nextDailyLevel = 0;
  std::vector<ExcludedLevelDTO> _levelInProgress;
  std::optional<ExcludedLevelDTO> _savedLevel;  // the saved game's level, unless it is a daily challenge
  int _nextStartedId = 1;
  int _levelWins = 0, _dailyWins = 0;
};

}  // namespace migration
