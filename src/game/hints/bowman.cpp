// Bowman's bingo: assume that one of a cell's notes is right, and follow the consequences. If two cells of
// the same row, column or box then need the same digit, the note was wrong and can be removed.
//
// Most assumptions don't lead to a contradiction. ContradictionTest finds those that do. ExplainedTrial then
// follows the consequences again, in the order in which the player sees them.
#include "game/hints/bits.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_provider.h"

namespace game {
namespace {

using ValueOfEachCell = std::array<int, GridCells>;

class ContradictionTest {
 public:
  ContradictionTest(const ValueOfEachCell& masks, const ValueOfEachCell& givens) {
    for (int cell = 0; cell < GridCells; ++cell) {
      const CellSet cellSet = CellSet::Of(cell);
      const int noteCount = CountBits(masks[cell]);
      _notes.masks[cell] = static_cast<std::uint16_t>(masks[cell]);
      for (int digit : Bits(masks[cell])) _notes.cellsOfDigits[digit] |= cellSet;
      if (noteCount == 2) _cellsWithTwoNotes |= cellSet;
      const int solvedDigit = noteCount == 1 ? LowestBit(masks[cell]) : givens[cell];
      if (solvedDigit) _solvedCells[solvedDigit] |= cellSet;
    }
  }

  bool LeadsToContradiction(int assumedCell, int digit) {
    const CellSet affectedCells = grid.peers[assumedCell] & _notes.cellsOfDigits[digit];
    CellSet cellsToFollow = affectedCells & _cellsWithTwoNotes;
    if (!cellsToFollow.Any() || _harmlessAssumptions[digit].Has(assumedCell)) return false;
    CellsOfDigits followedCells{};
    Notes notes = _notes;
    notes.cellsOfDigits[digit] -= affectedCells;
    for (int cell : affectedCells) notes.masks[cell] &= ~(1 << digit);
    while (cellsToFollow.Any()) {
      const int cell = cellsToFollow.First();
      cellsToFollow -= CellSet::Of(cell);
      const int mask = notes.masks[cell];
      const int onlyDigit = LowestBit(mask);
      const CellSet relatedCells = grid.peers[cell] - CellSet::Of(assumedCell);
      if ((relatedCells & _solvedCells[onlyDigit]).Any()) return true;
      followedCells[onlyDigit] |= CellSet::Of(cell);
      const CellSet clearedCells = relatedCells & notes.cellsOfDigits[onlyDigit];
      notes.cellsOfDigits[onlyDigit] -= clearedCells;
      for (int clearedCell : clearedCells) {
        notes.masks[clearedCell] &= ~mask;
        const int remainingCount = CountBits(notes.masks[clearedCell]);
        if (remainingCount == 0) return true;
        if (remainingCount == 1) cellsToFollow |= CellSet::Of(clearedCell);
      }
    }
    // If an assumption causes no contradiction, neither do its consequences, so don't test these again. This
    // doesn't hold if a solved cell in the same row, column or box already has the assumed digit, because the
    // loop above doesn't notice that contradiction.
    if (!(grid.peers[assumedCell] & _solvedCells[digit]).Any())
      for (int other = 1; other <= GridSize; ++other) _harmlessAssumptions[other] |= followedCells[other];
    return false;
  }

 private:
  using CellsOfDigits = std::array<CellSet, GridSize + 1>;
  struct Notes {
    std::array<std::uint16_t, GridCells> masks{};
    CellsOfDigits cellsOfDigits{};
  };

  Notes _notes;
  CellSet _cellsWithTwoNotes;
  CellsOfDigits _solvedCells{};          // cells with a given digit or a single note at the start
  CellsOfDigits _harmlessAssumptions{};  // assumptions that don't lead to a contradiction
};

// Follows the consequences as a person would: first all cells that follow directly from the assumption, then
// those that follow from these cells, and so on.
class ExplainedTrial {
 public:
  ExplainedTrial(const ValueOfEachCell& masks, const ValueOfEachCell& givens, SmartHintBowmanSolution& hint)
      : _notes(masks), _givens(givens), _hint(hint) {}

  bool FollowAssumption(int assumedCell, int digit) {
    _assumedCell = assumedCell;
    std::vector<int> cellsToFollow;
    for (int cell : grid.peers[assumedCell]) {
      if (!SmartHintHelper::HasEdit(_notes[cell], digit)) continue;
      _hint.BowmanBad1.push_back({cell, 1 << digit});
      _notes[cell] = SmartHintHelper::RemoveEdit(_notes[cell], digit);
      if (CountBits(_notes[cell]) != 1) continue;
      _hint.BowmanIsolated1.push_back({cell, _notes[cell]});
      cellsToFollow.push_back(cell);
    }
    while (!cellsToFollow.empty() && _hint.BowmanInvalidCells.empty())
      cellsToFollow = FollowCells(cellsToFollow);
    return !_hint.BowmanInvalidCells.empty();
  }

