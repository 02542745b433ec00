// Finds the next logical step on the board. Tries a list of solving techniques in order and returns the first
// result, with all the data needed to explain it.
//
//   GameHintBoard board(model);  // only where HasSmartHints(model.Config())
//   provider.Prepare(board);
//   if (const SmartHintSolution* hint = provider.FindSolution(techniques)) Explain(*hint);
//
// The result is only valid until the next search. The board must exist as long as the hint is used.
#pragma once

#include <optional>
#include <span>
#include <utility>
#include <vector>

#include "game/hints/candidates.h"
#include "game/hints/hint_board.h"
#include "game/hints/smart_hint_solution.h"

namespace game {

class SmartHintProvider {
 public:
  using SearchFunction = const SmartHintSolution* (SmartHintProvider::*)();

  // Call this before each search. If the player can see which digits are wrong, the search treats their cells
  // as empty.
  SmartHintProvider& Prepare(IHintBoard& board);

  const SmartHintSolution* FindSolution(std::span<const HintSolution> activeSolutions);

  // If a hint can't be explained, DefaultSolution() returns a simpler one, which lets the player choose an
  // empty cell to solve. Call it only if CanTryDefaultSolution() returns true.
  static bool CanTryDefaultSolution(const SmartHintSolution* current,
                                    std::span<const HintSolution> activeSolutions);
  const SmartHintSolution* DefaultSolution() { return FreeCell(); }

  // These functions apply a hint to the board. SetCorrectedEdits() writes notes into empty cells.
  // ApplyIncorrectNumbers() replaces wrong digits with notes.
  void SetCorrectedEdits(std::span<const CellNotes> correctedNotes);
  void ApplyIncorrectNumbers(std::span<const CellNotes> newNotes);

  static std::span<const std::pair<HintSolution, SearchFunction>> GetAllSolutionFuncPairs();
  static std::vector<SearchFunction> GetActiveSolutionsFuncList(
      std::span<const HintSolution> activeSolutions);

  // Returns the digits that each empty cell can contain according to its row, column and box.
  std::span<const int> GetPossibleNotesMap() { return PossibleDigits(); }
  std::span<const int> GetCurrentNotesMap() const { return Board().Edits(); }

  // Each of the following functions looks for one technique, and returns null if it can't be applied. In the
  // result, `Num` is the digit, `Cell` its cell, and `Zone` tells whether it was found in a row, column or
  // box. The comments describe the other fields.

  // --- techniques that don't depend on the player's notes
  const SmartHintSolution* LastFreeCell();
  // The result contains:
  //   InterestingCells: the cells whose digits rule out the other empty cells of the zone
  //   InterestingRows: those of the InterestingCells that rule out an empty cell in their row
  //   InterestingCols, InterestingBoxes: those that rule out an empty cell in their column or box
  const SmartHintSolution* LastRemainingCell();
  // In the result, InterestingCells contains one cell for each of the eight other digits. All of them share a
  // row, column or box with `Cell`.
  const SmartHintSolution* LastPossibleNumber();
  // In the result, NotesForWrongCells contains the cells with wrong digits, and the notes that can replace
  // them.
  const SmartHintSolution* IncorrectNumbers();
  // Finds wrong and missing notes. The lists in the result have one entry for each cell to correct.
  const SmartHintSolution* Notes();
  // In the result, InterestingCells contains all empty cells.
  const SmartHintSolution* FreeCell();

  // --- techniques that use the player's notes
  const SmartHintSolution* ObviousSingles();
  const SmartHintSolution* HiddenSingles();

  // The result contains:
  //   Mask, InterestingNumbers: the digits of the pair or triple
  //   InterestingCells, AllEdits: its cells and their notes
  //   CorrectedEdits: the notes to write when the hint is applied
  //   WrongEdits: the notes to remove. For obvious pairs and triples, WrongEdits[i] belongs to the cell of
  //     CorrectedEdits[i]. For hidden pairs and triples, it belongs to the cell InterestingCells[i], and is 0
  //     if the cell keeps all its notes
  const SmartHintSolution* ObviousPairs();  // leaves AllEdits empty
  const SmartHintSolution* ObviousTriples();
  const SmartHintSolution* HiddenPairs();
  const SmartHintSolution* HiddenTriples();

  // The result contains:
  //   Zone: whether the line is a row or a column
  //   InterestingCells: the cells of both the box and the line that have the digit in their notes
  //   AllEdits: the notes of these cells. For a box-line reduction, they don't include the digit itself
  const SmartHintSolution* PointingPairs() { return PointingInternal(2, HintSolution::pointing_pairs); }
  const SmartHintSolution* PointingTriples() { return PointingInternal(3, HintSolution::pointing_triples); }
  const SmartHintSolution* BoxLineReductionPairs() { return BoxLineReductionInternal(2); }
  const SmartHintSolution* BoxLineReductionTriples() { return BoxLineReductionInternal(3); }

  // The result contains:
  //   Zone: ROW if the pattern's rows have no other cells for the digit, COL if its columns don't
  //   InterestingCells, AllEdits: the pattern's cells, and their notes without the digit
  const SmartHintSolution* XWing();
  const SmartHintSolution* Swordfish();
  // The result contains (see also y_wing.cpp):
  //   InterestingCells: first the pivot, then the wing in its row or box, then the wing in its column or box
  //   AllEdits: the notes of these three cells
  //   InterestingNumbers: the three digits of the pattern
  //   Num: the digit that both wings have in common
  const SmartHintSolution* YWing();

  // Assumes a wrong digit and follows its consequences until there is a contradiction. The result is a
  // SmartHintBowmanSolution.
  const SmartHintSolution* Bowman();

 private:
  CellSet TreatMistakesAsEmpty();  // treats cells with wrong digits as empty and returns them
  const std::array<int, GridCells>& PossibleDigits();
  int CorrectNotesFor(int cell) { return PossibleDigits()[cell] & Board().AllowedDigits(cell); }
  const Candidates& NotedDigits();
  int SolutionOf(int cell) const { return _solution[cell]; }
  SmartHintSolution& CreateHint(HintSolution type, ZoneType zone, int digit = 0, CellPosition cell = {});

  bool AddDigitsThatRuleOutOtherCells(const Zone& zone, int digit, SmartHintSolution& hint) const;
  const SmartHintSolution* PointingInternal(int cellCount, HintSolution hintType);
  const SmartHintSolution* BoxLineReductionInternal(int cellCount);

  IHintBoard& Board() const;

  IHintBoard* _board = nullptr;
  std::span<const int> _solution;
  std::array<int, GridCells> _cells{};  // the digits on the board, from 1 to 9; 0 for empty cells
  CellSet _emptyCells;
  CellSet _ignoredMistakes;  // cells whose wrong digits are left out of `_cells`
  std::optional<std::array<int, GridCells>> _possibleNotesMap;
  std::array<int, GridCells> _lastNotes{};  // the notes from which `_notedDigits` was calculated
  Candidates _notedDigits;
  SmartHintSolution _reusedHint;
  SmartHintBowmanSolution _bowmanHint;
};

}  // namespace game
