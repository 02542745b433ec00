// What the variants compute from the compact boards of a level pack. Each function completes a puzzle
// whose common fields are set; FindFault() then judges the result.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/level/level_config.h"

namespace game {

// The regions of a jigsaw pattern from one text a row, whose characters name the regions: "001", "011",
// "221". Regions stand in the order in which they are first met.
std::vector<std::vector<int>> ParseJigsawPattern(std::span<const std::string> rows);

// Marks the cells of an even/odd board whose solution is even.
void FillEvenCells(LevelConfig& config);

// A kakuro board from the solution of its interior (without first row and column; "0" or any other
// character is a clue cell) and the digits shown from the start ("0" or "/" is none). Every clue is summed
// up here. False, with nothing changed, when a text does not fit the board.
bool FillKakuroBoard(LevelConfig& config, std::string_view cellsData, std::string_view visibilityData);

}  // namespace game
