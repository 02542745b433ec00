// Stores which levels the player has played, and the results of the wins, in a database.
#pragma once

#include <limits>
#include <map>

#include "game/levels/saves/base_save_manager.h"
#include "game/levels/saves/save_managers.h"

namespace game {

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

}  // namespace game
