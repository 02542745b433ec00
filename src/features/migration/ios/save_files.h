// The files in which the old iOS app saved a level in progress. After a header of 24 bytes, each cell takes
// 11 bytes: the digit, whether it is constant, and nine notes. The cells are stored column by column.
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
  std::int64_t Time = 0;  // in units of 1/10000 s
  int Hints = 0, Mistakes = 0, HintsCount = 0;
  std::array<CellDataDTO, 81> Cells{};  // row by row
};

// Returns `level` with the puzzle from `progress`, because the old app may have used the same id for another
// puzzle. Returns std::nullopt if that puzzle is invalid or doesn't have exactly one solution.
std::optional<game::LevelConfig> RestorePuzzle(const GameProgressDTO& progress, game::LevelConfig level);

std::string GetProgressFileName(base::GameType type, base::DateTime day = {});
// Converts a saved level's cells, notes and time. Throws MigrationException if they don't fit the puzzle.
serialization::LevelSaveData ToLevelData(const GameProgressDTO& progress, const game::LevelConfig& config);

}  // namespace migration
