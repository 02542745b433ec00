// Runs the levels of live events: saves them, notifies the event about wins and losses, and returns to the
// event screen afterwards.
#pragma once

#include "game/flow/kinds/base_game_strategy.h"

namespace game {
class ILiveOpsSaveManager;
}

namespace events {

class CrocoQuestCacheController;
class EventsCoreWrapper;

// Reports the lost level in `cache`, if there is one, to the croco quest. Call this when the player can no
// longer use the second chance.
void ReportPendingLoss(EventsCoreWrapper& events, CrocoQuestCacheController& cache);

// Levels whose `info` isn't an EventsLevelInfo aren't saved, and no event is notified about them.
class EventsGameStrategy final : public game::BaseGameStrategy {
 public:
  EventsGameStrategy(EventsCoreWrapper& events, CrocoQuestCacheController& cache,
                     game::ILiveOpsSaveManager& saves)
      : _events(events), _cache(cache), _saves(saves) {}

  void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                      const game::ILevelMetaInfo* info) override;
  void LoadMainScreenOnForceQuit(ui::WindowsManager& windows, const game::ILevelMetaInfo* info) override;
  void SetStatusBar() override {}  // the event screens set it themselves
  void OnLevelStarted(const game::LevelConfig& config, const game::ILevelMetaInfo* info) override;
  void OnLevelProgressChanged(const game::ILevelMetaInfo* info, float progress) override;
  void OnLevelFailed(const game::LevelData* levelData, const game::ILevelMetaInfo* info,
                     float progress) override;
  void OnSecondChance(const game::ILevelMetaInfo* info) override;
  void OnLevelCompleted(const game::LevelConfig& config, const game::LevelData* levelData,
                        const game::ILevelMetaInfo* info) override;
  void SaveProgress(const game::ILevelMetaInfo* info, const game::BoardModel& model) override;
  std::optional<game::LevelProgress> LoadLevelProgress(const game::LevelConfig& config,
                                                       const game::ILevelMetaInfo* info) override;
  void ClearProgress(const game::LevelConfig& config, const game::ILevelMetaInfo* info) override;
  void AddCompletedLevel(const game::BoardModel&, const game::ILevelMetaInfo*) override {}
  void UpdateTotalFinishedLevels() override {}

 private:
  void DropCachedFail(const game::ILevelMetaInfo* info);

  EventsCoreWrapper& _events;
  CrocoQuestCacheController& _cache;
  game::ILiveOpsSaveManager& _saves;
};

}  // namespace events
