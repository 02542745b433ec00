// Techniques for beginners, two techniques that correct the player's digits and notes, and the simple hint
// that only shows the empty cells.
#include <algorithm>

#include "game/hints/bits.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_provider.h"
#include "game/hints/zone_search.h"

namespace game {
namespace {

bool IsOnlyDigit(int mask, int digit) {
  return mask == 1 << digit;
}

}  // namespace

const SmartHintSolution* SmartHintProvider::LastFreeCell() {
  const auto& possible = Possible();
  for (int cell : _empty) {
    const int digit = SolutionOf(cell);
    if (!IsOnlyDigit(possible[cell], digit)) continue;
    for (ZoneType kind : ZoneOrder)
      if ((grid.Around(cell, kind).set & _empty).IsSingle())
        return &Found(HintSolution::last_free_cell, kind, digit, SmartHintHelper::IndexToCoord(cell));
  }
  return nullptr;
}

const SmartHintSolution* SmartHintProvider::LastRemainingCell() {
  const auto& possible = Possible();
  return ZoneSearchGeneral([&](const Zone& zone) -> const SmartHintSolution* {
    int seen = 0;
    int seenAgain = 0;
    for (int cell : zone.cells) {
      seenAgain |= seen & possible[cell];
      seen |= possible[cell];
    }
    for (int digit : Bits(seen & ~seenAgain)) {
      const int cell = *std::ranges::find_if(
          zone.cells, [&](int c) { return SmartHintHelper::HasEdit(possible[c], digit); });
      if (SolutionOf(cell) != digit) continue;
      SmartHintSolution& found =
          Found(HintSolution::last_remaining_cell, zone.kind, digit, SmartHintHelper::IndexToCoord(cell));
      // If no digits on the board explain this hint, give up on the whole zone.
      return CollectReasons(zone, digit, found) ? &found : nullptr;
    }
    return nullptr;
  });
}

// Collects the cells that explain why the digit can't be anywhere else in the zone. Each of these cells
// contains the digit and is in the same box, column or row as an empty cell of the zone, which therefore
// can't contain the digit. Boxes are checked first, and an empty cell that is already ruled out needs no
// further explanation.
bool SmartHintProvider::CollectReasons(const Zone& zone, int digit, SmartHintSolution& solution) const {
  const auto close = [&](int cell, ZoneType kind, CellSet open, std::vector<CellPosition>& reasons) {
    const CellSet met = open & grid.Around(cell, kind).set;
    if (!met.Any()) return CellSet();
    reasons.push_back(SmartHintHelper::IndexToCoord(cell));
    solution.InterestingCells.push_back(reasons.back());
    return CellSet::Of(met.First());
  };

  CellSet open = zone.set & _empty;
  CellSet closedByBoxes;
  CellSet remaining;
  for (int cell = 0; cell < GridCells; ++cell) {
    if (_cells[cell] != digit) continue;
    const CellSet closed = close(cell, ZoneType::BOX, open, solution.InterestingBoxes);
    closedByBoxes |= closed;
    if (!closed.Any()) remaining |= CellSet::Of(cell);
  }
  open -= closedByBoxes;
  CellSet closedByColumns;
  for (int cell : remaining) {
    const CellSet closed = close(cell, ZoneType::COL, open, solution.InterestingCols);
    closedByColumns |= closed;
    if (!closed.Any()) close(cell, ZoneType::ROW, open - closedByColumns, solution.InterestingRows);
  }
  return !solution.InterestingCells.empty();
}

const SmartHintSolution* SmartHintProvider::LastPossibleNumber() {
  const auto& possible = Possible();
  for (int cell : _empty) {
    const int digit = SolutionOf(cell);
    if (!IsOnlyDigit(possible[cell], digit)) continue;
    SmartHintSolution& found =
        Found(HintSolution::last_possible_number, ZoneType::ALL, digit, SmartHintHelper::IndexToCoord(cell));
    found.InterestingCells = SmartHintHelper::GetCellsInRowColBox(cell, _cells, true, true);
    return &found;
  }
  return nullptr;
}

const SmartHintSolution* SmartHintProvider::IncorrectNumbers() {
  const CellSet wrong = ForgetMistakes();
  if (!wrong.Any()) return nullptr;
  SmartHintSolution& found = Found(HintSolution::incorrect_numbers, ZoneType::NONE);
  for (int cell : wrong) found.WrongDigits.push_back({cell, NotesFor(cell)});
  return &found;
}

const SmartHintSolution* SmartHintProvider::Notes() {
  const Candidates& noted = Noted();
  SmartHintSolution& found = Found(HintSolution::notes, ZoneType::ALL);
  for (int cell : _empty) {
    const int right = NotesFor(cell);
    const int notes = noted.masks[cell];
    const int wrong = notes & ~right;
    // If the notes include the correct digit, the player may have ruled out the missing digits on purpose. In
    // this case, only remove wrong notes.
    const bool isIncomplete = !SmartHintHelper::HasEdit(notes, SolutionOf(cell));
    if (notes == right || (!isIncomplete && !wrong)) continue;
    found.InterestingCells.push_back(SmartHintHelper::IndexToCoord(cell));
    found.MissingEdits.push_back(isIncomplete ? right & ~notes : 0);
    found.WrongEdits.push_back(wrong);
    found.CorrectedEdits.push_back({cell, isIncomplete ? right : notes & right});
  }
  return found.InterestingCells.empty() ? nullptr : &found;
}

const SmartHintSolution* SmartHintProvider::ObviousSingles() {
  const Candidates& noted = Noted();
  for (int cell = 0; cell < GridCells; ++cell)
    if (const int digit = SolutionOf(cell); IsOnlyDigit(noted.masks[cell], digit))
      return &Found(HintSolution::obvious_singles, ZoneType::CELL, digit,
                    SmartHintHelper::IndexToCoord(cell));
  return nullptr;
}

const SmartHintSolution* SmartHintProvider::HiddenSingles() {
  const Candidates& noted = Noted();
  return ZoneSearchGeneral([&](const Zone& zone) -> const SmartHintSolution* {
    for (int digit = 1; digit <= GridSize; ++digit) {
      const int places = noted.places[zone.number][digit];
      if (CountBits(places) != 1) continue;
      const int cell = zone.cells[LowestBit(places)];
      if (CountBits(noted.masks[cell]) < 2) continue;
      SmartHintSolution& found = Found(HintSolution::hidden_singles, zone.kind, SolutionOf(cell),
                                       SmartHintHelper::IndexToCoord(cell));
      return &found;
    }
    return nullptr;
  });
}

const SmartHintSolution* SmartHintProvider::FreeCell() {
  if (!_empty.Any()) return nullptr;
  SmartHintSolution& found = Found(HintSolution::free_cell, ZoneType::ALL);
  for (int cell : _empty) found.InterestingCells.push_back(SmartHintHelper::IndexToCoord(cell));
  return &found;
}

}  // namespace game
