// Groups of two or three cells of a zone that keep as many digits to themselves. An obvious group notes
// nothing else, so its digits leave the rest of the zone. A hidden group is the only place for its digits,
// so all others leave the group.
#include "game/hints/bits.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_provider.h"
#include "game/hints/zone_search.h"

namespace game {
namespace {

// The notes of a zone's cells, by their place in the zone. A group is a set of places.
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

// The first two cells that note the same two digits, which others note too.
int FindObviousPair(const ZoneNotes& notes) {
  const int pairs = notes.PlacesWithCount(2, 2);
  for (int first : Bits(pairs))
    for (int second : Bits(Above(pairs, first)))
      if (const int group = 1 << first | 1 << second;
          notes[first] == notes[second] && notes.AnyHolds(Others(group), notes[first]))
        return group;
  return 0;
}

// The first three cells that note three digits, each of them at least twice, which others note too.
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

// Whether the first group comes before the second when their places are compared one by one.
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

// Any two cells of the group have to share a note, and one has to hold something to remove.
bool IsHiddenTriple(const ZoneNotes& notes, HiddenTriple triple) {
  for (int first : Bits(triple.group))
    for (int second : Bits(Above(triple.group, first)))
      if (!(notes[first] & notes[second])) return false;
  return notes.AnyHolds(triple.group, AllDigitsMask & ~triple.digits);
}

// Three digits name their cells, which is quicker than to try all cells. Of several triples the one with
// the first cells wins, then the one with the lowest digits. Cells with two notes take no part.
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
    // The digits in the order in which two cells are seen to share them.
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
