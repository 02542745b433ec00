// The saved games of days and of events, in the save database. A game that can't be read is kept in files
// beside the database and counts as none.
#pragma once

#include "game/levels/save_database.h"

namespace game {

// A day is known by its local midnight, so another time zone finds other games.
class DcSaveManager final : public IDcSaveManager, private BaseSaveManager {
 public:
  using BaseSaveManager::BaseSaveManager;
  void AddCompletedDcLevel(const BoardModel& model, base::DateTime date) override;
  void SaveDcLevelProgress(base::DateTime date, const BoardModel& model) override;
  // A day that was imported from an old version may have a puzzle but no `Data`.
  std::optional<LevelProgress> LoadDcLevelProgress(base::DateTime date) override;
  bool ClearDcProgress(base::DateTime date) override;
};

// Timed and seasonal events share the table by event id alone. A level's id is a decimal number.
class LiveOpsSaveManager final : public ILiveOpsSaveManager, private BaseSaveManager {
 public:
  using BaseSaveManager::BaseSaveManager;
  void SaveLiveOpsLevelProgress(int eventId, const BoardModel& model, const std::string& levelId) override;
  std::optional<LevelProgress> LoadLiveOpsLevelProgress(int eventId, const std::string& levelId) override;
  bool ClearLiveOpsProgress(int eventId) override;
  bool ClearLiveOpsProgress(int eventId, const std::string& levelId) override;
};

}  // namespace game
