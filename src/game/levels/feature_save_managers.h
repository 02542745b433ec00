// Stores the saved games of daily challenges and events in a database. If one is damaged, it is moved to a
// file and treated as missing.
#pragma once

#include "game/levels/save_database.h"

namespace game {

// Days are stored as the timestamp of midnight in local time, but are also found after the time zone has
// changed.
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
