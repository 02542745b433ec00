// Stores the saved games of daily challenges and events in the save database. A saved game that can't be read
// is moved to files next to the database and treated as missing.
#pragma once

#include "game/levels/save_database.h"

namespace game {

// Each day is stored as the timestamp of its midnight in local time, but is also found after the time zone
// has changed.
class DcSaveManager final : public IDcSaveManager, private BaseSaveManager {
 public:
  using BaseSaveManager::BaseSaveManager;
  void AddCompletedDcLevel(const BoardModel& model, base::DateTime date) override;
  void SaveDcLevelProgress(base::DateTime date, const BoardModel& model) override;
  // For a day that was imported from an old version, the result may have a puzzle but no `Data`.
  std::optional<LevelProgress> LoadDcLevelProgress(base::DateTime date) override;
  bool ClearDcProgress(base::DateTime date) override;
};

// Live events and seasonal events share a table. Their rows differ only in the event's id. Level ids are
// decimal numbers.
class LiveOpsSaveManager final : public ILiveOpsSaveManager, private BaseSaveManager {
 public:
  using BaseSaveManager::BaseSaveManager;
  void SaveLiveOpsLevelProgress(int eventId, const BoardModel& model, const std::string& levelId) override;
  std::optional<LevelProgress> LoadLiveOpsLevelProgress(int eventId, const std::string& levelId) override;
  bool ClearLiveOpsProgress(int eventId) override;
  bool ClearLiveOpsProgress(int eventId, const std::string& levelId) override;
};

}  // namespace game
