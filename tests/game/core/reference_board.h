// A second, simple implementation of the rules, which tests compare with the real board. It is slow, because
// it has no tables or events, and checks all cells each time.
#pragma once

#include "tests/game/core/boards.h"

namespace game::tests {

class ReferenceBoard {
 public:
  ReferenceBoard(const LevelConfig& puzzle, bool checked, bool removesNotes)
      : config(puzzle), isChecked(checked), removesNotes(removesNotes), notes(puzzle.CellCount()) {
    for (int i = 0; i < config.CellCount(); ++i)
      cells.push_back(config.CellsVisibilityData[i] ? config.CellsData[i] : 0);
  }

  // --- rows, columns and areas

  bool SameRow(int a, int b) const { return a / config.Width == b / config.Width && Connected(a, b, 1); }
  bool SameColumn(int a, int b) const {
    return a % config.Width == b % config.Width && Connected(a, b, config.Width);
  }
  // In kakuro, cells without a digit divide a row or column.
  bool Connected(int a, int b, int step) const {
    if (config.Mode != GameMode::Kakuro) return true;
    for (int i = std::min(a, b); i <= std::max(a, b); i += step)
      if (config.CellsData[i] == 0) return false;
    return true;
  }
  bool SameBox(int a, int b) const {
    if (config.Mode == GameMode::Kakuro) return false;
    if (config.Mode == GameMode::Jigsaw) return SameGroup(a, b);
    return a / 27 == b / 27 && a % 9 / 3 == b % 9 / 3;
  }
  bool Sees(int a, int b) const { return a != b && (SameRow(a, b) || SameColumn(a, b) || SameBox(a, b)); }
  bool SameGroup(int a, int b) const {
    for (const auto& group : config.Groups)
      if (std::ranges::count(group, a) && std::ranges::count(group, b)) return true;
    return false;
  }

  // --- state of a cell

  int DigitOf(int i) const { return cells[i] > config.MaxNumber ? cells[i] - config.MaxNumber : cells[i]; }
  bool IsOpen(int i) const {
    return config.CellsData[i] != 0 && !config.CellsVisibilityData[i] && cells[i] <= config.MaxNumber;
  }
  bool LooksRight(int i) const {
    if (!IsOpen(i)) return true;
    return cells[i] != 0 && (!isChecked || cells[i] == config.CellsData[i]);
  }
  template <class Together>
  bool IsComplete(int cell, Together together) const {
    for (int i = 0; i < config.CellCount(); ++i)
      if (together(cell, i) && !LooksRight(i)) return false;
    return true;
  }
  int CompletionOf(int cell) const {
    int flags = 0;
    if (IsComplete(cell, [&](int a, int b) { return SameRow(a, b); })) flags += 8;
    if (IsComplete(cell, [&](int a, int b) { return SameColumn(a, b); })) flags += 16;
    const bool hasBoxes = config.Mode != GameMode::Kakuro;
    if (hasBoxes && IsComplete(cell, [&](int a, int b) { return SameBox(a, b); })) flags += 4;
    if (flags == (hasBoxes ? 28 : 24) && IsComplete(cell, [](int, int) { return true; })) flags += 32;
    if (config.Mode == GameMode::Killer && IsComplete(cell, [&](int a, int b) { return SameGroup(a, b); }))
      flags += 64;
    return flags;
  }

  // --- moves

  int Set(int cell, int digit, bool locked) {
    if (config.Mode == GameMode::EvenOdd && digit % 2 != config.CellsData[cell] % 2) return 0;
    if (!locked) Remember();
    cells[cell] = locked ? digit + config.MaxNumber : digit;
    notes[cell] = 0;
    ++turns;
    if (!LooksRight(cell)) ++mistakes;
    const int completion = LooksRight(cell) ? CompletionOf(cell) : 0;
    for (int i = 0; i < config.CellCount() && removesNotes; ++i)
      if (Sees(cell, i)) notes[i] &= ~(1 << digit | (locked ? 0 : HintMark()));
    return completion;
  }
  void Clear(int cell) {
    if (!IsOpen(cell) || (cells[cell] == 0 && (notes[cell] & ~HintMark()) == 0)) return;
    Remember();
    cells[cell] = notes[cell] = 0;
    ++turns;
  }
  void Toggle(int cell, int digit) {
    if (config.Mode == GameMode::EvenOdd && digit % 2 != config.CellsData[cell] % 2) return;
    Remember();
    cells[cell] = 0;
    notes[cell] = (notes[cell] & ~HintMark()) ^ 1 << digit;
  }
  void HintNotes(int cell, int mask) {
    cells[cell] = 0;
    notes[cell] = mask | HintMark();
  }
  void Undo() {
    if (history.empty()) return;
    const auto [oldCells, oldNotes] = history.back();
    history.pop_back();
    for (int i = 0; i < config.CellCount(); ++i) {
      const bool isLocked = cells[i] > config.MaxNumber;
      const bool isHint = cells[i] == 0 && notes[i] & HintMark();
      if (isLocked || isHint) continue;
      cells[i] = oldCells[i];
      notes[i] = oldNotes[i];
      for (int other = 0; other < config.CellCount() && removesNotes; ++other) {
        const bool isNew = cells[other] > config.MaxNumber && cells[other] != oldCells[other];
        if (isNew && Sees(other, i)) notes[i] &= ~(1 << DigitOf(other));
      }
    }
  }

  int HintMark() const { return 1 << (config.MaxNumber + 1); }
  void Remember() {
    history.push_back({cells, notes});
    if (history.size() > 25) history.erase(history.begin());
  }

  const LevelConfig config;
  const bool isChecked, removesNotes;
  std::vector<int> cells, notes;
  std::vector<std::pair<std::vector<int>, std::vector<int>>> history;
  int mistakes = 0;
  int turns = 1;
};

}  // namespace game::tests
