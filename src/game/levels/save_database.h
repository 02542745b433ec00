// Implements the save managers with the save database. If the database can't be used, the game continues: the
// error is reported, and reading returns an empty result.
#pragma once

#include <limits>
#include <map>

#include "core/saves/db_provider.h"
#include "game/levels/save_managers.h"

namespace game {

class ILevelProvider;

// The value of the column "serializer" for the current format. All other values mean that an old version
// saved the level as an object graph.
inline constexpr int CurrentSerializer = 1;

// Copies these columns of a saved game that can't be played to files next to the database. If this fails, it
// returns false, and the row must not be deleted.
bool KeepBrokenRow(const base::Path& database, const std::string& name, const core::DbRow& row,
                   std::initializer_list<const char*> columns, std::string_view fault);

class BaseSaveManager {
 public:
  explicit BaseSaveManager(core::DbProvider& database) : _database(database) {}

 protected:
  // Runs `function` in a transaction, so that either all of its changes are stored or none. If it fails, the
  // error is reported and the result is empty.
  template <class Function>
  auto Run(std::string_view what, Function function) const
      -> std::invoke_result_t<Function&, core::DbCommand&> {
    try {
      return _database.DoTransactionCommand(std::move(function), what);
    } catch (const std::exception& failure) {
      Report(what, failure.what());
      return std::invoke_result_t<Function&, core::DbCommand&>();
    }
  }
  const base::Path& DatabaseFile() const { return _database.FilePath(); }
  // Returns the time of the game's clock. The database has its own clock, but the levels of recent days are
  // counted by the game's clock.
  static std::int64_t Now();
  static void InsertStartedLevel(core::DbCommand& command, const LevelConfig& config,
                                 base::GameType gameType);

 private:
  static void Report(std::string_view what, std::string_view failure);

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
  // Counts the ordinary levels that have ended since then. The table "started_levels" gets a row when a level
  // is won, lost or given up, but not while it is running.
  int CountStartedLevels(base::GameMode mode, base::LevelDifficulty difficulty, base::DateTime since) const;
  // Counts the ordinary levels of all modes that were won in this period. `from` and `to` are Unix
  // timestamps, and `to` is exclusive.
  std::map<base::LevelDifficulty, int> CountCompletedLevels(
      std::int64_t from, std::int64_t to = std::numeric_limits<std::int64_t>::max()) const;
};

class ExcludedLevelSaveManager final : public IExcludedLevelSaveManager, private BaseSaveManager {
 public:
  using BaseSaveManager::BaseSaveManager;
  std::vector<int> GetExcludedLevels(base::GameMode mode, base::LevelDifficulty difficulty,
                                     base::GameType gameType) override;
  void AddExcludedLevel(const LevelConfig& config, base::GameType gameType) override;
  // Keeps levels that have a saved game.
  void ResetExcludedLevels(base::GameMode mode, base::LevelDifficulty difficulty,
                           base::GameType gameType) override;
};

class ProgressSaveManager final : public IProgressSaveManager, private BaseSaveManager {
 public:
  // Some old versions saved only the number of a puzzle. `legacyLevels` is used to find these puzzles. If it
  // is null, such saved games are skipped.
  explicit ProgressSaveManager(core::DbProvider& database, ILevelProvider* legacyLevels = nullptr)
      : BaseSaveManager(database), _legacyLevels(legacyLevels) {}

  bool LevelProgressExists(base::GameMode mode, base::LevelDifficulty difficulty) override;
  // Saves only classic and killer levels, because others can't be continued.
  void SaveLevelProgress(const BoardModel& model) override;
  // Returns the saved game of the level that was selected last, and skips those that can't be read. Damaged
  // ones are moved to files next to the database.
  std::optional<LevelProgress> LoadLevelProgress(base::GameMode mode) override;
  void ClearSavedProgress(base::GameMode mode) override;

 private:
  // Returns false if only the number of the puzzle is known and there is no way to find the puzzle.
  bool ReadLegacyRow(const core::DbRow& row, LevelProgress& progress) const;
  void SetAside(core::DbCommand& command, const core::DbRow& row, std::string_view fault) const;

  ILevelProvider* _legacyLevels;
};

}  // namespace game
