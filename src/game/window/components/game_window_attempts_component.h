// Counts how often levels are opened, and gives the player a second chance after a loss. If they have already
// left the level, the second chance is applied to the saved game.
#pragma once

#include "game/window/components/game_window_component.h"

namespace game {

// A lost level for which the player may get a second chance.
struct LostLevel {
  std::shared_ptr<BoardModel> Board;
  std::shared_ptr<ILevelMetaInfo> LevelMetaInfo;
  game::FailReason FailReason = game::FailReason::None;
};

class GameWindowAttemptsComponent final : public GameWindowComponentBase {
 public:
  using GameWindowComponentBase::GameWindowComponentBase;

  void Attempt();  // called when a level starts or is continued
  void OnSecondChance(const LostLevel& lostLevel);
  // Can be called when the window no longer exists.
  static void ApplySecondChanceToSaveFile(const LostLevel& lostLevel);

 private:
  void ContinueLostLevel(const ILevelMetaInfo* info);
  void ResetTimeSinceLastAction();
  void ShowLimitsInBar();
};

}  // namespace game
