// Techniques for beginners, two techniques that correct the player's digits and notes, and the simple hint
// that only shows the empty cells.
#include <algorithm>

#include "game/hints/bits.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_provider.h"
#include "game/hints/zone_search.h"

namespace game {
namespace {

bool ContainsOnly(int digits, int digit) {
  return digits == 1 << digit;
}

}  // namespace

const SmartHintSolution* SmartHintProvider::LastFreeCell() {
  const auto& possibleDigits = PossibleDigits();
  for (int cell : _emptyCells) {
    const int digit = SolutionOf(cell);
    if (!ContainsOnly(possibleDigits[cell], digit)) continue;
    for (ZoneType zoneKind : ZoneKinds)
      if ((grid.ZoneOfCell(cell, zoneKind).cellSet & _emptyCells).IsSingle())
        return &CreateHint(HintSolution::last_free_cell, zoneKind, digit,
                           SmartHintHelper::IndexToCoord(cell));
  }
  return nullptr;
}

const SmartHintSolution* SmartHintProvider::LastRemainingCell() {
  const auto& possibleDigits = PossibleDigits();
  return ZoneSearchGeneral([&](const Zone& zone) -> const SmartHintSolution* {
    int seenDigits = 0;
    int repeatedDigits = 0;
    for (int cell : zone.cells) {
      repeatedDigits |= seenDigits & possibleDigits[cell];
      seenDigits |= possibleDigits[cell];
    }
    for (int digit : Bits(seenDigits & ~repeatedDigits)) {
      const int cell = *std::ranges::find_if(zone.cells, [&](int candidateCell) {
        return SmartHintHelper::HasEdit(possibleDigits[candidateCell], digit);
      });
      if (SolutionOf(cell) != digit) continue;
      SmartHintSolution& hint = CreateHint(HintSolution::last_remaining_cell, zone.kind, digit,
                                           SmartHintHelper::IndexToCoord(cell));
      // If no digits on the board explain this hint, give up on the whole zone.
      return CollectReasons(zone, digit, hint) ? &hint : nullptr;
    }
    return nullptr;
  });
}

// Collects the cells that explain why the digit can't be anywhere else in the zone. Each of these cells
// contains the digit and is in the same box, column or row as an empty cell of the zone, which therefore
// can't contain the digit. Boxes are checked first, and an empty cell that is already ruled out needs no
// further explanation.
bool SmartHintProvider::CollectReasons(const Zone& zone, int digit, SmartHintSolution& solution) const {
  const auto ruleOutCell = [&](int cell, ZoneType zoneKind, CellSet openCells,
                               std::vector<CellPosition>& reasons) {
    const CellSet affectedCells = openCells & grid.ZoneOfCell(cell, zoneKind).cellSet;
    if (!affectedCells.Any()) return CellSet();
    reasons.push_back(SmartHintHelper::IndexToCoord(cell));
    solution.InterestingCells.push_back(reasons.back());
    return CellSet::Of(affectedCells.First());
  };

  CellSet openCells = zone.cellSet & _emptyCells;
  CellSet ruledOutByBoxes;
  CellSet reasonsNotUsedYet;
  for (int cell = 0; cell < GridCells; ++cell) {
    if (_cells[cell] != digit) continue;
    const CellSet ruledOutCells = ruleOutCell(cell, ZoneType::BOX, openCells, solution.InterestingBoxes);
    ruledOutByBoxes |= ruledOutCells;
    if (!ruledOutCells.Any()) reasonsNotUsedYet |= CellSet::Of(cell);
  }
  openCells -= ruledOutByBoxes;
  CellSet ruledOutByColumns;
  for (int cell : reasonsNotUsedYet) {
    const CellSet ruledOutCells = ruleOutCell(cell, ZoneType::COL, openCells, solution.InterestingCols);
    ruledOutByColumns |= ruledOutCells;
    if (!ruledOutCells.Any())
      ruleOutCell(cell, ZoneType::ROW, openCells - ruledOutByColumns, solution.InterestingRows);
  }
  return !solution.InterestingCells.empty();
}

const SmartHintSolution* SmartHintProvider::LastPossibleNumber() {
  const auto& possibleDigits = PossibleDigits();
  for (int cell : _emptyCells) {
    const int digit = SolutionOf(cell);
    if (!ContainsOnly(possibleDigits[cell], digit)) continue;
    SmartHintSolution& hint = CreateHint(HintSolution::last_possible_number, ZoneType::ALL, digit,
                                         SmartHintHelper::IndexToCoord(cell));
    constexpr bool MustHaveNum = true, IsUniqueNums = true;
    hint.InterestingCells = SmartHintHelper::GetCellsInRowColBox(cell, _cells, MustHaveNum, IsUniqueNums);
    return &hint;
  }
  return nullptr;
}

const SmartHintSolution* SmartHintProvider::IncorrectNumbers() {
  const CellSet wrongCells = TreatMistakesAsEmpty();
  if (!wrongCells.Any()) return nullptr;
  SmartHintSolution& hint = CreateHint(HintSolution::incorrect_numbers, ZoneType::NONE);
  for (int cell : wrongCells) hint.WrongDigits.push_back({cell, CorrectNotesFor(cell)});
  return &hint;
}

const SmartHintSolution* SmartHintProvider::Notes() {
  const Candidates& notedDigits = NotedDigits();
  SmartHintSolution& hint = CreateHint(HintSolution::notes, ZoneType::ALL);
  for (int cell : _emptyCells) {
    const int correctNotes = CorrectNotesFor(cell);
    const int currentNotes = notedDigits.masks[cell];
    const int wrongNotes = currentNotes & ~correctNotes;
    // If the notes include the correct digit, the player may have ruled out the missing digits on purpose. In
    // this case, only remove wrong notes.
    const bool isIncomplete = !SmartHintHelper::HasEdit(currentNotes, SolutionOf(cell));
    if (currentNotes == correctNotes || (!isIncomplete && !wrongNotes)) continue;
    hint.InterestingCells.push_back(SmartHintHelper::IndexToCoord(cell));
    hint.MissingEdits.push_back(isIncomplete ? correctNotes & ~currentNotes : 0);
    hint.WrongEdits.push_back(wrongNotes);
    hint.CorrectedEdits.push_back({cell, isIncomplete ? correctNotes : currentNotes & correctNotes});
  }
  return hint.InterestingCells.empty() ? nullptr : &hint;
}

const SmartHintSolution* SmartHintProvider::ObviousSingles() {
  const Candidates& notedDigits = NotedDigits();
  for (int cell = 0; cell < GridCells; ++cell)
    if (const int digit = SolutionOf(cell); ContainsOnly(notedDigits.masks[cell], digit))
      return &CreateHint(HintSolution::obvious_singles, ZoneType::CELL, digit,
                         SmartHintHelper::IndexToCoord(cell));
  return nullptr;
}

const SmartHintSolution* SmartHintProvider::HiddenSingles() {
  const Candidates& notedDigits = NotedDigits();
  return ZoneSearchGeneral([&](const Zone& zone) -> const SmartHintSolution* {
    for (int digit = 1; digit <= GridSize; ++digit) {
      const int digitPositions = notedDigits.positions[zone.index][digit];
      if (CountBits(digitPositions) != 1) continue;
      const int cell = zone.cells[LowestBit(digitPositions)];
      if (CountBits(notedDigits.masks[cell]) < 2) continue;
      return &CreateHint(HintSolution::hidden_singles, zone.kind, SolutionOf(cell),
                         SmartHintHelper::IndexToCoord(cell));
    }
    return nullptr;
  });
}

const SmartHintSolution* SmartHintProvider::FreeCell() {
  if (!_emptyCells.Any()) return nullptr;
  SmartHintSolution& hint = CreateHint(HintSolution::free_cell, ZoneType::ALL);
  for (int cell : _emptyCells) hint.InterestingCells.push_back(SmartHintHelper::IndexToCoord(cell));
  return &hint;
}

}  // namespace game
