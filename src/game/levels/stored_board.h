// A board as a level pack holds it, whatever the variant, and the puzzle that is made of it.
#pragma once

#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "base/files.h"
#include "core/json/json.h"
#include "game/core/level/level_config.h"

namespace game {

struct StoredBoard {
  int Id = 0;
  std::vector<int> ConstValues;          // the digits shown from the start, else 0
  std::vector<int> IdealValues;          // the solution
  std::vector<std::vector<int>> Groups;  // Killer: the cages
  int PatternId = 0;                     // Jigsaw: which regions
  int Difficulty = 0;                    // Jigsaw: a finer grade than the difficulty
  std::string CellsData;                 // Kakuro: the solution without first row and column
  std::string VisibilityData;            // Kakuro: the digits shown from the start
  std::string SignsInfo;                 // MoreLess
};

// The regions of jigsaw boards by the number of their pattern.
using JigsawPatterns = std::map<int, std::vector<std::vector<int>>>;
// From texts of rows by number, {"3":["001","011","221"]}; empty when it cannot be read.
JigsawPatterns ParsePatterns(std::string_view json);

// A whole pack is one resource of this name.
inline constexpr std::string_view WholePackResource = "Sudoku/Config";

// None for damage of any kind, with a log line.
std::optional<StoredBoard> ReadLevel(base::GameMode mode, std::span<const std::uint8_t> container);
std::optional<std::vector<StoredBoard>> ReadWholePack(base::GameMode mode,
                                                      std::span<const std::uint8_t> pack);
base::Bytes WriteLevel(base::GameMode mode, const StoredBoard& board);
base::Bytes WriteWholePack(base::GameMode mode, const std::vector<StoredBoard>& boards);

// Which modes have each level in a resource of its own.
constexpr bool HasLevelsOfTheirOwn(base::GameMode mode) {
  return mode == base::GameMode::Classic || mode == base::GameMode::Killer;
}

// Completes `config`, whose mode, difficulty and sizes are set. False, with a log line, when the board does
// not make a puzzle.
bool FillLevelConfig(const StoredBoard& board, const JigsawPatterns& patterns, LevelConfig& config);

}  // namespace game

template <>
struct core::JsonRecord<game::StoredBoard> {
  using Board = game::StoredBoard;
  static constexpr std::tuple Fields{JsonField{"Id", &Board::Id},
                                     JsonField{"ConstValues", &Board::ConstValues},
                                     JsonField{"IdealValues", &Board::IdealValues},
                                     JsonField{"Groups", &Board::Groups},
                                     JsonField{"PatternId", &Board::PatternId},
                                     JsonField{"Difficulty", &Board::Difficulty},
                                     JsonField{"CellsData", &Board::CellsData},
                                     JsonField{"VisibilityData", &Board::VisibilityData},
                                     JsonField{"SignsInfo", &Board::SignsInfo}};
};
