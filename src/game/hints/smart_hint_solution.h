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

// A coordinate, or a cell's number and a mask: each list says which.
using IntPair = CellPosition;

// A list that a technique does not use stays empty. What the lists hold differs from technique to
// technique and stands at each search in smart_hint_provider.h.
struct SmartHintSolution {
  SmartHintSolution() = default;
  SmartHintSolution(HintSolution type, int num, IntPair cell, ZoneType zone,
                    std::vector<IntPair> interestingCells = {})
      : Type(type), Zone(zone), Num(num), Cell(cell), InterestingCells(std::move(interestingCells)) {}
  virtual ~SmartHintSolution() = default;
  SmartHintSolution(const SmartHintSolution&) = default;
  SmartHintSolution& operator=(const SmartHintSolution&) = default;

  HintSolution Type = HintSolution::NONE;
  ZoneType Zone = ZoneType::NONE;
  int Num = 0;
  IntPair Cell;
  std::vector<IntPair> InterestingCells;
  std::vector<IntPair> InterestingRows;
  std::vector<IntPair> InterestingCols;
  std::vector<IntPair> InterestingBoxes;
  std::vector<int> InterestingNumbers;
  std::vector<IntPair> CorrectedEdits;  // notes to write when the hint is applied: (cell, mask)
  std::vector<int> AllEdits;
  std::vector<int> WrongEdits;
};

// Every pair is (cell, mask).
struct SmartHintBowmanSolution : SmartHintSolution {
  std::vector<IntPair> BowmanBad1;       // what the assumed digit removes around its cell
  std::vector<IntPair> BowmanIsolated1;  // the cells that this leaves with one note
  std::vector<IntPair> BowmanInvalidCells;
  std::vector<IntPair> BowmanBad2;       // what follows from those, with the mask that forced it
  std::vector<IntPair> BowmanIsolated2;  // the cells left with one note on the way; one may come again
  bool BowmanInvalidCellIsNum = false;   // the second of the two that clash is a given
};

}  // namespace game
