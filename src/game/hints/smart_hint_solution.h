// What a search for the next logical step answers: the technique, the place, the digit, and the cells
// and masks that its explanation needs.
//
// Masks hold digit d in bit d. Cells are numbered row × 9 + column; a coordinate is (x column, y row).
#pragma once

#include <string_view>
#include <vector>

#include "game/core/board/board_terms.h"

namespace game {

// The names are also the stems of the explanations' text keys and what analytics are told.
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
  NONE = 20  // no technique is active
};
inline constexpr int HintSolutionCount = 20;

std::string_view ToString(HintSolution solution);

enum class ZoneType { NONE = 0, CELL = 1, BOX = 2, ROW = 3, COL = 4, ALL = 5 };

// Notes of one cell: those that it keeps or loses, as each list says.
struct CellNotes {
  int Cell = 0;
  int Mask = 0;
  friend bool operator==(CellNotes, CellNotes) = default;
};

// A list that a technique does not use stays empty. What the lists hold differs from technique to
// technique and stands at each search in smart_hint_provider.h.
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
  int Mask = 0;  // the digits of a pair or triple, in place of `Num`
  CellPosition Cell;
  std::vector<CellPosition> InterestingCells;
  std::vector<CellPosition> InterestingRows;
  std::vector<CellPosition> InterestingCols;
  std::vector<CellPosition> InterestingBoxes;
  std::vector<int> InterestingNumbers;
  std::vector<CellNotes> WrongDigits;     // what may stand in their cells instead
  std::vector<CellNotes> CorrectedEdits;  // to write when the hint is applied
  std::vector<int> MissingEdits;
  std::vector<int> AllEdits;
  std::vector<int> WrongEdits;
};

struct SmartHintBowmanSolution : SmartHintSolution {
  std::vector<CellNotes> BowmanBad1;       // what the assumed digit removes around its cell
  std::vector<CellNotes> BowmanIsolated1;  // the cells that this leaves with one note
  std::vector<CellNotes> BowmanInvalidCells;
  std::vector<CellNotes> BowmanBad2;       // what follows from those, with the mask that forced it
  std::vector<CellNotes> BowmanIsolated2;  // the cells left with one note on the way; one may come again
  bool BowmanInvalidCellIsNum = false;     // the second of the two that clash is a given
};

}  // namespace game
