#include "tools/make-levels/fingerprint.h"

#include <array>

#include "tools/make-levels/grid.h"

// Each cell gets a hash value, called its colour. The colours stay the same if digits are exchanged, or if
// the board is rotated or reordered as described in the header. To calculate them, Refine() repeatedly
// combines each cell's colour with those of all cells in the same row, column and box, and with those of all
// cells that contain the same digit.

namespace make_levels {
namespace {

using Colours = std::array<std::uint64_t, 81>;

std::uint64_t Mix(std::uint64_t value) {
  value = (value ^ (value >> 30)) * 0xbf58476d1ce4e5b9;
  value = (value ^ (value >> 27)) * 0x94d049bb133111eb;
  return value ^ (value >> 31);
}

// Counts the rectangles that have this cell as a corner and equal digits in opposite corners. Rectangles that
// lie within one row or column of boxes are counted separately.
std::uint64_t FirstColour(const Level& level, int cell) {
  std::uint64_t colour = level.isGiven[cell];
  for (int other = 0; other < 81; ++other) {
    if (level.solution[other] != level.solution[cell]) continue;
    const int corner = cell / 9 * 9 + other % 9;
    const int opposite = other / 9 * 9 + cell % 9;
    if (level.solution[corner] != level.solution[opposite]) continue;
    const bool sharesBand = cell / 27 == other / 27;
    const bool sharesStack = cell % 9 / 3 == other % 9 / 3;
    colour += 0x100 << 8 * (sharesBand + sharesStack);
  }
  return colour;
}

Colours Refine(const Level& level, const Colours& colours) {
  std::array<std::uint64_t, 9> rows{}, columns{}, boxes{};
  std::array<std::uint64_t, 10> digits{};
  for (int cell = 0; cell < 81; ++cell) {
    const std::uint64_t mixed = Mix(colours[cell] + 1);
    rows[cell / 9] += mixed;
    columns[cell % 9] += mixed;
    boxes[BoxOf(cell)] += mixed;
    digits[level.solution[cell]] += mixed;
  }
  Colours refined;
  for (int cell = 0; cell < 81; ++cell)
    refined[cell] = Mix(colours[cell] + 2) + Mix(rows[cell / 9] + 3) + Mix(columns[cell % 9] + 3) +
                    Mix(boxes[BoxOf(cell)] + 4) + Mix(digits[level.solution[cell]] + 5);
  return refined;
}

}  // namespace

std::uint64_t Fingerprint(const Level& level) {
  Colours colours;
  for (int cell = 0; cell < 81; ++cell) colours[cell] = FirstColour(level, cell);
  for (int round = 0; round < 6; ++round) colours = Refine(level, colours);
  std::uint64_t sum = 0;
  for (std::uint64_t colour : colours) sum += Mix(colour);
  return sum;
}

}  // namespace make_levels
