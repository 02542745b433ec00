// Pairs and triples: two or three cells of a zone (a row, column or box) that must contain the same two or
// three digits. In an obvious pair or triple, the cells have no other notes, so these digits can be removed
// from the rest of the zone. In a hidden pair or triple, the digits aren't noted elsewhere in the zone, so
// all other notes can be removed from the cells.
#include "game/hints/bits.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_provider.h"
#include "game/hints/zone_search.h"

namespace game {
namespace {

// The notes of a zone's cells. `positions` is a bit mask of cells. Bit 0 stands for the zone's first cell.
class ZoneNotes {
 public:
  ZoneNotes(const Zone& zone, const Candidates& notedDigits) : _zone(zone) {
    for (int position = 0; position < GridSize; ++position)
      _notes[position] = notedDigits.masks[zone.cells[position]];
  }
  int operator[](int position) const { return _notes[position]; }
  int Cell(int position) const { return _zone.cells[position]; }

  int PositionsWithNoteCount(int minCount, int maxCount) const {
    int positions = 0;
    for (int position = 0; position < GridSize; ++position)
      if (const int count = CountBits(_notes[position]); count >= minCount && count <= maxCount)
        positions |= 1 << position;
    return positions;
  }
  int DigitsOf(int positions) const {
    int digits = 0;
    for (int position : Bits(positions)) digits |= _notes[position];
    return digits;
  }
  bool HasAnyDigit(int positions, int digits) const {
    for (int position : Bits(positions))
      if (_notes[position] & digits) return true;
    return false;
  }

