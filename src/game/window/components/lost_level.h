// A lost level for which the player may get a second chance.
#pragma once

#include "game/core/board/board_model.h"
#include "game/core/level/level_meta_info.h"

namespace game {

struct LostLevel {
  std::shared_ptr<BoardModel> Board;
  std::shared_ptr<ILevelMetaInfo> LevelMetaInfo;
  game::FailReason FailReason = game::FailReason::None;
};

// Grants the second chance to a player who has already left the level, so that they can continue it later.
// Does nothing if another level has started since.
void ApplySecondChanceToSaveFile(const LostLevel& lostLevel);

}  // namespace game
