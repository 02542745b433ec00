// Imports an iOS player's levels: those that were won or started, and the saved games.
#pragma once

#include "features/migration/ios/calendar.h"
#include "serialization/records/level_data.h"

namespace game {
struct LevelConfig;
struct LevelProviders;
}  // namespace game

namespace migration {

// Each row of the old tables becomes one row of the save database. A level that an earlier function has
// imported is skipped by the later ones, so call the functions in the order in which they are declared.
class IosGames {
 public:
  // Rows of the old database, the oldest first.
  struct OldLevels {
    std::vector<StartedGameDTO> Started;
    CompletedGamesDTO Completed;
    std::vector<DcLevelDTO> Daily;
  };
  struct Services {
    base::Path OldFolder;  // contains the saved games
    game::LevelProviders& Levels;
    DbDataProvider& Database;
    IosCalendar& Calendar;  // receives the days of the daily challenges
    std::function<void(const std::string& message)> ReportSkipped;
  };

  IosGames(OldLevels levels, const std::vector<DcMonthDTO>& months, const SettingsDTO& settings,
           Services services);

  void MigrateStandardSavedProgress();
  int MigrateCompletedLevels();  // returns the number of wins
  // Imports the next saved daily challenges, at most `maxCount`. Returns true if there may be more.
  bool MigrateDcSaveLevels(std::size_t maxCount);
  int MigrateCompletedDCLevels();  // returns the number of wins
  void MigrateExcludedLevels();
  // Imports the levels that were started. Skips those still in progress, because the game stores them when
  // they end.
  void MigrateStartedLevels();

  std::size_t DailyLevelsCount() const { return _old.Daily.size(); }

 private:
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

  OldLevels _old;  // here, the newest rows come first
  const std::vector<DcMonthDTO>& _oldMonths;
  const SettingsDTO& _oldSettings;
  Services _services;
  std::size_t _nextDailyLevel = 0;
  std::vector<ExcludedLevelDTO> _levelInProgress;
  std::optional<ExcludedLevelDTO> _savedLevel;  // the saved game's level, unless it is a daily challenge
  int _nextStartedId = 1;
};

}  // namespace migration
