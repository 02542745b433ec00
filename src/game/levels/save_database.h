// The save managers over the save database. A disk that is full or broken costs what would have been written,
// never the game: it is reported, and the answer is as if nothing were stored.
#pragma once

#include <limits>
#include <map>

#include "core/saves/db_provider.h"
#include "game/levels/save_managers.h"

namespace game {

class ILevelProvider;

// In the column "serializer"; any other number means the object graphs of old versions.
inline constexpr int CurrentSerializer = 1;

// Copies these columns of a game that can't be played into files beside the database. The row may go only
// when that worked.
bool KeepBrokenRow(const base::Path& database, const std::string& name, const core::DbRow& row,
                   std::initializer_list<const char*> columns, std::string_view fault);

class BaseSaveManager {
 public:
  explicit BaseSaveManager(core::DbProvider& database) : _database(database) {}

 protected:
  // All or nothing. An empty answer when it fails.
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
  // By the game's clock and not the database's own, for the counts of the last days go by that one.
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
  // Ordinary games that have ended since then: "started_levels" gets a row when a game is won, lost or given
  // up, and none while it runs.
  int CountStartedLevels(base::GameMode mode, base::LevelDifficulty difficulty, base::DateTime since) const;
  // Ordinary games of every mode that were won from one Unix second up to but without the other.
  std::map<base::LevelDifficulty, int> CountCompletedLevels(
      std::int64_t from, std::int64_t to = std::numeric_limits<std::int64_t>::max()) const;
};

class ExcludedLevelSaveManager final : public IExcludedLevelSaveManager, private BaseSaveManager {
 public:
  using BaseSaveManager::BaseSaveManager;
  std::vector<int> GetExcludedLevels(base::GameMode mode, base::LevelDifficulty difficulty,
                                     base::GameType gameType) override;
  void AddExcludedLevel(const LevelConfig& config, base::GameType gameType) override;
  // But for the level of a saved game.
  void ResetExcludedLevels(base::GameMode mode, base::LevelDifficulty difficulty,
                           base::GameType gameType) override;
};

class ProgressSaveManager final : public IProgressSaveManager, private BaseSaveManager {
 public:
  // `legacyLevels` knows the puzzles that old versions saved by their number alone; none: such games stay
  // where they are.
  explicit ProgressSaveManager(core::DbProvider& database, ILevelProvider* legacyLevels = nullptr)
      : BaseSaveManager(database), _legacyLevels(legacyLevels) {}

  bool LevelProgressExists(base::GameMode mode, base::LevelDifficulty difficulty) override;
  // Of classic and killer games; others cannot be continued.
  void SaveLevelProgress(const BoardModel& model) override;
  // The game dealt last among those that can be read. What cannot is kept in a file beside the database.
  std::optional<LevelProgress> LoadLevelProgress(base::GameMode mode) override;
  void ClearSavedProgress(base::GameMode mode) override;

 private:
  // False when its puzzle is known only by a number that nobody can look up.
  bool ReadLegacyRow(const core::DbRow& row, LevelProgress& progress) const;
  void SetAside(core::DbCommand& command, const core::DbRow& row, std::string_view fault) const;

  ILevelProvider* _legacyLevels;
};

}  // namespace game
