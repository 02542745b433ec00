// Converts an imported saved game into the blobs of its database row.
#pragma once

#include "features/migration/saves/db_data_provider.h"
#include "game/core/level/level_config.h"
#include "serialization/records/level_data.h"

namespace migration {

// Throws MigrationException if the saved game is invalid.
SavedProgressDTO SerializeSavedGame(const game::LevelConfig& config,
                                    const serialization::LevelSaveData& saveData, base::GameType type);

}  // namespace migration
