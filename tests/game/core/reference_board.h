// A second, simple implementation of the rules, which tests compare with the real board. It is slow, because
// it has no tables or events, and checks all cells each time.
#pragma once

#include "tests/game/core/boards.h"

namespace game::tests {

class ReferenceBoard {
 public:
  ReferenceBoard(const LevelConfig& puzzle, bool checksMistakes, bool removesNotes)
      : config(puzzle),
        checksMistakes(checksMistakes),
        removesNotes(removesNotes),
        notes(puzzle.CellCount()) {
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
    return cells[i] != 0 && (!checksMistakes || cells[i] == config.CellsData[i]);
  }
  // Returns true if all cells that share an area with `cell` look right.
  template <class SameArea>
  bool IsComplete(int cell, SameArea isInSameArea) const {
    for (int i = 0; i < config.CellCount(); ++i)
      if (isInSameArea(cell, i) && !LooksRight(i)) return false;
    return true;
  }
  // Returns which of the areas that contain `cell` are complete: row, column, box, cage and the whole board.
  // The flags are the same as those that the real board reports.
  EventType CompletedAreas(int cell) const {
    const bool hasBoxes = config.Mode != GameMode::Kakuro;
    const bool hasCages = config.Mode == GameMode::Killer;
    const bool isRowComplete = IsComplete(cell, [&](int a, int b) { return SameRow(a, b); });
    const bool isColumnComplete = IsComplete(cell, [&](int a, int b) { return SameColumn(a, b); });
    const bool isBoxComplete = hasBoxes && IsComplete(cell, [&](int a, int b) { return SameBox(a, b); });
    const bool isCageComplete = hasCages && IsComplete(cell, [&](int a, int b) { return SameGroup(a, b); });
    const bool isBoardComplete = IsComplete(cell, [](int, int) { return true; });
    EventType completed = EventType::None;
    if (isRowComplete) completed |= EventType::HLineComplete;
    if (isColumnComplete) completed |= EventType::VLineComplete;
    if (isBoxComplete) completed |= EventType::NonetComplete;
    if (isCageComplete) completed |= EventType::CageComplete;
    if (isBoardComplete) completed |= EventType::AllComplete;
    return completed;
  }

  // --- moves

  // Enters a digit and returns the areas that are complete afterwards. A digit that a hint or autocomplete
  // has placed is locked.
  EventType SetDigit(int cell, int digit, bool isLocked) {
    if (HasWrongParity(cell, digit)) return EventType::None;
    if (!isLocked) SaveUndoStep();
    cells[cell] = isLocked ? digit + config.MaxNumber : digit;
    notes[cell] = 0;
    ++turns;
    if (!LooksRight(cell)) ++mistakes;
    const EventType completed = LooksRight(cell) ? CompletedAreas(cell) : EventType::None;
    for (int i = 0; i < config.CellCount() && removesNotes; ++i)
      if (Sees(cell, i)) notes[i] &= ~(1 << digit | (isLocked ? 0 : HintMark()));
    return completed;
  }
  void Clear(int cell) {
    const bool hasNotes = (notes[cell] & ~HintMark()) != 0;
    const bool isEmpty = cells[cell] == 0 && !hasNotes;
    if (!IsOpen(cell) || isEmpty) return;
    SaveUndoStep();
    cells[cell] = notes[cell] = 0;
    ++turns;
  }
  void ToggleNote(int cell, int digit) {
    if (HasWrongParity(cell, digit)) return;
    SaveUndoStep();
    cells[cell] = 0;
    notes[cell] = (notes[cell] & ~HintMark()) ^ 1 << digit;
  }
  void ShowNotesOfHint(int cell, int noteBits) {
    cells[cell] = 0;
    notes[cell] = noteBits | HintMark();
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
      for (int otherCell = 0; otherCell < config.CellCount() && removesNotes; ++otherCell) {
        const bool isNew = cells[otherCell] > config.MaxNumber && cells[otherCell] != oldCells[otherCell];
        if (isNew && Sees(otherCell, i)) notes[i] &= ~(1 << DigitOf(otherCell));
      }
    }
  }

  // In even/odd levels, the board ignores even digits in odd cells, and odd digits in even cells.
  bool HasWrongParity(int cell, int digit) const {
    return config.Mode == GameMode::EvenOdd && digit % 2 != config.CellsData[cell] % 2;
  }
  int HintMark() const { return 1 << (config.MaxNumber + 1); }
  void SaveUndoStep() {
    history.push_back({cells, notes});
    if (history.size() > 25) history.erase(history.begin());
  }

  const LevelConfig config;
  const bool checksMistakes, removesNotes;
  std::vector<int> cells, notes;
  std::vector<std::pair<std::vector<int>, std::vector<int>>> history;
  int mistakes = 0;
  int turns = 1;
};

}  // namespace game::tests
