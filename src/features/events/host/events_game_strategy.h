// A level of a timed event: it is saved by event and level, told to the event, and leads back to its screen.
#pragma once

#include "game/flow/kinds/base_game_strategy.h"

namespace game {
class ILiveOpsSaveManager;
}

namespace events {

class CrocoQuestCacheController;
class EventsCoreWrapper;

// A lost level of the croco quest that no second chance has taken back: the player is in the menu, so it
// counts.
void TellCachedFail(EventsCoreWrapper& events, CrocoQuestCacheController& cache);

// With a level that is no event's it saves and tells nothing.
class EventsGameStrategy final : public game::BaseGameStrategy {
 public:
  EventsGameStrategy(EventsCoreWrapper& events, CrocoQuestCacheController& cache,
                     game::ILiveOpsSaveManager& saves)
      : _events(events), _cache(cache), _saves(saves) {}

  void LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                      const game::ILevelMetaInfo* info) override;
  void LoadMainScreenOnForceQuit(ui::WindowsManager& windows, const game::ILevelMetaInfo* info) override;
  void SetStatusBar() override {}  // each event's screen has its own
  void OnLevelStarted(const game::LevelConfig& config, const game::ILevelMetaInfo* info) override;
  void OnLevelProgressChanged(const game::ILevelMetaInfo* info, float progress) override;
  void OnLevelFailed(const game::LevelData* data, const game::ILevelMetaInfo* info, float progress) override;
  void OnSecondChance(const game::ILevelMetaInfo* info) override;
  void OnLevelCompleted(const game::LevelConfig& config, const game::LevelData* data,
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
