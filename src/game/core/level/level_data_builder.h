// Creates the LevelData for a new level.
#pragma once

#include <memory>

#include "game/core/level/level_data.h"
#include "game/core/level/level_meta_info.h"

namespace game {

std::shared_ptr<LevelData> CreateLevelData(const LevelConfig& config, const ILevelMetaInfo* metaInfo,
                                           base::ISettings& playerSettings, const IGameplayRules& rules);

}  // namespace game
