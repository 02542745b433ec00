// Games that versions before the present form of saving left behind, as graphs of their objects.
#pragma once

#include <memory>
#include <optional>
#include <span>

#include "game/core/level/level_data.h"

namespace game {

// None for damage, and for anything but a classic or killer game.
std::optional<LevelConfig> ReadLegacyConfig(std::span<const std::uint8_t> graph);
std::shared_ptr<LevelData> ReadLegacyData(base::GameMode mode, std::span<const std::uint8_t> graph);

}  // namespace game
