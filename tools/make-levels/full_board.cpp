/*
 * Fills boards by randomised backtracking and divides boards into nine regions. The search reads
 * the region of each cell from a table, so it handles square boxes and irregular shapes alike.
 * Irregular regions begin as square boxes and change through exchanges of single cells. A solution
 * is built for one given set of regions, so the regions must be chosen first.
 */
#include "tools/make-levels/full_board.h"

#include <algorithm>
#include <bit>
#include <vector>

#include "tools/make-levels/grid.h"

namespace make_levels {
namespace {

using game::Digits;

// Fills a board recursively, always continuing with the cell that has the fewest possible digits.
class BoardFiller {
 public:
  BoardFiller(const Regions& regions, base::Random& random) : _regions(regions), _random(random) {}

  bool FillRemainingCells() {
    const int cell = FindCellWithFewestDigits();
    if (cell < 0) return true;
    // The budget covers the whole search, not one branch. Once it is used up, calls that still
    // find an empty cell fail at once, and the recursion unwinds.
    if (--_remainingSteps < 0) return false;
    unsigned untriedDigits = PossibleDigits(cell);
    while (untriedDigits != 0) {
      const unsigned digitBit = ChooseBit(untriedDigits);
      untriedDigits &= ~digitBit;
      // ToggleUsed flips bits, so the same call after a failed attempt restores the masks. Both
      // calls must use the same cell and digit.
      ToggleUsed(cell, digitBit);
      board[cell] = static_cast<std::uint8_t>(std::countr_zero(digitBit) + 1);
      if (FillRemainingCells()) return true;
      board[cell] = 0;
      ToggleUsed(cell, digitBit);
    }
    return false;
  }

  Digits board{};

 private:
  // In these bit masks, bit 0 stands for the digit 1.
  unsigned PossibleDigits(int cell) const {
    constexpr unsigned AllBits = 0b111111111;
    const unsigned usedDigits =
        _usedInRows[RowOf(cell)] | _usedInColumns[ColumnOf(cell)] | _usedInRegions[_regions[cell]];
    return AllBits & ~usedDigits;
  }
  void ToggleUsed(int cell, unsigned digitBit) {
    _usedInRows[RowOf(cell)] ^= digitBit;
    _usedInColumns[ColumnOf(cell)] ^= digitBit;
    _usedInRegions[_regions[cell]] ^= digitBit;
  }
  // Returns one of the set bits at random.
  unsigned ChooseBit(unsigned bits) {
    // Each pass clears the lowest set bit. With bits 0b10110 and two skips, 0b10000 is left, which
    // stands for the digit 5.
    for (int skipped = _random.Range(0, std::popcount(bits)); skipped > 0; --skipped) bits &= bits - 1;
    const unsigned lowestBit = bits & -bits;
    return lowestBit;
  }
  int FindCellWithFewestDigits() const {
    int cellWithFewest = -1;
    int fewestDigits = 10;
    // A cell with one digit is forced and a cell with none is a dead end, so the scan needn't look
    // any further.
    for (int cell = 0; cell < 81 && fewestDigits > 1; ++cell) {
      if (board[cell] != 0) continue;
      const int digitCount = std::popcount(PossibleDigits(cell));
      if (digitCount < fewestDigits) {
        fewestDigits = digitCount;
        cellWithFewest = cell;
      }
    }
    return cellWithFewest;
  }

  const Regions& _regions;
  base::Random& _random;
  std::array<unsigned, 9> _usedInRows{}, _usedInColumns{}, _usedInRegions{};
  int _remainingSteps = 5000;
};

}  // namespace

Regions CreateSquareBoxes() {
  Regions boxes;
  for (int cell = 0; cell < 81; ++cell) boxes[cell] = static_cast<std::uint8_t>(BoxOf(cell));
  return boxes;
}

// Starts with square boxes, then repeatedly exchanges cells between neighbouring regions, as long as both
// stay connected.
Regions CreateRandomRegions(base::Random& random) {
  constexpr int RequiredExchanges = 60;
  Regions regions = CreateSquareBoxes();
  const auto isRegionConnected = [&](int region) {
    return IsConnected([&](int cell) { return regions[cell] == region; });
  };
  const auto touchesRegion = [&](int cell, int region) {
    return std::ranges::any_of(Neighbours(cell), [&](int neighbour) { return regions[neighbour] == region; });
  };
  int exchanges = 0;
  while (exchanges < RequiredExchanges) {
    const int firstCell = random.Range(0, 81);
    const int secondCell = random.Range(0, 81);
    const int firstRegion = regions[firstCell];
    const int secondRegion = regions[secondCell];
    if (firstRegion == secondRegion) continue;
    if (!touchesRegion(firstCell, secondRegion) || !touchesRegion(secondCell, firstRegion)) continue;
    // An exchange keeps each region at nine cells.
    std::swap(regions[firstCell], regions[secondCell]);
    // The test above may have counted the exchanged cells themselves as contact, so both regions
    // are checked again afterwards. The other regions haven't changed.
    if (isRegionConnected(firstRegion) && isRegionConnected(secondRegion))
      ++exchanges;
    else
      std::swap(regions[firstCell], regions[secondCell]);
  }
  return regions;
}

std::optional<Digits> CreateRandomSolution(const Regions& regions, base::Random& random) {
  BoardFiller filler(regions, random);
  if (!filler.FillRemainingCells()) return std::nullopt;
  return filler.board;
}

}  // namespace make_levels
