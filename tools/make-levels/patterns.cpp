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
    notes.masks[cell] = board.edits[cell] & game::AllDigitsMask;
  notes.UpdatePositions();
  return notes;
}

bool Strike(game::HintBoard& board, CellSet cells, int digits) {
  bool changed = false;
  for (int cell : cells) {
    changed |= (board.edits[cell] & digits) != 0;
    board.edits[cell] &= ~digits;
  }
  return changed;
}

// Each of the nine sets is a bit mask of its members. If n sets together have exactly n members, the other
// sets can't contain these members. Calls `found` for each such group of sets.
template <class Found>
void FindGroups(const std::array<int, GridSize>& sets, const Found& found) {
  for (int group = 1; group < 1 << GridSize; ++group) {
    int members = 0;
    bool hasEmpty = false;
    for (int i : game::Bits(group)) {
      members |= sets[i];
      hasEmpty |= !sets[i];
    }
    if (!hasEmpty && game::CountBits(members) == game::CountBits(group)) found(group, members);
  }
}

}  // namespace

bool ClearByYWing(game::HintBoard& board) {
  const auto masks = NotesOf(board).masks;
  const CellSet pairs = CellSet::Where([&](int cell) { return game::CountBits(masks[cell]) == 2; });
  for (int pivot : pairs) {
    const CellSet ends = pairs & grid.peers[pivot];
    for (int first : ends)
      for (int second : ends)
        if ((masks[first] ^ masks[second]) == masks[pivot] &&
            Strike(board, grid.peers[first] & grid.peers[second], masks[first] & masks[second]))
          return true;
  }
  return false;
}

bool ClearByGroups(game::HintBoard& board) {
  const game::Candidates notes = NotesOf(board);
  bool changed = false;
  for (const game::Zone& zone : grid.zones) {
    std::array<int, GridSize> digits;
    for (int position = 0; position < GridSize; ++position)
      digits[position] = notes.masks[zone.cells[position]];
    FindGroups(digits, [&](int positions, int shared) {
      for (int position = 0; position < GridSize; ++position)
        if (!(positions >> position & 1)) changed |= Strike(board, CellSet::Of(zone.cells[position]), shared);
    });
  }
  for (int digit = 1; digit <= GridSize; ++digit) {
    std::array<int, GridSize> columns;
    for (int row = 0; row < GridSize; ++row)
      columns[row] = notes.positions[grid.GetZone(game::ZoneType::ROW, row).index][digit];
    FindGroups(columns, [&](int rows, int shared) {
      for (int row = 0; row < GridSize; ++row)
        for (int column : game::Bits(shared))
          if (!(rows >> row & 1)) changed |= Strike(board, CellSet::Of(GridSize * row + column), 1 << digit);
    });
  }
  return changed;
}

}  // namespace make_levels
