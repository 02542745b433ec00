// Reads and writes level files, which contain one level per line. assets/levels/README.md describes the
// format.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "game/solver/classic_solver.h"

namespace make_levels {

using game::Digits;

struct Level {
  int id = 0;
  Digits solution{};  // 0 if the cell has no digit, as in kakuro
  std::array<bool, 81> isGiven{};
  std::string areas;       // the cage or region of each cell; empty for other variants
  std::vector<int> steps;  // how often each step in Collection::stepNames was needed

  Digits Givens() const;
  int CountGivens() const;
};

struct Collection {
  std::vector<std::string> stepNames;
  std::vector<Level> levels;
};

// One character from the "cells" column of a level file.
struct StoredCell {
  int digit = 0;
  bool isGiven = false;
};
StoredCell ParseCell(char character, int largestDigit);  // throws std::runtime_error
char ToCharacter(StoredCell cell);

// Reads a level file. Throws std::runtime_error with the line number if a line is invalid.
Collection ParseCollection(std::string_view text);
std::string ToText(const Collection& collection);

}  // namespace make_levels
