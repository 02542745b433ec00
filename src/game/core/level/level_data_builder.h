// The player's state at the start of a new game.
#pragma once

#include <memory>

#include "game/core/level/level_data.h"
#include "game/core/level/level_meta_info.h"

namespace game {

std::shared_ptr<LevelData> CreateLevelData(const LevelConfig& config, const ILevelMetaInfo* metaInfo,
                                           base::ISettings& player, const IGameplayRules& rules);

}  // namespace game
