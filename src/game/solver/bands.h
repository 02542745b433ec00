// `Bands` is a set of cells of a 9 × 9 board that fits into one vector register. `CellsOfThreeDigits`
// contains three such sets.
#pragma once

#include <cstdint>

namespace game::solver {

// Each lane of the register contains a band, which is three rows of the board. The fourth lane isn't used.
// Each row has ten bits: nine cells and a spare bit, so that additions and subtractions in one row don't
// change the next. These are the bits of a band:
//
//    0  1  2 |  3  4  5 |  6  7  8 |  9 is spare
//   10 11 12 | 13 14 15 | 16 17 18 | 19 is spare
//   20 21 22 | 23 24 25 | 26 27 28 | 29 is spare
using Bands = std::uint32_t __attribute__((vector_size(16)));

inline constexpr int BitsPerRow = 10;
inline constexpr std::uint32_t FirstColumn = 1 | 1 << 10 | 1 << 20;
inline constexpr std::uint32_t AllCells = FirstColumn * 0b111111111;
inline constexpr std::uint32_t SpareBits = FirstColumn << 9;
inline constexpr std::uint32_t BoxStarts = FirstColumn * 0b001001001;  // the first column of each box
inline constexpr std::uint32_t OneRow = 0b111111111;
inline constexpr std::uint32_t BoxStartsInOneRow = 0b001001001;
inline constexpr Bands FullBoard{AllCells, AllCells, AllCells, 0};

inline bool IsEmpty(Bands bands) {
  using Halves = std::uint64_t __attribute__((vector_size(16)));
  const Halves halves = reinterpret_cast<Halves>(bands);
  return (halves[0] | halves[1]) == 0;
}

// Sets of cells for three digits, which are processed together. The right operand of an operator can also be
// a single value for all three.
struct CellsOfThreeDigits {
  Bands ofDigit[3];
};
template <class Operation>
inline CellsOfThreeDigits CombineSets(Operation operation) {
  return {operation(0), operation(1), operation(2)};
}
inline CellsOfThreeDigits operator&(const CellsOfThreeDigits& a, const CellsOfThreeDigits& b) {
  return CombineSets([&](int i) { return a.ofDigit[i] & b.ofDigit[i]; });
}
inline CellsOfThreeDigits operator|(const CellsOfThreeDigits& a, const CellsOfThreeDigits& b) {
  return CombineSets([&](int i) { return a.ofDigit[i] | b.ofDigit[i]; });
}
inline CellsOfThreeDigits operator+(const CellsOfThreeDigits& a, const CellsOfThreeDigits& b) {
  return CombineSets([&](int i) { return a.ofDigit[i] + b.ofDigit[i]; });
}
inline CellsOfThreeDigits operator-(const CellsOfThreeDigits& a, const CellsOfThreeDigits& b) {
  return CombineSets([&](int i) { return a.ofDigit[i] - b.ofDigit[i]; });
}
template <class Value>
inline CellsOfThreeDigits operator&(const CellsOfThreeDigits& a, Value b) {
  return CombineSets([&](int i) { return a.ofDigit[i] & b; });
}
template <class Value>
inline CellsOfThreeDigits operator|(const CellsOfThreeDigits& a, Value b) {
  return CombineSets([&](int i) { return a.ofDigit[i] | b; });
}
template <class Value>
inline CellsOfThreeDigits operator+(const CellsOfThreeDigits& a, Value b) {
  return CombineSets([&](int i) { return a.ofDigit[i] + b; });
}
template <class Value>
inline CellsOfThreeDigits operator-(const CellsOfThreeDigits& a, Value b) {
  return CombineSets([&](int i) { return a.ofDigit[i] - b; });
}
inline CellsOfThreeDigits operator~(const CellsOfThreeDigits& a) {
  return CombineSets([&](int i) { return ~a.ofDigit[i]; });
}
inline CellsOfThreeDigits operator<<(const CellsOfThreeDigits& a, int bitCount) {
  return CombineSets([&](int i) { return a.ofDigit[i] << bitCount; });
}
inline CellsOfThreeDigits operator>>(const CellsOfThreeDigits& a, int bitCount) {
  return CombineSets([&](int i) { return a.ofDigit[i] >> bitCount; });
}

// Replace each band with the next or the previous one. The first band follows the last.
inline CellsOfThreeDigits NextBand(const CellsOfThreeDigits& a) {
  return CombineSets([&](int i) { return __builtin_shufflevector(a.ofDigit[i], a.ofDigit[i], 1, 2, 0, 3); });
}
inline CellsOfThreeDigits PreviousBand(const CellsOfThreeDigits& a) {
  return CombineSets([&](int i) { return __builtin_shufflevector(a.ofDigit[i], a.ofDigit[i], 2, 0, 1, 3); });
}

// Returns all cells of the rows that contain at least one of `cells`.
inline CellsOfThreeDigits FillRowsWithCells(const CellsOfThreeDigits& cells) {
  const CellsOfThreeDigits rows = (cells + AllCells) & SpareBits;
  return rows - (rows >> 9);
}

// Removes the leftmost cell of each row. The result is only correct if no row is empty.
inline CellsOfThreeDigits RemoveFirstInEachRow(const CellsOfThreeDigits& cells) {
  return cells & (cells - FirstColumn);
}

// Copies the first row of each band to the other two rows, which must be empty.
inline CellsOfThreeDigits CopyToAllRows(const CellsOfThreeDigits& firstRows) {
  return firstRows | firstRows << BitsPerRow | firstRows << 2 * BitsPerRow;
}

// Extends each cell to the width of a box. The cells must be in the first column of a box.
inline CellsOfThreeDigits FillWidthOfBox(const CellsOfThreeDigits& leftCells) {
  return (leftCells << 3) - leftCells;
}

}  // namespace game::solver
