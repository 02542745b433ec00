// Stores the saved games of live and seasonal events in a database. Each `levelId` must be a whole number,
// such as "12", because the database stores it as an integer.
#pragma once

#include "game/levels/saves/base_save_manager.h"
#include "game/levels/saves/save_managers.h"

namespace game {

class LiveOpsSaveManager final : public ILiveOpsSaveManager, private BaseSaveManager {
 public:
  using BaseSaveManager::BaseSaveManager;
  void SaveLiveOpsLevelProgress(int eventId, const BoardModel& model, const std::string& levelId) override;
  std::optional<LevelProgress> LoadLiveOpsLevelProgress(int eventId, const std::string& levelId) override;
  bool ClearLiveOpsProgress(int eventId) override;
  bool ClearLiveOpsProgress(int eventId, const std::string& levelId) override;
};

}  // namespace game
