// An imported game in progress as the blobs of its row.
#pragma once

#include "features/migration/saves/db_data_provider.h"
#include "game/core/level/level_config.h"
#include "serialization/records/level_data.h"

namespace migration {

// As object graphs. Throws MigrationException for a game that could not be played.
SavedProgressDTO EncodeGame(const game::LevelConfig& config, const serialization::LevelSaveData& state,
                            base::GameType type);

}  // namespace migration
