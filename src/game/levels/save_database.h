// Saves levels in an SQL database. Database errors are reported, but not thrown. Functions that read data
// then return an empty result.
#pragma once

#include <limits>
#include <map>

#include "core/saves/db_provider.h"
#include "game/levels/save_managers.h"

namespace game {

class ILevelProvider;

class BaseSaveManager {
 public:
  explicit BaseSaveManager(core::DbProvider& database) : _database(database) {}

 protected:
  // Runs `function` in a transaction. If it fails, reports the error and returns an empty result.
  template <class Function>
  auto RunInTransaction(std::string_view operationName, Function function) const
      -> std::invoke_result_t<Function&, core::DbCommand&> {
    try {
      return _database.DoTransactionCommand(std::move(function), operationName);
    } catch (const std::exception& failure) {
      ReportDatabaseError(operationName, failure.what());
      return std::invoke_result_t<Function&, core::DbCommand&>();
    }
  }
  const base::Path& DatabaseFile() const { return _database.FilePath(); }
  // Returns the time of the game's clock. Don't use the database's clock, because it may differ.
  static std::int64_t Now();
  static void InsertStartedLevel(core::DbCommand& command, const LevelConfig& config,
                                 base::GameType gameType);

 private:
  static void ReportDatabaseError(std::string_view operationName, std::string_view failure);

  core::DbProvider& _database;
};

class CommonSaveManager final : public ICommonSaveManager, private BaseSaveManager {
 public:
  using BaseSaveManager::BaseSaveManager;
  void AddStartedLevel(const LevelConfig& config, base::GameType gameType) override;
  void RemoveLastStartedLevel(int levelId, base::GameType gameType) override;
  void AddCompletedLevel(const BoardModel& model) override;
  std::optional<base::LevelDifficulty> TryGetLastSavedDifficulty(base::GameMode mode) override;
  void ClearAllData() override;
  // Counts the ordinary levels that have been won, lost or given up since `since`.
  int CountStartedLevels(base::GameMode mode, base::LevelDifficulty difficulty, base::DateTime since) const;
  // Counts the ordinary levels of all modes that were won from `from` (inclusive) to `to` (exclusive), which
  // are Unix timestamps.
  std::map<base::LevelDifficulty, int> CountCompletedLevels(
      std::int64_t from, std::int64_t to = std::numeric_limits<std::int64_t>::max()) const;
};

class ExcludedLevelSaveManager final : public IExcludedLevelSaveManager, private BaseSaveManager {
 public:
  using BaseSaveManager::BaseSaveManager;
  std::vector<int> GetExcludedLevels(base::GameMode mode, base::LevelDifficulty difficulty,
                                     base::GameType gameType) override;
  void AddExcludedLevel(const LevelConfig& config, base::GameType gameType) override;
  // Makes the levels available again, except those with a saved game.
  void ResetExcludedLevels(base::GameMode mode, base::LevelDifficulty difficulty,
                           base::GameType gameType) override;
};

class ProgressSaveManager final : public IProgressSaveManager, private BaseSaveManager {
 public:
  // `legacyLevels` finds the puzzles for old saved games that contain only the puzzle's number. If it is
  // null, they are skipped.
  explicit ProgressSaveManager(core::DbProvider& database, ILevelProvider* legacyLevels = nullptr)
      : BaseSaveManager(database), _legacyLevels(legacyLevels) {}

  bool LevelProgressExists(base::GameMode mode, base::LevelDifficulty difficulty) override;
  // Only saves classic and killer levels. Others can't be continued.
  void SaveLevelProgress(const BoardModel& model) override;
  // Returns the saved game whose level was started last. Damaged ones are moved to files next to the
  // database.
  std::optional<LevelProgress> LoadLevelProgress(base::GameMode mode) override;
  void ClearSavedProgress(base::GameMode mode) override;

 private:
  ILevelProvider* _legacyLevels;
};

}  // namespace game
