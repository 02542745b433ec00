// Reads the saved games of old versions, which stored the objects of a level as a serialized object graph.
#pragma once

#include <memory>
#include <optional>
#include <span>

#include "game/core/level/level_data.h"

namespace game {

// These functions return an empty result if the data is damaged, or if it isn't from a classic or killer
// level.
std::optional<LevelConfig> ReadLegacyConfig(std::span<const std::uint8_t> objectGraph);
std::shared_ptr<LevelData> ReadLegacyData(base::GameMode mode, std::span<const std::uint8_t> objectGraph);

}  // namespace game
