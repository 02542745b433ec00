// The saved games of daily challenges and events in the save database. A saved game that can't be read is
// moved to files next to the database and treated as missing.
#pragma once

#include "game/levels/save_database.h"

namespace game {

// A day is stored as the timestamp of its local midnight. Its saved game is also found if the player has
// changed the time zone since then.
class DcSaveManager final : public IDcSaveManager, private BaseSaveManager {
 public:
  using BaseSaveManager::BaseSaveManager;
  void AddCompletedDcLevel(const BoardModel& model, base::DateTime date) override;
  void SaveDcLevelProgress(base::DateTime date, const BoardModel& model) override;
  // If a day was imported from an old version, the result can have a puzzle but no `Data`.
  std::optional<LevelProgress> LoadDcLevelProgress(base::DateTime date) override;
  bool ClearDcProgress(base::DateTime date) override;
};

// Timed and seasonal events share a table, in which they are only distinguished by the event's id. The id of
// a level is a decimal number.
class LiveOpsSaveManager final : public ILiveOpsSaveManager, private BaseSaveManager {
 public:
  using BaseSaveManager::BaseSaveManager;
  void SaveLiveOpsLevelProgress(int eventId, const BoardModel& model, const std::string& levelId) override;
  std::optional<LevelProgress> LoadLiveOpsLevelProgress(int eventId, const std::string& levelId) override;
  bool ClearLiveOpsProgress(int eventId) override;
  bool ClearLiveOpsProgress(int eventId, const std::string& levelId) override;
};

}  // namespace game
