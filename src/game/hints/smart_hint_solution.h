// The result of a search for the next logical step.
//
// In a mask, bit d stands for the digit d. Cells are numbered row × 9 + column. In a CellPosition, x is the
// column and y is the row.
#pragma once

#include <string_view>
#include <vector>

#include "game/core/board/board_terms.h"

namespace game {

// These names are part of localization keys, so don't change them.
enum class HintSolution {
  last_free_cell = 0,
  last_remaining_cell = 1,
  last_possible_number = 2,
  incorrect_numbers = 3,
  notes = 4,
  obvious_singles = 5,
  obvious_pairs = 6,
  obvious_triples = 7,
  hidden_singles = 8,
  hidden_pairs = 9,
  hidden_triples = 10,
  pointing_pairs = 11,
  pointing_triples = 12,
  box_line_reduction_pairs = 13,
  box_line_reduction_triples = 14,
  x_wing = 15,
  y_wing = 16,
  swordfish = 17,
  bowman = 18,
  free_cell = 19,
  NONE = 20  // no technique
};
inline constexpr int HintSolutionCount = 20;

std::string_view ToString(HintSolution solution);

// What a hint changes on the board.
enum class HintEffect {
  PlaceDigit,      // writes `Num` into `Cell`
  CorrectNotes,    // writes `CorrectedEdits` with SmartHintProvider::SetCorrectedEdits
  RemoveMistakes,  // writes `NotesForWrongCells` with SmartHintProvider::ApplyIncorrectNumbers
  SolveTappedCell  // solves an empty cell that the player taps
};

constexpr HintEffect EffectOf(HintSolution technique) {
  switch (technique) {
    case HintSolution::last_free_cell:
    case HintSolution::last_remaining_cell:
    case HintSolution::last_possible_number:
    case HintSolution::obvious_singles:
    case HintSolution::hidden_singles:
      return HintEffect::PlaceDigit;
    case HintSolution::incorrect_numbers:
      return HintEffect::RemoveMistakes;
    case HintSolution::free_cell:
      return HintEffect::SolveTappedCell;
    default:
      return HintEffect::CorrectNotes;
  }
}

enum class ZoneType { NONE = 0, CELL = 1, BOX = 2, ROW = 3, COL = 4, ALL = 5 };

// Notes of one cell, for example the notes that a hint writes or removes.
struct CellNotes {
  int Cell = 0;
  int Mask = 0;
  friend bool operator==(CellNotes, CellNotes) = default;
};

// A hint. Which of the lists are filled depends on its technique (see smart_hint_provider.h).
struct SmartHintSolution {
  SmartHintSolution() = default;
  SmartHintSolution(HintSolution type, int num, CellPosition cell, ZoneType zone,
                    std::vector<CellPosition> interestingCells = {})
      : Type(type), Zone(zone), Num(num), Cell(cell), InterestingCells(std::move(interestingCells)) {}
  virtual ~SmartHintSolution() = default;
  SmartHintSolution(const SmartHintSolution&) = default;
  SmartHintSolution& operator=(const SmartHintSolution&) = default;

  HintSolution Type = HintSolution::NONE;
  ZoneType Zone = ZoneType::NONE;
  int Num = 0;   // the digit
  int Mask = 0;  // the digits of a pair or triple, instead of `Num`
  CellPosition Cell;
  std::vector<CellPosition> InterestingCells;
  std::vector<CellPosition> InterestingRows;
  std::vector<CellPosition> InterestingCols;
  std::vector<CellPosition> InterestingBoxes;
  std::vector<int> InterestingNumbers;
  std::vector<CellNotes> NotesForWrongCells;  // cells with wrong digits, and the notes that can replace them
  std::vector<CellNotes> CorrectedEdits;      // the notes to write when the hint is applied
  std::vector<int> MissingNotes;
  std::vector<int> AllEdits;
  std::vector<int> WrongEdits;
};

struct SmartHintBowmanSolution : SmartHintSolution {
  std::vector<CellNotes> BowmanBad1;  // notes that the assumed digit removes from its row, column and box
  // Cells with only one note left after the notes in BowmanBad1 have been removed.
  std::vector<CellNotes> BowmanIsolated1;
  // The two cells that contradict each other.
  std::vector<CellNotes> BowmanInvalidCells;
  std::vector<CellNotes> BowmanBad2;  // notes that are removed because another cell has only one note left
  // Cells with only one note left after the notes in BowmanBad2 have been removed. A cell can be listed more
  // than once.
  std::vector<CellNotes> BowmanIsolated2;
  bool BowmanInvalidCellIsNum = false;  // the second of the contradicting cells has a given digit
};

}  // namespace game
