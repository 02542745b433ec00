// Loads saved games from the tables of the database, and repairs these tables.
#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "core/saves/db_command.h"
#include "game/core/level/level_progress.h"
#include "game/core/level/level_properties.h"

namespace game {

// The value in the "serializer" column for saved games in the current format. All other values stand for the
// format of old versions.
inline constexpr int CurrentSerializer = 1;

std::optional<LevelConfig> ReadSavedPuzzle(std::int64_t serializer, std::span<const std::uint8_t> bytes);

using PuzzleFinder = std::function<std::optional<LevelConfig>(base::GameMode, const LevelProperties&)>;

// All tables also have the columns "data", "version" and "serializer".
struct SaveTable {
  std::string Name;
  std::string KeyColumn;
  std::string PuzzleColumn;
  bool IsDataOptional = false;  // if "data" is NULL, the game has a puzzle but no `Data`
  // Some old versions stored only the puzzle's number. Such games are skipped if this is empty. Otherwise,
  // the rows must also contain the columns "mode", "difficulty" and "level_id".
  PuzzleFinder FindPuzzle;
};

// Returns the first valid game of `rows`. Converts its row to the current format, and moves damaged games
// that come before it to files next to `database`.
std::optional<LevelProgress> RepairAndLoadFirstGame(core::DbCommand& command, const base::Path& database,
                                                    const SaveTable& table,
                                                    const std::vector<core::DbRow>& rows);

}  // namespace game