 private:
  const Zone& _zone;
  std::array<int, GridSize> _notes{};
};

int OtherPositions(int positions) {
  return 0b1'1111'1111 & ~positions;
}

// Returns the positions of the first two cells that have the same two notes and no others. Skips pairs that
// don't remove notes from other cells. Returns 0 if there is no such pair.
int FindObviousPair(const ZoneNotes& notes) {
  const int cellsWithTwoNotes = notes.PositionsWithNoteCount(2, 2);
  for (int first : Bits(cellsWithTwoNotes))
    for (int second : Bits(BitsAbove(cellsWithTwoNotes, first))) {
      if (notes[first] != notes[second]) continue;
      const int positions = 1 << first | 1 << second;
      if (notes.HasAnyDigit(OtherPositions(positions), notes[first])) return positions;
    }
  return 0;
}

// Returns true if the cells have only three different notes between them, each in at least two of the cells.
bool AreObviousTriple(int notesOfFirst, int notesOfSecond, int notesOfThird) {
  const int digits = notesOfFirst | notesOfSecond | notesOfThird;
  const int digitsNotedTwice =
      (notesOfFirst & notesOfSecond) | (notesOfFirst & notesOfThird) | (notesOfSecond & notesOfThird);
  return CountBits(digits) == 3 && digitsNotedTwice == digits;
}

// Returns the positions of the first three cells that form an obvious triple and have two or three notes
// each. Skips triples that don't remove notes from other cells. Returns 0 if there is no such triple.
int FindObviousTriple(const ZoneNotes& notes) {
  const int cellsWithFewNotes = notes.PositionsWithNoteCount(2, 3);
  for (int first : Bits(cellsWithFewNotes)) {
    for (int second : Bits(BitsAbove(cellsWithFewNotes, first))) {
      const bool haveTooManyNotes = CountBits(notes[first] | notes[second]) > 3;
      if (haveTooManyNotes) continue;
      for (int third : Bits(BitsAbove(cellsWithFewNotes, second))) {
        if (!AreObviousTriple(notes[first], notes[second], notes[third])) continue;
        const int positions = 1 << first | 1 << second | 1 << third;
        const bool removesNotes = notes.HasAnyDigit(OtherPositions(positions), notes.DigitsOf(positions));
        if (removesNotes) return positions;
      }
    }
  }
  return 0;
}

// Finds the lowest position that is in only one of the two masks, and returns true if it is in `positions`.
bool ComesBefore(int positions, int otherPositions) {
  const int differingPositions = positions ^ otherPositions;
  return (positions & differingPositions & -differingPositions) != 0;
}

void DescribeGroup(SmartHintSolution& hint, const ZoneNotes& notes, int positions, int digits) {
  hint.Mask = digits;
  hint.Cell = SmartHintHelper::IndexToCoord(notes.Cell(LowestBit(positions)));
  for (int position : Bits(positions))
    hint.InterestingCells.push_back(SmartHintHelper::IndexToCoord(notes.Cell(position)));
}

void DescribeObviousGroup(SmartHintSolution& hint, const ZoneNotes& notes, int positions) {
  const int digits = notes.DigitsOf(positions);
  DescribeGroup(hint, notes, positions, digits);
  for (int digit : Bits(digits)) hint.InterestingNumbers.push_back(digit);
  for (int position : Bits(OtherPositions(positions))) {
    const int removedNotes = notes[position] & digits;
    if (removedNotes == 0) continue;
    const int remainingNotes = notes[position] & ~digits;
    hint.CorrectedEdits.push_back({notes.Cell(position), remainingNotes});
    hint.WrongEdits.push_back(removedNotes);
  }
}

void DescribeHiddenGroup(SmartHintSolution& hint, const ZoneNotes& notes, int positions, int digits) {
  DescribeGroup(hint, notes, positions, digits);
  for (int position : Bits(positions)) {
    hint.AllEdits.push_back(notes[position]);
    hint.WrongEdits.push_back(notes[position] & ~digits);
  }
}

struct HiddenPair {
  int positions = 0;
  int firstDigit = 0;
  int secondDigit = 0;
};

// Returns the first two digits that are only noted in the same two cells. Skips pairs whose cells have no
// other notes to remove. `positions` is 0 if there is no such pair.
HiddenPair FindHiddenPair(const ZoneNotes& notes, const Candidates::PositionMasks& positionsOf) {
  for (int firstDigit = 1; firstDigit <= GridSize; ++firstDigit) {
    const int positions = positionsOf[firstDigit];
    if (CountBits(positions) != 2) continue;
    for (int secondDigit = firstDigit + 1; secondDigit <= GridSize; ++secondDigit) {
      if (positionsOf[secondDigit] != positions) continue;
      const int otherDigits = AllDigitsMask & ~(1 << firstDigit | 1 << secondDigit);
      if (notes.HasAnyDigit(positions, otherDigits)) return {positions, firstDigit, secondDigit};
    }
  }
  return {};
}

struct HiddenTriple {
  int positions = 0;
  int digits = 0;
};

// Returns true if the triple's digits are confined to three cells, and if
//  - each of these cells has at least three notes,
//  - each cell has a note in common with each of the others, and
//  - at least one cell has a note that doesn't belong to the triple and can be removed.
bool IsHiddenTriple(const ZoneNotes& notes, HiddenTriple triple) {
  if (CountBits(triple.positions) != 3) return false;
  for (int first : Bits(triple.positions)) {
    if (CountBits(notes[first]) < 3) return false;
    for (int second : Bits(BitsAbove(triple.positions, first)))
      if (!(notes[first] & notes[second])) return false;
  }
  const int otherDigits = AllDigitsMask & ~triple.digits;
  return notes.HasAnyDigit(triple.positions, otherDigits);
}

int FindDigitsWithTwoOrThreeCells(const Candidates::PositionMasks& positionsOf) {
  int digits = 0;
  for (int digit = 1; digit <= GridSize; ++digit) {
    const int cellCount = CountBits(positionsOf[digit]);
    if (cellCount == 2 || cellCount == 3) digits |= 1 << digit;
  }
  return digits;
}

// Trying combinations of three digits is faster than trying combinations of cells. If there are several
// triples, returns the one whose cells come first in the zone. If several have the same cells, returns the
// one with the lowest digits.
HiddenTriple FindHiddenTriple(const ZoneNotes& notes, const Candidates::PositionMasks& positionsOf) {
  const int digitsWithFewCells = FindDigitsWithTwoOrThreeCells(positionsOf);
  HiddenTriple firstTriple;
  for (int firstDigit : Bits(digitsWithFewCells)) {
    for (int secondDigit : Bits(BitsAbove(digitsWithFewCells, firstDigit))) {
      const bool haveTooManyCells = CountBits(positionsOf[firstDigit] | positionsOf[secondDigit]) > 3;
      if (haveTooManyCells) continue;
      for (int thirdDigit : Bits(BitsAbove(digitsWithFewCells, secondDigit))) {
        const int positions = positionsOf[firstDigit] | positionsOf[secondDigit] | positionsOf[thirdDigit];
        const HiddenTriple triple{positions, 1 << firstDigit | 1 << secondDigit | 1 << thirdDigit};
        const bool comesFirst = !firstTriple.positions || ComesBefore(positions, firstTriple.positions);
        if (comesFirst && IsHiddenTriple(notes, triple)) firstTriple = triple;
      }
    }
  }
  return firstTriple;
}

// Lists the digits in the order in which the hint's text mentions them: first those that the first two cells
// have in common, then the first and third, then the second and third.
std::vector<int> ListDigitsInOrderOfHintText(std::span<const int> notesOfCells, int digitsOfTriple) {
  std::vector<int> listedDigits;
  int remainingDigits = digitsOfTriple;
  for (const auto& [firstCell, secondCell] : {std::pair(0, 1), std::pair(0, 2), std::pair(1, 2)}) {
    const int commonDigits = notesOfCells[firstCell] & notesOfCells[secondCell] & remainingDigits;
    for (int digit : Bits(commonDigits)) listedDigits.push_back(digit);
    remainingDigits &= ~commonDigits;
  }
  return listedDigits;
}

}  // namespace

const SmartHintSolution* SmartHintProvider::ObviousPairs() {
  const Candidates& notedDigits = NotedDigits();
  return ZoneSearchGeneral([&](const Zone& zone) -> const SmartHintSolution* {
    const ZoneNotes notes(zone, notedDigits);
    const int positions = FindObviousPair(notes);
    if (!positions) return nullptr;
    SmartHintSolution& hint = CreateHint(HintSolution::obvious_pairs, zone.kind);
    DescribeObviousGroup(hint, notes, positions);
    return &hint;
  });
}

const SmartHintSolution* SmartHintProvider::ObviousTriples() {
  const Candidates& notedDigits = NotedDigits();
  return ZoneSearchGeneral([&](const Zone& zone) -> const SmartHintSolution* {
    const ZoneNotes notes(zone, notedDigits);
    const int positions = FindObviousTriple(notes);
    if (!positions) return nullptr;
    SmartHintSolution& hint = CreateHint(HintSolution::obvious_triples, zone.kind);
    DescribeObviousGroup(hint, notes, positions);
    for (int position : Bits(positions)) hint.AllEdits.push_back(notes[position]);
    return &hint;
  });
}

const SmartHintSolution* SmartHintProvider::HiddenPairs() {
  const Candidates& notedDigits = NotedDigits();
  return ZoneSearchGeneral([&](const Zone& zone) -> const SmartHintSolution* {
    const ZoneNotes notes(zone, notedDigits);
    const HiddenPair pair = FindHiddenPair(notes, notedDigits.positions[zone.index]);
    if (!pair.positions) return nullptr;
    const int digits = 1 << pair.firstDigit | 1 << pair.secondDigit;
    SmartHintSolution& hint = CreateHint(HintSolution::hidden_pairs, zone.kind);
    DescribeHiddenGroup(hint, notes, pair.positions, digits);
    hint.InterestingNumbers = {pair.firstDigit, pair.secondDigit};
    for (int position : Bits(pair.positions)) {
      const bool hasOtherNotes = (notes[position] & ~digits) != 0;
      if (hasOtherNotes) hint.CorrectedEdits.push_back({notes.Cell(position), notes[position] & digits});
    }
    return &hint;
  });
}

const SmartHintSolution* SmartHintProvider::HiddenTriples() {
  const Candidates& notedDigits = NotedDigits();
  return ZoneSearchGeneral([&](const Zone& zone) -> const SmartHintSolution* {
    const ZoneNotes notes(zone, notedDigits);
    const HiddenTriple triple = FindHiddenTriple(notes, notedDigits.positions[zone.index]);
    if (!triple.positions) return nullptr;
    SmartHintSolution& hint = CreateHint(HintSolution::hidden_triples, zone.kind);
    DescribeHiddenGroup(hint, notes, triple.positions, triple.digits);
    for (int position : Bits(triple.positions))
      hint.CorrectedEdits.push_back({notes.Cell(position), notes[position] & triple.digits});
    const std::vector<int>& notesOfCells = hint.AllEdits;
    hint.InterestingNumbers = ListDigitsInOrderOfHintText(notesOfCells, triple.digits);
    return &hint;
  });
}

}  // namespace game
