// Counts how often a game was opened, and gives a lost one its second chance: on the board, or in the saved
// game when the board is gone already.
#pragma once

#include "game/window/components/game_window_component.h"

namespace game {

// A level that was lost and may go on.
struct LostLevel {
  std::shared_ptr<BoardModel> Board;
  std::shared_ptr<ILevelMetaInfo> LevelMetaInfo;
  game::FailReason FailReason = game::FailReason::None;
};

class GameWindowAttemptsComponent final : public GameWindowComponentBase {
 public:
  using GameWindowComponentBase::GameWindowComponentBase;

  void Attempt();  // the level has begun, or goes on
  void OnSecondChance(const LostLevel& lost);
  // Needs no window.
  static void ApplySecondChanceToSaveFile(const LostLevel& lost);
};

}  // namespace game
