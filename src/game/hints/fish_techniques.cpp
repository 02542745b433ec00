// X-wing and swordfish. In an X-wing, a digit has only two possible positions in each of two parallel lines,
// and they are the same in both. One line must contain it at the first position, the other at the second. So
// the digit can be removed from the rest of the two crossing lines. A swordfish is the same with three lines
// in each direction.
#include <optional>

#include "game/hints/bits.h"
#include "game/hints/smart_hint_helper.h"
#include "game/hints/smart_hint_provider.h"

namespace game {
namespace {

void DescribeFish(SmartHintSolution& found, const Candidates& noted, std::span<const int> pattern) {
  for (int cell : pattern) {
    found.InterestingCells.push_back(SmartHintHelper::IndexToCoord(cell));
    found.AllEdits.push_back(SmartHintHelper::RemoveEdit(noted.masks[cell], found.Num));
  }
}

// Makes the hint remove its digit from the notes of these cells.
void Clear(SmartHintSolution& found, const Candidates& noted, CellSet cells) {
  for (int cell : cells)
    if (SmartHintHelper::HasEdit(noted.masks[cell], found.Num))
      found.CorrectedEdits.push_back({cell, SmartHintHelper::RemoveEdit(noted.masks[cell], found.Num)});
}

ZoneType CrossingKind(ZoneType line) {
  return line == ZoneType::ROW ? ZoneType::COL : ZoneType::ROW;
}

// The positions at which a digit is noted in each row and column. Bit p stands for the cell at position p.
struct DigitLines {
  DigitLines(const Candidates& noted, int digit) {
    for (int id = 0; id < GridSize; ++id) {
      rows[id] = noted.places[grid.Get(ZoneType::ROW, id).number][digit];
      columns[id] = noted.places[grid.Get(ZoneType::COL, id).number][digit];
    }
  }
  std::array<int, GridSize> rows{};
  std::array<int, GridSize> columns{};
};

struct Rectangle {
  int top, left, right, bottom;

  std::array<int, 4> Corners() const {
    return {GridSize * top + left, GridSize * top + right, GridSize * bottom + left,
            GridSize * bottom + right};
  }
  // Returns ROW if the digit is noted only at the corners in the two rows, but also elsewhere in the two
  // columns. Returns COL in the opposite case, and NONE in all others.
  ZoneType BaseKind(const DigitLines& lines) const {
    const bool isAloneInRows = CountBits(lines.rows[top] | lines.rows[bottom]) == 2;
    const bool isAloneInColumns = CountBits(lines.columns[left] | lines.columns[right]) == 2;
    if (isAloneInRows == isAloneInColumns) return ZoneType::NONE;
    return isAloneInRows ? ZoneType::ROW : ZoneType::COL;
  }
};

std::optional<Rectangle> FindXWing(const DigitLines& lines) {
  for (int top = 0; top < GridSize; ++top)
    for (int left : Bits(lines.rows[top]))
      for (int right : Bits(Above(lines.rows[top], left)))
        for (int bottom : Bits(Above(lines.columns[left] & lines.columns[right], top)))
          if (const Rectangle found{top, left, right, bottom}; found.BaseKind(lines) != ZoneType::NONE)
            return found;
  return std::nullopt;
}

// All combinations of three of the nine lines, in ascending order.
constexpr std::array<std::array<int, 3>, 84> LineTriples = [] {
  std::array<std::array<int, 3>, 84> triples{};
  int count = 0;
  for (int i = 0; i < GridSize; ++i)
    for (int j = i + 1; j < GridSize; ++j)
      for (int k = j + 1; k < GridSize; ++k) triples[count++] = {i, j, k};
  return triples;
}();

void DescribeSwordfish(SmartHintSolution& found, const Candidates& noted, std::array<int, 3> baseLines) {
  std::vector<int> pattern;
  CellSet kept;
  for (int line : baseLines) {
    const Zone& zone = grid.Get(found.Zone, line);
    for (int place : Bits(noted.places[zone.number][found.Num])) {
      pattern.push_back(zone.cells[place]);
      kept |= CellSet::Of(pattern.back());
    }
  }
  DescribeFish(found, noted, pattern);
  CellSet covered;
  for (int cell : pattern) {
    if (covered.Has(cell)) continue;
    const CellSet cover = grid.Around(cell, CrossingKind(found.Zone)).set;
    Clear(found, noted, cover - kept);
    covered |= cover;
  }
}

}  // namespace

const SmartHintSolution* SmartHintProvider::XWing() {
  const Candidates& noted = Noted();
  for (int digit = 1; digit <= GridSize; ++digit) {
    const DigitLines lines(noted, digit);
    const std::optional<Rectangle> rectangle = FindXWing(lines);
    if (!rectangle) continue;
    const ZoneType base = rectangle->BaseKind(lines);
    const ZoneType cover = CrossingKind(base);
    const std::array<int, 4> corners = rectangle->Corners();
    SmartHintSolution& found = Found(HintSolution::x_wing, base, digit);
    DescribeFish(found, noted, corners);
    CellSet cleared = grid.Around(corners.front(), cover).set | grid.Around(corners.back(), cover).set;
    for (int corner : corners) cleared -= CellSet::Of(corner);
    Clear(found, noted, cleared);
    return &found;
  }
  return nullptr;
}

const SmartHintSolution* SmartHintProvider::Swordfish() {
  const Candidates& noted = Noted();
  for (ZoneType base : {ZoneType::COL, ZoneType::ROW}) {
    const auto places = [&](int line, int digit) {
      return int{noted.places[grid.Get(base, line).number][digit]};
    };
    std::array<int, GridSize> twice{};  // for each line, the digits that are noted in exactly two cells
    for (int line = 0; line < GridSize; ++line)
      for (int digit = 1; digit <= GridSize; ++digit)
        if (CountBits(places(line, digit)) == 2) twice[line] |= 1 << digit;

    for (const auto& [i, j, k] : LineTriples) {
      for (int digit : Bits(twice[i] & twice[j] & twice[k])) {
        // Only accept the simple pattern, in which each crossing line contains exactly two of the six cells.
        if ((places(i, digit) ^ places(j, digit)) != places(k, digit)) continue;
        SmartHintSolution& found = Found(HintSolution::swordfish, base, digit);
        DescribeSwordfish(found, noted, {i, j, k});
        if (!found.CorrectedEdits.empty()) return &found;
      }
    }
  }
  return nullptr;
}

}  // namespace game
