// Reads and writes levels, each of which is one line in the text file of its collection.
// assets/levels/README.md describes the format.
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
  Digits solution{};  // 0 if the player doesn't fill this cell, as in kakuro
  std::array<bool, 81> isGiven{};
  std::string areas;       // the cage or region of each cell; empty for variants without these
  std::vector<int> steps;  // how often each step of Collection::stepNames was needed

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

// Throws std::runtime_error with the number of the invalid line.
Collection ParseCollection(std::string_view text);
std::string ToText(const Collection& collection);

}  // namespace make_levels
