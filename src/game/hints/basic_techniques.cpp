// Hints for beginners, hints that correct the player's digits and notes, and the basic hint, which solves an
// empty cell of the player's choice.
#include <algorithm>
#include <optional>

#include "game/hints/bits.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_provider.h"
#include "game/hints/zone_search.h"

namespace game {
namespace {

bool ContainsOnly(int digitMask, int digit) {
  return digitMask == 1 << digit;
}

}  // namespace

const SmartHintSolution* SmartHintProvider::LastFreeCell() {
  const auto& possibleDigits = PossibleDigits();
  for (int cell : _emptyCells) {
    const int digit = SolutionOf(cell);
    if (!ContainsOnly(possibleDigits[cell], digit)) continue;
    for (ZoneType zoneType : ZoneKinds) {
      const CellSet emptyCellsOfZone = grid.ZoneOfCell(cell, zoneType).cellSet & _emptyCells;
      const bool isLastFreeCell = emptyCellsOfZone.IsSingle();
      if (isLastFreeCell)
        return &CreateHint(HintSolution::last_free_cell, zoneType, digit,
                           SmartHintHelper::IndexToCoord(cell));
    }
  }
  return nullptr;
}

namespace {
// Returns the digits that are possible in only one cell of the zone.
int FindDigitsWithOneCell(const Zone& zone, const std::array<int, GridCells>& possibleDigits) {
  int digitsWithAnyCell = 0;
  int digitsWithSeveralCells = 0;
  for (int cell : zone.cells) {
    digitsWithSeveralCells |= digitsWithAnyCell & possibleDigits[cell];
    digitsWithAnyCell |= possibleDigits[cell];
  }
  return digitsWithAnyCell & ~digitsWithSeveralCells;
}

int FindFirstCellFor(int digit, const Zone& zone, const std::array<int, GridCells>& possibleDigits) {
  return *std::ranges::find_if(
      zone.cells, [&](int cell) { return SmartHintHelper::HasEdit(possibleDigits[cell], digit); });
}
}  // namespace

const SmartHintSolution* SmartHintProvider::LastRemainingCell() {
  const auto& possibleDigits = PossibleDigits();
  return ZoneSearchGeneral([&](const Zone& zone) -> const SmartHintSolution* {
    for (int digit : Bits(FindDigitsWithOneCell(zone, possibleDigits))) {
      const int onlyCell = FindFirstCellFor(digit, zone, possibleDigits);
      const bool isCorrect = SolutionOf(onlyCell) == digit;
      if (!isCorrect) continue;
      SmartHintSolution& hint = CreateHint(HintSolution::last_remaining_cell, zone.kind, digit,
                                           SmartHintHelper::IndexToCoord(onlyCell));
      const bool canBeExplained = AddDigitsThatRuleOutOtherCells(zone, digit, hint);
      // If this is the zone's only empty cell, there is nothing to explain.
      return canBeExplained ? &hint : nullptr;
    }
    return nullptr;
  });
}

namespace {
// Returns the first of the `cells` that shares a box, column or row with `cellWithDigit`.
std::optional<int> FindFirstCellInSameZone(CellSet cells, int cellWithDigit, ZoneType zoneType) {
  const CellSet cellsInSameZone = cells & grid.ZoneOfCell(cellWithDigit, zoneType).cellSet;
  if (!cellsInSameZone.Any()) return std::nullopt;
  return cellsInSameZone.First();
}

// Adds the cell to the list of all interesting cells, and to the list for its kind of zone.
void AddInterestingCell(SmartHintSolution& hint, std::vector<CellPosition>& listForZoneType,
                        int cellWithDigit) {
  hint.InterestingCells.push_back(SmartHintHelper::IndexToCoord(cellWithDigit));
  listForZoneType.push_back(SmartHintHelper::IndexToCoord(cellWithDigit));
}

struct ExclusionsInBoxes {
  CellSet excludedCells;
  CellSet cellsWithDigit;  // the reasons: each is in the same box as one of the excluded cells
};

// Finds empty cells that can't contain the digit because it is already in their box. If a box contains
// several of the empty cells, only finds the first one.
ExclusionsInBoxes FindExclusionsInBoxes(CellSet emptyCells, CellSet cellsWithDigit) {
  ExclusionsInBoxes exclusions;
  for (int cellWithDigit : cellsWithDigit) {
    const std::optional<int> excludedCell = FindFirstCellInSameZone(emptyCells, cellWithDigit, ZoneType::BOX);
    if (!excludedCell) continue;
    exclusions.excludedCells |= CellSet::Of(*excludedCell);
    exclusions.cellsWithDigit |= CellSet::Of(cellWithDigit);
  }
  return exclusions;
}
}  // namespace

// The hint must explain why the digit can't be in the zone's other empty cells. Each of them shares a box,
// column or row with a cell that already contains the digit. Adds these cells with the digit to the hint.
// Returns false if there are none.
//
// Each cell with the digit explains only one empty cell: one in its box if possible, otherwise one in its
// column, otherwise one in its row.
bool SmartHintProvider::AddDigitsThatRuleOutOtherCells(const Zone& zone, int digit,
                                                       SmartHintSolution& hint) const {
  const CellSet emptyCells = zone.cellSet & _emptyCells;
  const CellSet cellsWithDigit = CellSet::Where([&](int cell) { return _cells[cell] == digit; });
  const ExclusionsInBoxes inBoxes = FindExclusionsInBoxes(emptyCells, cellsWithDigit);
  for (int cellWithDigit : inBoxes.cellsWithDigit)
    AddInterestingCell(hint, hint.InterestingBoxes, cellWithDigit);

  const CellSet otherCells = emptyCells - inBoxes.excludedCells;
  CellSet excludedInColumns;
  for (int cellWithDigit : cellsWithDigit - inBoxes.cellsWithDigit) {
    const std::optional<int> cellInColumn = FindFirstCellInSameZone(otherCells, cellWithDigit, ZoneType::COL);
    if (cellInColumn) {
      excludedInColumns |= CellSet::Of(*cellInColumn);
      AddInterestingCell(hint, hint.InterestingCols, cellWithDigit);
    } else if (FindFirstCellInSameZone(otherCells - excludedInColumns, cellWithDigit, ZoneType::ROW)) {
      AddInterestingCell(hint, hint.InterestingRows, cellWithDigit);
    }
  }
  return !hint.InterestingCells.empty();
}

const SmartHintSolution* SmartHintProvider::LastPossibleNumber() {
  const auto& possibleDigits = PossibleDigits();
  for (int cell : _emptyCells) {
    const int digit = SolutionOf(cell);
    if (!ContainsOnly(possibleDigits[cell], digit)) continue;
    SmartHintSolution& hint = CreateHint(HintSolution::last_possible_number, ZoneType::ALL, digit,
                                         SmartHintHelper::IndexToCoord(cell));
    constexpr bool SkipsEmptyCells = true, SkipsRepeatedDigits = true;
    hint.InterestingCells =
        SmartHintHelper::GetCellsInRowColBox(cell, _cells, SkipsEmptyCells, SkipsRepeatedDigits);
    return &hint;
  }
  return nullptr;
}

const SmartHintSolution* SmartHintProvider::IncorrectNumbers() {
  const CellSet wrongCells = TreatMistakesAsEmpty();
  if (!wrongCells.Any()) return nullptr;
  SmartHintSolution& hint = CreateHint(HintSolution::incorrect_numbers, ZoneType::NONE);
  for (int cell : wrongCells) hint.NotesForWrongCells.push_back({cell, CorrectNotesFor(cell)});
  return &hint;
}

const SmartHintSolution* SmartHintProvider::Notes() {
  const Candidates& notedDigits = NotedDigits();
  SmartHintSolution& hint = CreateHint(HintSolution::notes, ZoneType::ALL);
  for (int cell : _emptyCells) {
    const int correctNotes = CorrectNotesFor(cell);
    const int currentNotes = notedDigits.masks[cell];
    const int wrongNotes = currentNotes & ~correctNotes;
    // If the correct digit is noted, the player may have left out the other notes on purpose, so only remove
    // wrong ones.
    const bool lacksSolution = !SmartHintHelper::HasEdit(currentNotes, SolutionOf(cell));
    const int missingNotes = lacksSolution ? correctNotes & ~currentNotes : 0;
    const int correctedNotes = (currentNotes & ~wrongNotes) | missingNotes;
    if (correctedNotes == currentNotes) continue;
    hint.InterestingCells.push_back(SmartHintHelper::IndexToCoord(cell));
    hint.MissingNotes.push_back(missingNotes);
    hint.WrongEdits.push_back(wrongNotes);
    hint.CorrectedEdits.push_back({cell, correctedNotes});
  }
  return hint.InterestingCells.empty() ? nullptr : &hint;
}

const SmartHintSolution* SmartHintProvider::ObviousSingles() {
  const Candidates& notedDigits = NotedDigits();
  for (int cell = 0; cell < GridCells; ++cell) {
    const int digit = SolutionOf(cell);
    if (ContainsOnly(notedDigits.masks[cell], digit))
      return &CreateHint(HintSolution::obvious_singles, ZoneType::CELL, digit,
                         SmartHintHelper::IndexToCoord(cell));
  }
  return nullptr;
}

const SmartHintSolution* SmartHintProvider::HiddenSingles() {
  const Candidates& notedDigits = NotedDigits();
  return ZoneSearchGeneral([&](const Zone& zone) -> const SmartHintSolution* {
    for (int digit = 1; digit <= GridSize; ++digit) {
      const int digitPositions = notedDigits.positions[zone.index][digit];
      const bool hasOneCell = CountBits(digitPositions) == 1;
      if (!hasOneCell) continue;
      const int cell = zone.cells[LowestBit(digitPositions)];
      const bool isHiddenByOtherNotes = CountBits(notedDigits.masks[cell]) > 1;
      if (!isHiddenByOtherNotes) continue;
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
