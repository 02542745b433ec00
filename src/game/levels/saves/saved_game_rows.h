// Loads saved games from the tables of the database. If one is damaged, it is moved to files next to the
// database. If it is in the format of an old version, its row is converted.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "core/saves/db_command.h"
#include "game/core/level/level_progress.h"

namespace game {

class ILevelProvider;

// The value in the "serializer" column for saved games in the current format. All other values stand for the
// format of old versions.
inline constexpr int CurrentSerializer = 1;

std::optional<LevelConfig> ReadSavedPuzzle(std::int64_t serializer, std::span<const std::uint8_t> bytes);

// All tables also have the columns "data", "version" and "serializer".
struct SaveTable {
  std::string Name;
  std::string KeyColumn;
  std::string PuzzleColumn;
  bool IsDataOptional = false;  // if "data" is NULL, the game has a puzzle but no `Data`
};

// Returns the first valid game of `rows`.
//
// Some old versions stored only the puzzle's number. Such games are skipped if there are no `legacyLevels`.
// Otherwise, `rows` must also contain the columns "mode", "difficulty" and "level_id".
std::optional<LevelProgress> LoadFirstValidGame(core::DbCommand& command, const base::Path& database,
                                                const SaveTable& table, const std::vector<core::DbRow>& rows,
                                                ILevelProvider* legacyLevels = nullptr);

}  // namespace game
