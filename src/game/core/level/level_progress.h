// A saved game, and functions that convert it to and from bytes. Only classic and killer levels can be saved.
#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>

#include "base/files.h"
#include "game/core/level/level_data.h"

namespace game {

struct LevelProgress {
  base::GameMode Mode = base::GameMode::Classic;
  base::LevelDifficulty Difficulty = base::LevelDifficulty::Easy;
  int Id = 0;
  std::shared_ptr<LevelData> Data;
  std::optional<LevelConfig> Level;
  std::string Version;  // the game version that first saved the level
};

// Returns the reason why a loaded game can't be played, or std::nullopt if it is valid. Older saved games
// don't store which cells have already earned points. In these games, this function marks all correct cells
// as rewarded.
std::optional<std::string> FixProgressIfNeed(LevelProgress& progress);

// How LevelData::FastMode is saved. The value is 0 if fast mode isn't available.
inline constexpr std::uint8_t SavedFastModeOff = 1, SavedFastModeOn = 2;

// Converts a saved record to a LevelData.
std::shared_ptr<LevelData> RestoreLevelData(base::GameMode mode, const serialization::LevelSaveData& record);

// The Serialize functions return std::nullopt if `Data` or `Level` is missing, or if the level is too large
// for the format. For variants that can't be saved, they return bytes that contain no level. The
// TryDeserialize functions return std::nullopt or null if the data is invalid.
namespace LevelProgressSerializer {

std::optional<base::Bytes> SerializeLevelConfig(const LevelConfig& config);
std::optional<LevelConfig> TryDeserializeLevelConfig(std::span<const std::uint8_t> bytes);
std::optional<base::Bytes> SerializeLevelData(const LevelData& data);
std::shared_ptr<LevelData> TryDeserializeLevelData(std::span<const std::uint8_t> bytes);

std::optional<base::Bytes> SerializeLevelProgress(const LevelProgress& progress);
std::optional<LevelProgress> TryDeserializeLevelProgress(std::span<const std::uint8_t> bytes);

// Returns true if the bytes begin with the version number of this format.
bool CheckProtocolVersion(std::span<const std::uint8_t> bytes);

}  // namespace LevelProgressSerializer

}  // namespace game
