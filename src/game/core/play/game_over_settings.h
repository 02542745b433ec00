// Describes a lost level, and what to call if the player gets a second chance.
#pragma once

#include <functional>
#include <memory>

#include "base/terms/game_terms.h"
#include "game/core/board/board_terms.h"
#include "game/core/level/level_meta_info.h"

namespace game {

struct GameOverSettings {
  std::shared_ptr<ILevelMetaInfo> LevelMetaInfo;
  base::GameMode GameMode = base::GameMode::Classic;
  game::FailReason FailReason = game::FailReason::None;
  std::function<void()> OnSecondChance;
  std::function<void()> OnRewardedPopupClosed;  // called after OnSecondChance, when the player can continue
};

}  // namespace game
