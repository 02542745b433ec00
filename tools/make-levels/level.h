// A level as a line of text, and the collections that they stand in. assets/levels/README.md describes the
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
  Digits solution{};  // 0: not a cell to fill, as kakuro has them
  std::array<bool, 81> isGiven{};
  std::string areas;       // the cage or region of each cell; empty for variants without any
  std::vector<int> steps;  // what it takes to solve, in the order of Collection::stepNames

  Digits Givens() const;
  int CountGivens() const;
};

struct Collection {
  std::vector<std::string> stepNames;
  std::vector<Level> levels;
};

// One character of the column "cells".
struct WrittenCell {
  int digit = 0;
  bool isGiven = false;
};
WrittenCell ParseCell(char character, int largestDigit);  // throws std::runtime_error
char ToCharacter(WrittenCell cell);

// Throws std::runtime_error that names the line.
Collection ParseCollection(std::string_view text);
std::string ToText(const Collection& collection);

}  // namespace make_levels
