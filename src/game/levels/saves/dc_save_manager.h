// Stores the saved games and the wins of daily challenges in a database. Days are stored as the timestamp of
// midnight in local time. Lookups still work after a time zone change.
#pragma once

#include "game/levels/saves/base_save_manager.h"
#include "game/levels/saves/save_managers.h"

namespace game {

class DcSaveManager final : public IDcSaveManager, private BaseSaveManager {
 public:
  using BaseSaveManager::BaseSaveManager;
  void AddCompletedDcLevel(const BoardModel& model, base::DateTime date) override;
  void SaveDcLevelProgress(base::DateTime date, const BoardModel& model) override;
  // For a saved game from an old version, the result may have a puzzle but no `Data`.
  std::optional<LevelProgress> LoadDcLevelProgress(base::DateTime date) override;
  bool ClearDcProgress(base::DateTime date) override;
};

}  // namespace game
