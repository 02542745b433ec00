// A saved game as a save manager keeps it, and its bytes. Only classic and killer games can be continued:
// what is written of other variants reads back as nothing.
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
  std::string Version;  // of the application that began the game
};

// Gives a game from before scores were marked its marks. Then says why the game cannot be played; none
// when it can. Every loaded game passes here before it reaches a board.
std::optional<std::string> FixProgressIfNeed(LevelProgress& progress);

// A game's state out of its stored record, also for games that come from elsewhere.
std::shared_ptr<LevelData> ReadLevelData(base::GameMode mode, const serialization::LevelSaveData& record);

// Writing fails only for a board beyond what the format holds; reading gives nothing for any damage.
namespace LevelProgressSerializer {

std::optional<base::Bytes> SerializeLevelConfig(const LevelConfig& config);
std::optional<LevelConfig> TryDeserializeLevelConfig(std::span<const std::uint8_t> bytes);
std::optional<base::Bytes> SerializeLevelData(const LevelData& data);
std::shared_ptr<LevelData> TryDeserializeLevelData(std::span<const std::uint8_t> bytes);

std::optional<base::Bytes> SerializeLevelProgress(const LevelProgress& progress);
std::optional<LevelProgress> TryDeserializeLevelProgress(std::span<const std::uint8_t> bytes);

// Whether the bytes are of this format at all.
bool CheckProtocolVersion(std::span<const std::uint8_t> bytes);

}  // namespace LevelProgressSerializer

}  // namespace game
