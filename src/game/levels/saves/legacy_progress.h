// Reads the saved games of old versions, which stored serialized objects.
#pragma once

#include <memory>
#include <optional>
#include <span>

#include "game/core/level/level_data.h"

namespace game {

// Both return an empty result if the data is damaged or doesn't belong to a classic or killer level.
std::optional<LevelConfig> ReadLegacyConfig(std::span<const std::uint8_t> objectGraph);
std::shared_ptr<LevelData> ReadLegacyData(base::GameMode mode, std::span<const std::uint8_t> objectGraph);

}  // namespace game
