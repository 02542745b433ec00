// The files in which the earlier iOS application kept a game in progress: a header of 24 bytes, then column
// by column 11 for each cell (digit, whether it is fixed, nine pencil marks).
#pragma once

#include <array>
#include <span>

#include "base/date_time.h"
#include "game/core/level/level_config.h"
#include "serialization/records/level_data.h"

namespace migration {

struct CellDataDTO {
  static constexpr std::size_t SizeOf = 11;
  std::uint8_t Number = 0, IsConstant = 0;
  std::array<std::uint8_t, 9> Notes{};
};

struct GameProgressDTO {
  static constexpr std::size_t SizeOf = 915;
  static std::optional<GameProgressDTO> FromBytes(std::span<const std::uint8_t> bytes);

  int Version = 0;
  std::int64_t Time = 0;  // in 1/10000 s
  int Hints = 0, Mistakes = 0, HintsCount = 0;
  std::array<CellDataDTO, 81> Cells{};  // row by row
};

// The level with the givens that the player had: under its number the earlier application had another puzzle.
// The level itself when they are its own; none when they don't lead to one solution.
std::optional<game::LevelConfig> FindPuzzle(const GameProgressDTO& progress, game::LevelConfig level);

std::string GetProgressFileName(base::GameType type, base::DateTime day = {});
// Cells, notes, their number and the time. Throws MigrationException for what doesn't fit the puzzle.
serialization::LevelSaveData ToLevelData(const GameProgressDTO& progress, const game::LevelConfig& config);

}  // namespace migration
