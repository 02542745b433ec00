// Converts hint boards and hints to and from short strings. "04" is the cell in row 0 and column 4, counted
// from the upper left corner. Notes follow after a colon. For example, "04:25" means that this cell has the
// notes 2 and 5.
#pragma once

#include <sstream>
#include <string>
#include <string_view>

#include "game/hints/hint_board.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_solution.h"
#include "tests/game/core/note_bits.h"

namespace game::tests {

// Returns the digit of `cell` in a solved sample board. The first rows of this board are 123456789,
// 456789123, 789123456 and 234567891.
inline int PatternDigit(int cell) {
  const int row = cell / 9;
  return (cell % 9 + row % 3 * 3 + row / 3) % 9 + 1;
}

// Parses cells and their notes.
inline std::vector<CellNotes> ParseCells(std::string_view text) {
  std::vector<CellNotes> cells;
  std::istringstream words{std::string(text)};
  for (std::string word; words >> word;) {
    const int row = word[0] - '0', column = word[1] - '0';
    int notes = 0;
    for (std::size_t i = 3; i < word.size(); ++i) notes |= NoteBits(word[i] - '0');
    cells.push_back({.Cell = 9 * row + column, .Mask = notes});
  }
  return cells;
}

inline void SetNotes(HintBoard& board, std::string_view text) {
  for (const auto& [cell, notes] : ParseCells(text)) board.notes[cell] = notes;
}

// Creates a board with notes but without digits. Its solution is the sample board.
inline HintBoard BoardWithNotes(std::string_view notes) {
  HintBoard board;
  for (int cell = 0; cell < GridCells; ++cell) board.solution[cell] = PatternDigit(cell);
  SetNotes(board, notes);
  return board;
}

// Creates the sample board with only the cells in `givens` filled, and without notes.
inline HintBoard BoardWithGivens(std::string_view givens) {
  HintBoard board = BoardWithNotes("");
  for (const CellNotes& given : ParseCells(givens))
    board.givens[given.Cell] = board.cells[given.Cell] = board.solution[given.Cell];
  return board;
}

// Creates the sample board with all cells filled except `emptyCells`.
inline HintBoard BoardWithEmptyCells(std::string_view emptyCells) {
  HintBoard board = BoardWithNotes("");
  board.cells = board.givens = board.solution;
  for (const CellNotes& empty : ParseCells(emptyCells))
    board.givens[empty.Cell] = board.cells[empty.Cell] = 0;
  return board;
}

inline std::string CellText(CellPosition coord) {
  return std::to_string(coord.y) + std::to_string(coord.x);
}

inline std::string DigitsText(int mask) {
  std::string text;
  for (int digit = 1; digit <= 9; ++digit)
    if (mask >> digit & 1) text += std::to_string(digit);
  const bool hasOtherBits = (mask & ~AllDigitsMask) != 0;
  if (hasOtherBits) return text + "?";
  return text.empty() ? "-" : text;
}

inline std::string NotesText(const std::vector<CellNotes>& notes) {
  std::string text;
  for (const auto& [cell, mask] : notes)
    text +=
        (text.empty() ? "" : " ") + CellText(SmartHintHelper::IndexToCoord(cell)) + ":" + DigitsText(mask);
  return text;
}

inline std::string CellsText(const std::vector<CellPosition>& coords) {
  std::string text;
  for (CellPosition coord : coords) text += (text.empty() ? "" : " ") + CellText(coord);
  return text;
}

inline std::string MasksText(const std::vector<int>& masks) {
  std::string text;
  for (int mask : masks) text += (text.empty() ? "" : " ") + DigitsText(mask);
  return text;
}

}  // namespace game::tests
