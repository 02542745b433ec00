#include "tools/make-levels/board_rules.h"

#include <map>
#include <utility>

#include "tools/make-levels/grid.h"

namespace make_levels {
namespace {

void AddRowsAndColumns(BoardRules& rules) {
  for (int line = 0; line < 9; ++line) {
    std::array<int, 9> row, column;
    for (int i = 0; i < 9; ++i) {
      row[i] = line * 9 + i;
      column[i] = i * 9 + line;
    }
    rules.zones.push_back(row);
    rules.zones.push_back(column);
  }
}

void AddBoxes(BoardRules& rules) {
  for (int box = 0; box < 9; ++box) {
    const int firstRow = box / 3 * 3, firstColumn = box % 3 * 3;
    std::array<int, 9> cells;
    for (int i = 0; i < 9; ++i) cells[i] = (firstRow + i / 3) * 9 + firstColumn + i % 3;
    rules.zones.push_back(cells);
  }
}

std::map<char, std::vector<int>> GroupCellsByArea(const Level& level) {
  std::map<char, std::vector<int>> cellsByArea;
  for (int cell = 0; cell < 81; ++cell) cellsByArea[level.areas[cell]].push_back(cell);
  return cellsByArea;
}

void AddRegions(BoardRules& rules, const Level& level) {
  for (const auto& [name, cells] : GroupCellsByArea(level)) {
    std::array<int, 9> region;
    std::copy_n(cells.begin(), 9, region.begin());
    rules.zones.push_back(region);
  }
}

void AddSum(BoardRules& rules, const Level& level, std::vector<int> cells) {
  int total = 0;
  for (int cell : cells) total += level.solution[cell];
  rules.sums.push_back({std::move(cells), total});
}

// Adds the greater-than and less-than signs, which are shown between neighbouring cells of the same box.
void AddSigns(BoardRules& rules, const Level& level) {
  const auto addSign = [&](int cell, int neighbour) {
    const bool isSmaller = level.solution[cell] < level.solution[neighbour];
    if (isSmaller)
      rules.orderedPairs.push_back({.smallerCell = cell, .largerCell = neighbour});
    else
      rules.orderedPairs.push_back({.smallerCell = neighbour, .largerCell = cell});
  };
  for (int cell = 0; cell < 81; ++cell) {
    const int right = cell + StepRight, below = cell + StepDown;
    const bool isLastColumnOfBox = ColumnOf(cell) % 3 == 2, isLastRowOfBox = RowOf(cell) % 3 == 2;
    if (!isLastColumnOfBox) addSign(cell, right);
    if (!isLastRowOfBox) addSign(cell, below);
  }
}

// Adds the sums of all unbroken lines of cells ("runs") in one direction. `cellStep` is the difference
// between the indices of neighbouring cells in a run, and `lineStep` that between neighbouring lines.
void AddSumsOfRuns(BoardRules& rules, const Level& level, int cellStep, int lineStep) {
  for (int line = 0; line < 9; ++line) {
    std::vector<int> run;
    for (int i = 0; i < 9; ++i) {
      const int cell = line * lineStep + i * cellStep;
      if (level.solution[cell] != 0) {
        run.push_back(cell);
      } else if (!run.empty()) {
        AddSum(rules, level, run);
        run.clear();
      }
    }
    if (!run.empty()) AddSum(rules, level, run);
  }
}

void AllowOnlyDigitsOfSameParity(BoardRules& rules, const Level& level) {
  constexpr DigitSet EvenDigits = 0b0101010100;
  for (int cell = 0; cell < 81; ++cell) {
    const bool isOdd = level.solution[cell] % 2 == 1;
    rules.allowedDigits[cell] &= isOdd ? ~EvenDigits : EvenDigits;
  }
}

}  // namespace

BoardRules CreateRules(base::GameMode mode, const Level& level) {
  using base::GameMode;
  BoardRules rules;
  for (int cell = 0; cell < 81; ++cell) {
    const int digit = level.solution[cell];
    if (digit != 0) rules.allowedDigits[cell] = level.isGiven[cell] ? 1 << digit : AllDigits;
  }
  if (mode == GameMode::Kakuro) {
    AddSumsOfRuns(rules, level, StepRight, StepDown);
    AddSumsOfRuns(rules, level, StepDown, StepRight);
    return rules;
  }
  AddRowsAndColumns(rules);
  if (mode == GameMode::Jigsaw)
    AddRegions(rules, level);
  else
    AddBoxes(rules);
  if (mode == GameMode::Killer)
    for (const auto& [name, cells] : GroupCellsByArea(level)) AddSum(rules, level, cells);
  if (mode == GameMode::MoreLess) AddSigns(rules, level);
  if (mode == GameMode::EvenOdd) AllowOnlyDigitsOfSameParity(rules, level);
  return rules;
}

}  // namespace make_levels
