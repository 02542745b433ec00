#include "tools/make-levels/board_rules.h"

#include <map>

namespace make_levels {
namespace {

void AddLines(BoardRules& rules) {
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
    std::array<int, 9> cells;
    for (int i = 0; i < 9; ++i) cells[i] = (box / 3 * 3 + i / 3) * 9 + box % 3 * 3 + i % 3;
    rules.zones.push_back(cells);
  }
}

std::map<char, std::vector<int>> CellsByArea(const Level& level) {
  std::map<char, std::vector<int>> areas;
  for (int cell = 0; cell < 81; ++cell) areas[level.areas[cell]].push_back(cell);
  return areas;
}

void AddSum(BoardRules& rules, const Level& level, std::vector<int> cells) {
  int total = 0;
  for (int cell : cells) total += level.solution[cell];
  rules.sums.push_back({std::move(cells), total});
}

// Adds the greater-than and less-than signs, which are shown between neighbouring cells of the same box.
void AddSigns(BoardRules& rules, const Level& level) {
  for (int cell = 0; cell < 81; ++cell)
    for (int next : {cell % 3 < 2 ? cell + 1 : -1, cell / 9 % 3 < 2 ? cell + 9 : -1}) {
      if (next < 0) continue;
      const bool isRising = level.solution[cell] < level.solution[next];
      rules.rising.push_back(isRising ? std::pair(cell, next) : std::pair(next, cell));
    }
}

// Adds the sums of all runs in one direction. A run is an unbroken line of cells with digits. `step` is the
// difference between the indices of neighbouring cells in a run, and `across` the difference between
// neighbouring lines.
void AddRuns(BoardRules& rules, const Level& level, int step, int across) {
  for (int line = 0; line < 9; ++line) {
    std::vector<int> run;
    for (int i = 0; i <= 9; ++i) {
      const int cell = line * across + i * step;
      if (i < 9 && level.solution[cell]) {
        run.push_back(cell);
      } else if (!run.empty()) {
        AddSum(rules, level, std::exchange(run, {}));
      }
    }
  }
}

void KeepParity(BoardRules& rules, const Level& level) {
  constexpr DigitSet Even = 0b0101010100;
  for (int cell = 0; cell < 81; ++cell) rules.allowed[cell] &= level.solution[cell] % 2 ? ~Even : Even;
}

}  // namespace

BoardRules RulesOf(base::GameMode mode, const Level& level) {
  using base::GameMode;
  BoardRules rules;
  for (int cell = 0; cell < 81; ++cell) {
    const int digit = level.solution[cell];
    rules.allowed[cell] = digit == 0 ? 0 : level.isGiven[cell] ? 1 << digit : AllDigits;
  }
  if (mode == GameMode::Kakuro) {
    AddRuns(rules, level, 1, 9);
    AddRuns(rules, level, 9, 1);
    return rules;
  }
  AddLines(rules);
  if (mode == GameMode::Jigsaw) {
    for (const auto& [name, cells] : CellsByArea(level)) {
      std::array<int, 9> region;
      std::copy_n(cells.begin(), 9, region.begin());
      rules.zones.push_back(region);
    }
    return rules;
  }
  AddBoxes(rules);
  if (mode == GameMode::Killer)
    for (const auto& [name, cells] : CellsByArea(level)) AddSum(rules, level, cells);
  if (mode == GameMode::MoreLess) AddSigns(rules, level);
  if (mode == GameMode::EvenOdd) KeepParity(rules, level);
  return rules;
}

}  // namespace make_levels
