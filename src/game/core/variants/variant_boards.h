// Reads the compact puzzle formats of jigsaw, even/odd and kakuro. Set the common fields of the puzzle first,
// and check it with FindError() afterwards.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/level/level_config.h"

namespace game {

// Returns the regions of a jigsaw pattern. Each string is a row of the board, and each character names the
// region that a cell belongs to, for example "001", "011", "221". The regions are in order of first
// appearance.
std::vector<std::vector<int>> ParseJigsawPattern(std::span<const std::string> rows);

// Sets `EvenCells` to the cells whose solution is even.
void FillEvenCells(LevelConfig& config);

// Fills a kakuro puzzle and computes its clues. `cellsData` is the solution without the first row and column,
// with 0 for clue cells. `visibilityData` covers the whole board: a digit for each cell shown from the start,
// otherwise 0 or "/". Returns false without changing anything if a length is invalid.
bool FillKakuroBoard(LevelConfig& config, std::string_view cellsData, std::string_view visibilityData);

}  // namespace game
