// Pairs and triples: two or three cells of a zone (a row, column or box) that must contain the same two or
// three digits. In an obvious group, the cells have no other notes, so these digits can be removed from the
// rest of the zone. In a hidden group, the digits aren't possible anywhere else in the zone, so all other
// notes can be removed from the group.
#include "game/hints/bits.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_provider.h"
#include "game/hints/zone_search.h"

namespace game {
namespace {

// The notes of the cells in a zone. Each cell is identified by its position in the zone. A group of cells is
// a bit mask of positions.
class ZoneNotes {
 public:
  ZoneNotes(const Zone& zone, const Candidates& noted) : _zone(zone) {
    for (int place = 0; place < GridSize; ++place) _masks[place] = noted.masks[zone.cells[place]];
  }
  int operator[](int place) const { return _masks[place]; }
  int Cell(int place) const { return _zone.cells[place]; }

  int PlacesWithCount(int least, int most) const {
    int places = 0;
    for (int place = 0; place < GridSize; ++place)
      if (const int count = CountBits(_masks[place]); count >= least && count <= most) places |= 1 << place;
    return places;
  }
  int DigitsOf(int places) const {
    int digits = 0;
    for (int place : Bits(places)) digits |= _masks[place];
    return digits;
  }
  bool AnyHolds(int places, int digits) const {
    for (int place : Bits(places))
      if (_masks[place] & digits) return true;
    return false;
  }

