#include "tools/make-levels/fingerprint.h"

#include <array>

#include "tools/make-levels/grid.h"

// Each cell gets a hash value that doesn't depend on its position or digit, but only on whether it is a given
// and how it is related to other cells. If the board is rotated or its digits are exchanged, the hashes move
// with their cells. The fingerprint adds them up, so it stays the same.
//
// To calculate the hashes, CombineWithRelatedCells() is called several times. It combines each cell's hash
// with those of its row, column and box, and of all cells with the same digit.

namespace make_levels {
namespace {

using CellHashes = std::array<std::uint64_t, 81>;

std::uint64_t MixBits(std::uint64_t value) {
  value = (value ^ (value >> 30)) * 0xbf58476d1ce4e5b9;
  value = (value ^ (value >> 27)) * 0x94d049bb133111eb;
  return value ^ (value >> 31);
}

// Returns the initial hash of a cell. It depends on whether the cell is a given, and on a number of
// rectangles: those that have the cell as a corner, and equal digits in diagonally opposite corners. This
// number stays the same if the board is rotated or if its digits are exchanged.
std::uint64_t HashInvariantProperties(const Level& level, int cell) {
  std::array<std::uint64_t, 3> rectangleCounts{};
  for (int oppositeCell = 0; oppositeCell < 81; ++oppositeCell) {
    if (level.solution[oppositeCell] != level.solution[cell]) continue;
    const int thirdCorner = RowOf(cell) * 9 + ColumnOf(oppositeCell);
    const int fourthCorner = RowOf(oppositeCell) * 9 + ColumnOf(cell);
    if (level.solution[thirdCorner] != level.solution[fourthCorner]) continue;
    const bool isInOneRowOfBoxes = RowOf(cell) / 3 == RowOf(oppositeCell) / 3;
    const bool isInOneColumnOfBoxes = ColumnOf(cell) / 3 == ColumnOf(oppositeCell) / 3;
    const int commonLinesOfBoxes = isInOneRowOfBoxes + isInOneColumnOfBoxes;
    ++rectangleCounts[commonLinesOfBoxes];
  }
  return level.isGiven[cell] + (rectangleCounts[0] << 8) + (rectangleCounts[1] << 16) +
         (rectangleCounts[2] << 24);
}

CellHashes CombineWithRelatedCells(const Level& level, const CellHashes& hashes) {
  // These constants ensure that a cell's row, box and digit have different effects. A rotation turns rows
  // into columns and must not change the hashes, so both use the same constant.
  constexpr std::uint64_t SummandSalt = 1, CellSalt = 2, RowOrColumnSalt = 3, BoxSalt = 4, DigitSalt = 5;
  std::array<std::uint64_t, 9> rows{}, columns{}, boxes{};
  std::array<std::uint64_t, 10> digits{};
  for (int cell = 0; cell < 81; ++cell) {
    const std::uint64_t mixedHash = MixBits(hashes[cell] + SummandSalt);
    rows[RowOf(cell)] += mixedHash;
    columns[ColumnOf(cell)] += mixedHash;
    boxes[BoxOf(cell)] += mixedHash;
    digits[level.solution[cell]] += mixedHash;
  }
  CellHashes combined;
  for (int cell = 0; cell < 81; ++cell)
    combined[cell] = MixBits(hashes[cell] + CellSalt) + MixBits(rows[RowOf(cell)] + RowOrColumnSalt) +
                     MixBits(columns[ColumnOf(cell)] + RowOrColumnSalt) +
                     MixBits(boxes[BoxOf(cell)] + BoxSalt) +
                     MixBits(digits[level.solution[cell]] + DigitSalt);
  return combined;
}

}  // namespace

std::uint64_t CalculateInvariantFingerprint(const Level& level) {
  constexpr int MixingRounds = 6;
  CellHashes hashes;
  for (int cell = 0; cell < 81; ++cell) hashes[cell] = HashInvariantProperties(level, cell);
  for (int round = 0; round < MixingRounds; ++round) hashes = CombineWithRelatedCells(level, hashes);
  std::uint64_t fingerprint = 0;
  for (const std::uint64_t hash : hashes) fingerprint += MixBits(hash);
  return fingerprint;
}

}  // namespace make_levels
