#include "tools/make-levels/patterns.h"

#include "game/hints/bits.h"
#include "game/hints/candidates.h"

namespace make_levels {
namespace {

using game::CellSet;
using game::grid;
using game::GridSize;

game::Candidates NotesOf(const game::HintBoard& board) {
  game::Candidates notes;
  for (int cell = 0; cell < game::GridCells; ++cell)
    notes.masks[cell] = board.notes[cell] & game::AllDigitsMask;
  notes.UpdatePositions();
  return notes;
}

// Returns true if any notes were removed.
bool RemoveNotes(game::HintBoard& board, CellSet cells, int digits) {
  bool hasRemoved = false;
  for (int cell : cells) {
    hasRemoved |= (board.notes[cell] & digits) != 0;
    board.notes[cell] &= ~digits;
  }
  return hasRemoved;
}

// Finds locked sets: n items (cells or rows) that together have exactly n candidates (digits or columns).
// Calls `onLockedSet` for each of them. The callers can remove these candidates from all other items. All
// sets are bit masks.
template <class OnLockedSet>
void ForEachLockedSet(const std::array<int, GridSize>& candidatesOfItems, const OnLockedSet& onLockedSet) {
  for (int items = 1; items < 1 << GridSize; ++items) {
    int candidates = 0;
    bool hasItemWithoutCandidates = false;
    for (int item : game::Bits(items)) {
      candidates |= candidatesOfItems[item];
      hasItemWithoutCandidates |= candidatesOfItems[item] == 0;
    }
    const bool isLocked = game::CountBits(candidates) == game::CountBits(items);
    if (isLocked && !hasItemWithoutCandidates) onLockedSet(items, candidates);
  }
}

// Looks for n cells of the zone that together have only n possible digits. Removes these digits from the
// zone's other cells.
bool RemoveNotesByGroups(game::HintBoard& board, const game::Candidates& notes, const game::Zone& zone) {
  std::array<int, GridSize> digitsOfCells;
  for (int position = 0; position < GridSize; ++position)
    digitsOfCells[position] = notes.masks[zone.cells[position]];
  bool hasRemoved = false;
  ForEachLockedSet(digitsOfCells, [&](int positionsInGroup, int sharedDigits) {
    for (int position = 0; position < GridSize; ++position) {
      const bool isInGroup = positionsInGroup >> position & 1;
      if (!isInGroup) hasRemoved |= RemoveNotes(board, CellSet::Of(zone.cells[position]), sharedDigits);
    }
  });
  return hasRemoved;
}

// Looks for n rows in which the digit is possible in only n columns, as in an x-wing or a swordfish. Removes
// the digit from these columns in all other rows.
bool RemoveNotesByFish(game::HintBoard& board, const game::Candidates& notes, int digit) {
  std::array<int, GridSize> columnsOfRows;
  for (int row = 0; row < GridSize; ++row)
    columnsOfRows[row] = notes.positions[grid.GetZone(game::ZoneType::ROW, row).index][digit];
  bool hasRemoved = false;
  ForEachLockedSet(columnsOfRows, [&](int rowsInGroup, int sharedColumns) {
    for (int row = 0; row < GridSize; ++row) {
      const bool isInGroup = rowsInGroup >> row & 1;
      if (isInGroup) continue;
      for (int column : game::Bits(sharedColumns))
        hasRemoved |= RemoveNotes(board, CellSet::Of(GridSize * row + column), 1 << digit);
    }
  });
  return hasRemoved;
}

}  // namespace

bool RemoveNotesByYWing(game::HintBoard& board) {
  const auto notes = NotesOf(board).masks;
  const CellSet cellsWithTwoNotes =
      CellSet::Where([&](int cell) { return game::CountBits(notes[cell]) == 2; });
  for (int pivot : cellsWithTwoNotes) {
    const CellSet possibleEnds = cellsWithTwoNotes & grid.peers[pivot];
    for (int firstEnd : possibleEnds)
      for (int secondEnd : possibleEnds) {
        // Each end shares one digit with the pivot, and both ends share a third digit.
        const bool isYWing = (notes[firstEnd] ^ notes[secondEnd]) == notes[pivot];
        if (!isYWing) continue;
        const CellSet cellsSeenByBothEnds = grid.peers[firstEnd] & grid.peers[secondEnd];
        const int sharedDigit = notes[firstEnd] & notes[secondEnd];
        if (RemoveNotes(board, cellsSeenByBothEnds, sharedDigit)) return true;
      }
  }
  return false;
}

bool RemoveNotesByGroupsAndFish(game::HintBoard& board) {
  const game::Candidates notes = NotesOf(board);
  bool hasRemoved = false;
  for (const game::Zone& zone : grid.zones) hasRemoved |= RemoveNotesByGroups(board, notes, zone);
  for (int digit = 1; digit <= GridSize; ++digit) hasRemoved |= RemoveNotesByFish(board, notes, digit);
  return hasRemoved;
}

}  // namespace make_levels