 private:
  const Zone& _zone;
  std::array<int, GridSize> _masks{};
};

int Others(int group) {
  return 0b1'1111'1111 & ~group;
}

// Returns the first two cells that have the same two notes and no others. Ignores pairs whose digits aren't
// noted in any other cell, because there would be nothing to remove. Returns 0 if there is no pair.
int FindObviousPair(const ZoneNotes& notes) {
  const int pairs = notes.PlacesWithCount(2, 2);
  for (int first : Bits(pairs))
    for (int second : Bits(Above(pairs, first)))
      if (const int group = 1 << first | 1 << second;
          notes[first] == notes[second] && notes.AnyHolds(Others(group), notes[first]))
        return group;
  return 0;
}

// Returns the first three cells whose notes are limited to three digits, each of which is noted in at least
// two of the cells. Ignores triples whose digits aren't noted in any other cell, because there would be
// nothing to remove. Returns 0 if there is no triple.
int FindObviousTriple(const ZoneNotes& notes) {
  const int small = notes.PlacesWithCount(2, 3);
  for (int first : Bits(small)) {
    for (int second : Bits(Above(small, first))) {
      const int both = notes[first] | notes[second];
      if (CountBits(both) > 3) continue;
      for (int third : Bits(Above(small, second))) {
        const int digits = both | notes[third];
        const int notedTwice = (notes[first] & notes[second]) | (both & notes[third]);
        const int group = 1 << first | 1 << second | 1 << third;
        if (CountBits(digits) == 3 && notedTwice == digits && notes.AnyHolds(Others(group), digits))
          return group;
      }
    }
  }
  return 0;
}

// Compares the positions in both groups one by one. Returns true if `group` comes first.
bool ComesBefore(int group, int other) {
  const int different = group ^ other;
  return (group & different & -different) != 0;
}

void DescribeGroup(SmartHintSolution& found, const ZoneNotes& notes, int group, int digits) {
  found.Mask = digits;
  found.Cell = SmartHintHelper::IndexToCoord(notes.Cell(LowestBit(group)));
  for (int place : Bits(group))
    found.InterestingCells.push_back(SmartHintHelper::IndexToCoord(notes.Cell(place)));
}

void DescribeObviousGroup(SmartHintSolution& found, const ZoneNotes& notes, int group) {
  const int digits = notes.DigitsOf(group);
  DescribeGroup(found, notes, group, digits);
  for (int digit : Bits(digits)) found.InterestingNumbers.push_back(digit);
  for (int place : Bits(Others(group))) {
    if (!(notes[place] & digits)) continue;
    found.CorrectedEdits.push_back({notes.Cell(place), notes[place] & ~digits});
    found.WrongEdits.push_back(notes[place] & digits);
  }
}

void DescribeHiddenGroup(SmartHintSolution& found, const ZoneNotes& notes, int group, int digits) {
  DescribeGroup(found, notes, group, digits);
  for (int place : Bits(group)) {
    found.AllEdits.push_back(notes[place]);
    found.WrongEdits.push_back(notes[place] & ~digits);
  }
}

struct HiddenTriple {
  int group = 0;
  int digits = 0;
};

// Any two cells of a hidden triple must have a note in common, and at least one cell must have a note that
// can be removed.
bool IsHiddenTriple(const ZoneNotes& notes, HiddenTriple triple) {
  for (int first : Bits(triple.group))
    for (int second : Bits(Above(triple.group, first)))
      if (!(notes[first] & notes[second])) return false;
  return notes.AnyHolds(triple.group, AllDigitsMask & ~triple.digits);
}

// Goes through combinations of three digits, which is faster than trying all combinations of cells. If there
// are several triples, returns the one with the first cells, and among these the one with the lowest digits.
// Ignores cells with fewer than three notes.
HiddenTriple FindHiddenTriple(const ZoneNotes& notes, const Candidates::Places& places) {
  int rare = 0;
  for (int digit = 1; digit <= GridSize; ++digit)
    if (const int count = CountBits(places[digit]); count == 2 || count == 3) rare |= 1 << digit;
  const int full = notes.PlacesWithCount(3, GridSize);
  HiddenTriple best;
  for (int a : Bits(rare)) {
    for (int b : Bits(Above(rare, a))) {
      if (CountBits(places[a] | places[b]) > 3) continue;
      for (int c : Bits(Above(rare, b))) {
        const HiddenTriple triple{places[a] | places[b] | places[c], 1 << a | 1 << b | 1 << c};
        const bool isBetter = !best.group || ComesBefore(triple.group, best.group);
        if (CountBits(triple.group) == 3 && !(triple.group & ~full) && isBetter &&
            IsHiddenTriple(notes, triple))
          best = triple;
      }
    }
  }
  return best;
}

}  // namespace

const SmartHintSolution* SmartHintProvider::ObviousPairs() {
  const Candidates& noted = Noted();
  return ZoneSearchGeneral([&](const Zone& zone) -> const SmartHintSolution* {
    const ZoneNotes notes(zone, noted);
    const int group = FindObviousPair(notes);
    if (!group) return nullptr;
    SmartHintSolution& found = Found(HintSolution::obvious_pairs, zone.kind);
    DescribeObviousGroup(found, notes, group);
    return &found;
  });
}

const SmartHintSolution* SmartHintProvider::ObviousTriples() {
  const Candidates& noted = Noted();
  return ZoneSearchGeneral([&](const Zone& zone) -> const SmartHintSolution* {
    const ZoneNotes notes(zone, noted);
    const int group = FindObviousTriple(notes);
    if (!group) return nullptr;
    SmartHintSolution& found = Found(HintSolution::obvious_triples, zone.kind);
    DescribeObviousGroup(found, notes, group);
    for (int place : Bits(group)) found.AllEdits.push_back(notes[place]);
    return &found;
  });
}

const SmartHintSolution* SmartHintProvider::HiddenPairs() {
  const Candidates& noted = Noted();
  return ZoneSearchGeneral([&](const Zone& zone) -> const SmartHintSolution* {
    const ZoneNotes notes(zone, noted);
    const Candidates::Places& places = noted.places[zone.number];
    for (int first = 1; first <= GridSize; ++first) {
      const int group = places[first];
      if (CountBits(group) != 2) continue;
      for (int second = first + 1; second <= GridSize; ++second) {
        const int digits = 1 << first | 1 << second;
        if (places[second] != group || !notes.AnyHolds(group, AllDigitsMask & ~digits)) continue;
        SmartHintSolution& found = Found(HintSolution::hidden_pairs, zone.kind);
        DescribeHiddenGroup(found, notes, group, digits);
        found.InterestingNumbers = {first, second};
        for (int place : Bits(group))
          if (notes[place] & ~digits)
            found.CorrectedEdits.push_back({notes.Cell(place), notes[place] & digits});
        return &found;
      }
    }
    return nullptr;
  });
}

const SmartHintSolution* SmartHintProvider::HiddenTriples() {
  const Candidates& noted = Noted();
  return ZoneSearchGeneral([&](const Zone& zone) -> const SmartHintSolution* {
    const ZoneNotes notes(zone, noted);
    const HiddenTriple triple = FindHiddenTriple(notes, noted.places[zone.number]);
    if (!triple.group) return nullptr;
    SmartHintSolution& found = Found(HintSolution::hidden_triples, zone.kind);
    DescribeHiddenGroup(found, notes, triple.group, triple.digits);
    for (int place : Bits(triple.group))
      found.CorrectedEdits.push_back({notes.Cell(place), notes[place] & triple.digits});
    // List the digits that the first two cells have in common, then those of the first and third cell, then
    // those of the second and third.
    const std::vector<int>& edits = found.AllEdits;
    int listed = 0;
    for (int shared : {edits[0] & edits[1], edits[0] & edits[2], edits[1] & edits[2]}) {
      for (int digit : Bits(shared & triple.digits & ~listed)) found.InterestingNumbers.push_back(digit);
      listed |= shared;
    }
    return &found;
  });
}

}  // namespace game
