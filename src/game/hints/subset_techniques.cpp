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

// The notes of a zone's cells. A group of cells is a bit mask of their positions in the zone.
class ZoneNotes {
 public:
  ZoneNotes(const Zone& zone, const Candidates& notedDigits) : _zone(zone) {
    for (int position = 0; position < GridSize; ++position)
      _notes[position] = notedDigits.masks[zone.cells[position]];
  }
  int operator[](int position) const { return _notes[position]; }
  int Cell(int position) const { return _zone.cells[position]; }

  int PositionsWithCount(int minCount, int maxCount) const {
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

int OtherPositions(int group) {
  return 0b1'1111'1111 & ~group;
}

// Returns the positions of the first two cells that have the same two notes and no others. Skips pairs that
// don't remove notes from other cells. Returns 0 if there is no such pair.
int FindObviousPair(const ZoneNotes& notes) {
  const int cellsWithTwoNotes = notes.PositionsWithCount(2, 2);
  for (int first : Bits(cellsWithTwoNotes))
    for (int second : Bits(BitsAbove(cellsWithTwoNotes, first))) {
      if (notes[first] != notes[second]) continue;
      const int group = 1 << first | 1 << second;
      if (notes.HasAnyDigit(OtherPositions(group), notes[first])) return group;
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
  const int cellsWithFewNotes = notes.PositionsWithCount(2, 3);
  for (int first : Bits(cellsWithFewNotes)) {
    for (int second : Bits(BitsAbove(cellsWithFewNotes, first))) {
      const bool haveTooManyNotes = CountBits(notes[first] | notes[second]) > 3;
      if (haveTooManyNotes) continue;
      for (int third : Bits(BitsAbove(cellsWithFewNotes, second))) {
        if (!AreObviousTriple(notes[first], notes[second], notes[third])) continue;
        const int group = 1 << first | 1 << second | 1 << third;
        const bool removesNotes = notes.HasAnyDigit(OtherPositions(group), notes.DigitsOf(group));
        if (removesNotes) return group;
      }
    }
  }
  return 0;
}

// Compares two groups, which are bit masks of positions. Returns true if the first position that only one of
// them contains belongs to `group`.
bool ComesBefore(int group, int otherGroup) {
  const int differingPositions = group ^ otherGroup;
  return (group & differingPositions & -differingPositions) != 0;
}

void DescribeGroup(SmartHintSolution& hint, const ZoneNotes& notes, int group, int digits) {
  hint.Mask = digits;
  hint.Cell = SmartHintHelper::IndexToCoord(notes.Cell(LowestBit(group)));
  for (int position : Bits(group))
    hint.InterestingCells.push_back(SmartHintHelper::IndexToCoord(notes.Cell(position)));
}

void DescribeObviousGroup(SmartHintSolution& hint, const ZoneNotes& notes, int group) {
  const int digits = notes.DigitsOf(group);
  DescribeGroup(hint, notes, group, digits);
  for (int digit : Bits(digits)) hint.InterestingNumbers.push_back(digit);
  for (int position : Bits(OtherPositions(group))) {
    const int removedNotes = notes[position] & digits;
    if (removedNotes == 0) continue;
    const int remainingNotes = notes[position] & ~digits;
    hint.CorrectedEdits.push_back({notes.Cell(position), remainingNotes});
    hint.WrongEdits.push_back(removedNotes);
  }
}

void DescribeHiddenGroup(SmartHintSolution& hint, const ZoneNotes& notes, int group, int digits) {
  DescribeGroup(hint, notes, group, digits);
  for (int position : Bits(group)) {
    hint.AllEdits.push_back(notes[position]);
    hint.WrongEdits.push_back(notes[position] & ~digits);
  }
}

struct HiddenPair {
  int group = 0;
  int firstDigit = 0;
  int secondDigit = 0;
};

// Returns the first two digits that are only noted in the same two cells. Skips pairs whose cells have no
// other notes to remove. The group is 0 if there is no such pair.
HiddenPair FindHiddenPair(const ZoneNotes& notes, const Candidates::PositionMasks& positions) {
  for (int firstDigit = 1; firstDigit <= GridSize; ++firstDigit) {
    const int group = positions[firstDigit];
    if (CountBits(group) != 2) continue;
    for (int secondDigit = firstDigit + 1; secondDigit <= GridSize; ++secondDigit) {
      if (positions[secondDigit] != group) continue;
      const int otherDigits = AllDigitsMask & ~(1 << firstDigit | 1 << secondDigit);
      if (notes.HasAnyDigit(group, otherDigits)) return {group, firstDigit, secondDigit};
    }
  }
  return {};
}

struct HiddenTriple {
  int group = 0;
  int digits = 0;
};

// Returns true if the triple's digits are confined to three cells, and if
//  - each of these cells has at least three notes,
//  - each cell has a note in common with each of the others, and
//  - at least one cell has a note that doesn't belong to the triple and can be removed.
bool IsHiddenTriple(const ZoneNotes& notes, HiddenTriple triple) {
  if (CountBits(triple.group) != 3) return false;
  for (int first : Bits(triple.group)) {
    if (CountBits(notes[first]) < 3) return false;
    for (int second : Bits(BitsAbove(triple.group, first)))
      if (!(notes[first] & notes[second])) return false;
  }
  return notes.HasAnyDigit(triple.group, AllDigitsMask & ~triple.digits);
}

int FindDigitsWithTwoOrThreeCells(const Candidates::PositionMasks& positions) {
  int digits = 0;
  for (int digit = 1; digit <= GridSize; ++digit) {
    const int cellCount = CountBits(positions[digit]);
    if (cellCount == 2 || cellCount == 3) digits |= 1 << digit;
  }
  return digits;
}

// Trying combinations of three digits is faster than trying combinations of cells. If there are several
// triples, returns the one whose cells come first in the zone. If several have the same cells, returns the
// one with the lowest digits.
HiddenTriple FindHiddenTriple(const ZoneNotes& notes, const Candidates::PositionMasks& positions) {
  const int digitsWithFewCells = FindDigitsWithTwoOrThreeCells(positions);
  HiddenTriple firstTriple;
  for (int firstDigit : Bits(digitsWithFewCells)) {
    for (int secondDigit : Bits(BitsAbove(digitsWithFewCells, firstDigit))) {
      const bool haveTooManyCells = CountBits(positions[firstDigit] | positions[secondDigit]) > 3;
      if (haveTooManyCells) continue;
      for (int thirdDigit : Bits(BitsAbove(digitsWithFewCells, secondDigit))) {
        const HiddenTriple triple{positions[firstDigit] | positions[secondDigit] | positions[thirdDigit],
                                  1 << firstDigit | 1 << secondDigit | 1 << thirdDigit};
        const bool comesFirst = !firstTriple.group || ComesBefore(triple.group, firstTriple.group);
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
    const int group = FindObviousPair(notes);
    if (!group) return nullptr;
    SmartHintSolution& hint = CreateHint(HintSolution::obvious_pairs, zone.kind);
    DescribeObviousGroup(hint, notes, group);
    return &hint;
  });
}

const SmartHintSolution* SmartHintProvider::ObviousTriples() {
  const Candidates& notedDigits = NotedDigits();
  return ZoneSearchGeneral([&](const Zone& zone) -> const SmartHintSolution* {
    const ZoneNotes notes(zone, notedDigits);
    const int group = FindObviousTriple(notes);
    if (!group) return nullptr;
    SmartHintSolution& hint = CreateHint(HintSolution::obvious_triples, zone.kind);
    DescribeObviousGroup(hint, notes, group);
    for (int position : Bits(group)) hint.AllEdits.push_back(notes[position]);
    return &hint;
  });
}

const SmartHintSolution* SmartHintProvider::HiddenPairs() {
  const Candidates& notedDigits = NotedDigits();
  return ZoneSearchGeneral([&](const Zone& zone) -> const SmartHintSolution* {
    const ZoneNotes notes(zone, notedDigits);
    const HiddenPair pair = FindHiddenPair(notes, notedDigits.positions[zone.index]);
    if (!pair.group) return nullptr;
    const int digits = 1 << pair.firstDigit | 1 << pair.secondDigit;
    SmartHintSolution& hint = CreateHint(HintSolution::hidden_pairs, zone.kind);
    DescribeHiddenGroup(hint, notes, pair.group, digits);
    hint.InterestingNumbers = {pair.firstDigit, pair.secondDigit};
    for (int position : Bits(pair.group)) {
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
    if (!triple.group) return nullptr;
    SmartHintSolution& hint = CreateHint(HintSolution::hidden_triples, zone.kind);
    DescribeHiddenGroup(hint, notes, triple.group, triple.digits);
    for (int position : Bits(triple.group))
      hint.CorrectedEdits.push_back({notes.Cell(position), notes[position] & triple.digits});
    const std::vector<int>& notesOfCells = hint.AllEdits;
    hint.InterestingNumbers = ListDigitsInOrderOfHintText(notesOfCells, triple.digits);
    return &hint;
  });
}

}  // namespace game
