#include "tools/make-levels/fingerprint.h"

#include <array>

#include "tools/make-levels/grid.h"

// Each cell gets a hash value, called its colour. To calculate it, CombineWithNeighbours() is called several
// times. It combines each cell's colour with those of its row, column and box, and of all cells with the same
// digit.

namespace make_levels {
namespace {

using Colours = std::array<std::uint64_t, 81>;

std::uint64_t MixBits(std::uint64_t value) {
  value = (value ^ (value >> 30)) * 0xbf58476d1ce4e5b9;
  value = (value ^ (value >> 27)) * 0x94d049bb133111eb;
  return value ^ (value >> 31);
}

// Returns the initial colour (hash value) of a cell. It depends on whether the cell is a given, and on how
// many rectangles have the cell as a corner and equal digits in opposite corners.
std::uint64_t CalculateFirstColour(const Level& level, int cell) {
  std::uint64_t colour = level.isGiven[cell];
  for (int opposite = 0; opposite < 81; ++opposite) {
    if (level.solution[opposite] != level.solution[cell]) continue;
    const int thirdCorner = RowOf(cell) * 9 + ColumnOf(opposite);
    const int fourthCorner = RowOf(opposite) * 9 + ColumnOf(cell);
    if (level.solution[thirdCorner] != level.solution[fourthCorner]) continue;
    const bool isInOneRowOfBoxes = RowOf(cell) / 3 == RowOf(opposite) / 3;
    const bool isInOneColumnOfBoxes = ColumnOf(cell) / 3 == ColumnOf(opposite) / 3;
    // Each kind of rectangle is counted in its own byte.
    colour += 0x100 << 8 * (isInOneRowOfBoxes + isInOneColumnOfBoxes);
  }
  return colour;
}

Colours CombineWithNeighbours(const Level& level, const Colours& colours) {
  // The added constants ensure that a cell's row, box and digit have different effects. Rows and columns use
  // the same one, because a rotation exchanges them.
  std::array<std::uint64_t, 9> rows{}, columns{}, boxes{};
  std::array<std::uint64_t, 10> digits{};
  for (int cell = 0; cell < 81; ++cell) {
    const std::uint64_t mixedColour = MixBits(colours[cell] + 1);
    rows[RowOf(cell)] += mixedColour;
    columns[ColumnOf(cell)] += mixedColour;
    boxes[BoxOf(cell)] += mixedColour;
    digits[level.solution[cell]] += mixedColour;
  }
  Colours combined;
  for (int cell = 0; cell < 81; ++cell)
    combined[cell] = MixBits(colours[cell] + 2) + MixBits(rows[RowOf(cell)] + 3) +
                     MixBits(columns[ColumnOf(cell)] + 3) + MixBits(boxes[BoxOf(cell)] + 4) +
                     MixBits(digits[level.solution[cell]] + 5);
  return combined;
}

}  // namespace

std::uint64_t CalculateFingerprint(const Level& level) {
  Colours colours;
  for (int cell = 0; cell < 81; ++cell) colours[cell] = CalculateFirstColour(level, cell);
  constexpr int Rounds = 6;
  for (int round = 0; round < Rounds; ++round) colours = CombineWithNeighbours(level, colours);
  std::uint64_t fingerprint = 0;
  for (std::uint64_t colour : colours) fingerprint += MixBits(colour);
  return fingerprint;
}

}  // namespace make_levels
