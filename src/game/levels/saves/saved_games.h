// Stores the saved games of all types of levels in a database. If one is damaged, it is moved to files next
// to the database, and treated as missing.
#pragma once

#include "game/levels/saves/base_save_manager.h"
#include "game/levels/saves/save_managers.h"

namespace game {

class ILevelProvider;

class ProgressSaveManager final : public IProgressSaveManager, private BaseSaveManager {
 public:
  // `legacyLevels` finds the puzzles for old saved games that contain only the puzzle's number. If it is
  // null, they are skipped.
  explicit ProgressSaveManager(core::DbProvider& database, ILevelProvider* legacyLevels = nullptr)
      : BaseSaveManager(database), _legacyLevels(legacyLevels) {}

  bool LevelProgressExists(base::GameMode mode, base::LevelDifficulty difficulty) override;
  // Only saves classic and killer levels. Others can't be continued.
  void SaveLevelProgress(const BoardModel& model) override;
  // Returns the saved game whose level was started last.
  std::optional<LevelProgress> LoadLevelProgress(base::GameMode mode) override;
  void ClearSavedProgress(base::GameMode mode) override;

 private:
  ILevelProvider* _legacyLevels;
};

// Days are stored as the timestamp of midnight in local time. Lookups still work after a time zone change.
class DcSaveManager final : public IDcSaveManager, private BaseSaveManager {
 public:
  using BaseSaveManager::BaseSaveManager;
  void AddCompletedDcLevel(const BoardModel& model, base::DateTime date) override;
  void SaveDcLevelProgress(base::DateTime date, const BoardModel& model) override;
  // For a saved game from an old version, the result may have a puzzle but no `Data`.
  std::optional<LevelProgress> LoadDcLevelProgress(base::DateTime date) override;
  bool ClearDcProgress(base::DateTime date) override;
};

// Stores the saved games of live and seasonal events. Level ids are decimal numbers.
class LiveOpsSaveManager final : public ILiveOpsSaveManager, private BaseSaveManager {
 public:
  using BaseSaveManager::BaseSaveManager;
  void SaveLiveOpsLevelProgress(int eventId, const BoardModel& model, const std::string& levelId) override;
  std::optional<LevelProgress> LoadLiveOpsLevelProgress(int eventId, const std::string& levelId) override;
  bool ClearLiveOpsProgress(int eventId) override;
  bool ClearLiveOpsProgress(int eventId, const std::string& levelId) override;
};

}  // namespace game
