// Finds the next step that a person could take on the board: the first technique of an ordered list
// that applies, with all that its explanation shows.
//
//   GameHintBoard board(model);  // only where HasSmartHints(model.Config())
//   provider.Prepare(board);
//   if (const SmartHintSolution* hint = provider.FindSolution(techniques)) Explain(*hint);
//
// An answer belongs to the provider and lasts until the next search: copy the lists that have to live
// longer. The board has to outlive the hint.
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
  using Search = const SmartHintSolution* (SmartHintProvider::*)();

  // Takes the board's values as they are now; comes before every hint. The notes are read live. Where the
  // player sees which digits are wrong, their cells count as empty, with all notes that fit.
  SmartHintProvider& Prepare(IHintBoard& board);

  const SmartHintSolution* FindSolution(std::span<const HintSolution> activeSolutions);

  // When a hint cannot be explained: whether the plain one, any empty cell, may take its place.
  static bool CanTryDefaultSolution(const SmartHintSolution* current,
                                    std::span<const HintSolution> activeSolutions);
  const SmartHintSolution* DefaultSolution() { return FreeCell(); }

  // What applying a hint does to the notes. The first leaves out masks without the cell's solution; the
  // second also removes the wrong digits that stood there.
  void SetCorrectedEdits(std::span<const CellNotes> corrected);
  void ApplyIncorrectNumbers(std::span<const CellNotes> corrected);

  static std::span<const std::pair<HintSolution, Search>> GetAllSolutionFuncPairs();
  static std::vector<Search> GetActiveSolutionsFuncList(std::span<const HintSolution> activeSolutions);

  // What the values on the board still allow. Wrong digits count like right ones.
  std::span<const int> GetPossibleNotesMap() { return Possible(); }
  std::span<const int> GetCurrentNotesMap() const { return Board().Edits(); }

  // One search a technique. `Cell` is where `Num` goes and `Zone` where it was found, unless said otherwise.

  // The values alone decide.
  const SmartHintSolution* LastFreeCell();
  // InterestingCells: the digits that close the rest of the zone; -Rows, -Cols, -Boxes: the same, by what
  // closes it.
  const SmartHintSolution* LastRemainingCell();
  // InterestingCells: a filled neighbour for each other digit.
  const SmartHintSolution* LastPossibleNumber();
  // WrongDigits: each with its cell's candidates. The snapshot then forgets them.
  const SmartHintSolution* IncorrectNumbers();
  // InterestingCells, MissingEdits, WrongEdits and CorrectedEdits run in parallel.
  const SmartHintSolution* Notes();
  // InterestingCells: every empty cell.
  const SmartHintSolution* FreeCell();

  // The player's notes decide.
  const SmartHintSolution* ObviousSingles();
  const SmartHintSolution* HiddenSingles();

  // Mask has the group's digits, InterestingNumbers lists them. InterestingCells and AllEdits:
  // the group's cells and notes. CorrectedEdits: what is left in cells that lose notes.
  // WrongEdits: obvious groups: what those lose; hidden groups: what each cell of the group loses, or 0.
  const SmartHintSolution* ObviousPairs();  // leaves AllEdits empty
  const SmartHintSolution* ObviousTriples();
  const SmartHintSolution* HiddenPairs();
  const SmartHintSolution* HiddenTriples();

  // InterestingCells: the cells that hold the digit in both zones. Zone is the line. AllEdits: their notes,
  // for lines without the digit.
  const SmartHintSolution* PointingPairs() { return PointingInternal(2, HintSolution::pointing_pairs); }
  const SmartHintSolution* PointingTriples() { return PointingInternal(3, HintSolution::pointing_triples); }
  const SmartHintSolution* BoxLineReductionPairs() { return BoxLineReductionInternal(2); }
  const SmartHintSolution* BoxLineReductionTriples() { return BoxLineReductionInternal(3); }

  // Zone is the kind of the lines that hold the digit in the pattern alone. InterestingCells and AllEdits:
  // the pattern's cells and their other notes.
  const SmartHintSolution* XWing();
  const SmartHintSolution* Swordfish();
  // InterestingCells and AllEdits: pivot, first wing, second wing. Num: the digit that the wings share.
  const SmartHintSolution* YWing();

  // Assumes a wrong digit and follows it to a contradiction. Answers a SmartHintBowmanSolution.
  const SmartHintSolution* Bowman();

 private:
  CellSet ForgetMistakes();  // answers their cells
  const std::array<int, GridCells>& Possible();
  int NotesFor(int cell) { return Possible()[cell] & Board().AllowedDigits(cell); }
  const Candidates& Noted();
  int SolutionOf(int cell) const { return _solution[cell]; }
  SmartHintSolution& Found(HintSolution type, ZoneType zone, int num = 0, CellPosition cell = {});

  bool CollectReasons(const Zone& zone, int digit, SmartHintSolution& solution) const;
  const SmartHintSolution* PointingInternal(int lookFor, HintSolution hintSolution);
  const SmartHintSolution* BoxLineReductionInternal(int lookFor);

  IHintBoard& Board() const;

  IHintBoard* _data = nullptr;
  std::span<const int> _solution;
  std::array<int, GridCells> _cells{};  // the values, whoever placed them, as 1 to 9
  CellSet _empty;
  CellSet _forgotten;  // wrong digits that `_cells` leaves out
  std::optional<std::array<int, GridCells>> _possibleNotesMap;
  std::array<int, GridCells> _edits{};  // the notes that `_noted` was read from
  Candidates _noted;
  SmartHintSolution _found;
  SmartHintBowmanSolution _foundBowman;
};

}  // namespace game
