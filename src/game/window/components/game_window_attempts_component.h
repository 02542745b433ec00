// Counts how often levels are opened, and gives the player a second chance after a loss.
#pragma once

#include "game/window/components/game_window_component.h"
#include "game/window/components/lost_level.h"

namespace core {
class IDataProvider;
}

namespace game {

class GameTypeController;
class SleepController;
struct CrossSceneData;

class GameWindowAttemptsComponent final : public GameWindowComponentBase {
 public:
  explicit GameWindowAttemptsComponent(GameWindowModel& window);

  void Attempt();  // called when a level starts or is continued
  // Continues the lost level. If the player has left it since they asked for the second chance, updates its
  // saved game instead.
  void OnSecondChance(const LostLevel& lostLevel);

 private:
  void ContinueLostLevel(const ILevelMetaInfo* info);
  void ResetTimeSinceLastAction();
  void ShowLimitsInBar();

  const CrossSceneData& _crossSceneData;
  core::IDataProvider& _store;
  LevelEventsProvider& _events;
  ILastGameResultStore& _lastResult;
  GameTypeController& _gameTypes;
  SleepController& _sleep;
};

}  // namespace game