 private:
  std::vector<int> FollowCells(const std::vector<int>& cellsToFollow) {
    CellSet excludedCells = CellSet::Of(_assumedCell);
    for (int cell : cellsToFollow) excludedCells |= CellSet::Of(cell);
    std::vector<int> nextCells;
    for (int cell : cellsToFollow) {
      const int mask = _notes[cell];
      if (!mask) continue;
      if (_hint.BowmanInvalidCells.empty()) FindContradiction(cell);
      CellSet relatedCells = grid.peers[cell] - excludedCells;
      for (const auto& [invalidCell, notes] : _hint.BowmanInvalidCells)
        relatedCells -= CellSet::Of(invalidCell);

      const std::size_t previousCount = nextCells.size();
      for (int other : relatedCells) {
        if (!(_notes[other] & mask)) continue;
        _hint.BowmanBad2.push_back({other, mask});
        _notes[other] &= ~mask;
        if (CountBits(_notes[other]) == 1) nextCells.push_back(other);
      }
      if (nextCells.size() == previousCount) continue;
      for (int isolatedCell : nextCells)
        _hint.BowmanIsolated2.push_back({isolatedCell, _notes[isolatedCell]});
    }
    return nextCells;
  }

  void FindContradiction(int cell) {
    const int mask = _notes[cell];
    for (int other : grid.peers[cell] - CellSet::Of(_assumedCell)) {
      const int given = _givens[other];
      const int otherMask = given ? 1 << given : _notes[other];
      if (otherMask != mask) continue;
      _hint.BowmanInvalidCells = {{cell, mask}, {other, given ? 0 : _notes[other]}};
      _hint.BowmanInvalidCellIsNum = given != 0;
      return;
    }
  }

  ValueOfEachCell _notes;
  const ValueOfEachCell& _givens;
  SmartHintBowmanSolution& _hint;
  int _assumedCell = 0;
};

// Fills `hint` with the steps that lead from the wrong digit to a contradiction. Returns false if there is no
// such explanation.
bool ExplainWrongDigit(int cell, int wrongDigit, const ValueOfEachCell& notes, const ValueOfEachCell& givens,
                       SmartHintBowmanSolution& hint) {
  hint = {};
  ExplainedTrial trial(notes, givens, hint);
  const bool isExplained = trial.FollowAssumption(cell, wrongDigit);
  if (!isExplained) return false;
  hint.Type = HintSolution::bowman;
  hint.Num = wrongDigit;
  hint.Cell = SmartHintHelper::IndexToCoord(cell);
  const int remainingNotes = SmartHintHelper::RemoveEdit(notes[cell], wrongDigit);
  hint.CorrectedEdits = {{cell, remainingNotes}};
  return true;
}

// Returns the cells with several notes, those with the fewest notes first.
std::vector<int> ListCellsWithSeveralNotes(const ValueOfEachCell& notes) {
  std::vector<int> cells;
  cells.reserve(GridCells);
  for (int noteCount = 2; noteCount <= GridSize; ++noteCount)
    for (int cell = 0; cell < GridCells; ++cell)
      if (CountBits(notes[cell]) == noteCount) cells.push_back(cell);
  return cells;
}

}  // namespace

const SmartHintSolution* SmartHintProvider::Bowman() {
  const ValueOfEachCell& notes = NotedDigits().masks;
  const std::span<const int> isGiven = Board().Givens();
  ValueOfEachCell givens{};
  for (int cell = 0; cell < GridCells; ++cell) givens[cell] = isGiven[cell] ? SolutionOf(cell) : 0;
  ContradictionTest contradictionTest(notes, givens);
  for (int cell : ListCellsWithSeveralNotes(notes)) {
    const int wrongNotes = SmartHintHelper::RemoveEdit(notes[cell], SolutionOf(cell));
    for (int wrongDigit : Bits(wrongNotes)) {
      if (!contradictionTest.LeadsToContradiction(cell, wrongDigit)) continue;
      if (ExplainWrongDigit(cell, wrongDigit, notes, givens, _bowmanHint)) return &_bowmanHint;
    }
  }
  return nullptr;
}

}  // namespace game
