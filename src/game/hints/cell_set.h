// A set of cells of a 9 × 9 board. Cells are identified by row × 9 + column.
#pragma once

#include <bit>
#include <cstdint>

namespace game {

// Stores one bit per cell in two words. The unused upper bits of `_high` must stay 0, because
// Any(), comparison and iteration look at the whole word.
class CellSet {
 public:
  constexpr CellSet() = default;
  static constexpr CellSet Of(int cell) {
    // `cell` must be from 0 to 80. For example, cell 70 becomes bit 6 of the high word.
    return cell < 64 ? CellSet(std::uint64_t{1} << cell, 0) : CellSet(0, std::uint64_t{1} << (cell - 64));
  }

  // Returns all cells for which `isIncluded` returns true.
  template <class Predicate>
  static constexpr CellSet Where(const Predicate& isIncluded) {
    CellSet set;
    // `isIncluded` must return a bool. The braces reject an int, which could set several bits at
    // once.
    for (int cell = 0; cell < 64; ++cell) set._low |= std::uint64_t{isIncluded(cell)} << cell;
    for (int cell = 64; cell < 81; ++cell) set._high |= std::uint64_t{isIncluded(cell)} << (cell - 64);
    return set;
  }

  constexpr bool Any() const { return (_low | _high) != 0; }
  // Rebuilds a set from the lowest cell alone, which differs from this one if there is a second
  // cell.
  constexpr bool IsSingle() const { return Any() && *this == Of(First()); }
  constexpr bool Has(int cell) const { return ((cell < 64 ? _low >> cell : _high >> (cell - 64)) & 1) != 0; }
  // The set must not be empty.
  constexpr int First() const { return _low ? std::countr_zero(_low) : 64 + std::countr_zero(_high); }

  constexpr CellSet operator&(CellSet other) const { return {_low & other._low, _high & other._high}; }
  constexpr CellSet operator|(CellSet other) const { return {_low | other._low, _high | other._high}; }
  // Returns the cells of this set that aren't in `other`.
  constexpr CellSet operator-(CellSet other) const { return {_low & ~other._low, _high & ~other._high}; }
  constexpr CellSet& operator|=(CellSet other) { return *this = *this | other; }
  constexpr CellSet& operator-=(CellSet other) { return *this = *this - other; }
  constexpr bool operator==(const CellSet&) const = default;

  class Iterator;
  constexpr Iterator begin() const;
  constexpr Iterator end() const;

 private:
  constexpr CellSet(std::uint64_t low, std::uint64_t high) : _low(low), _high(high) {}

  std::uint64_t _low = 0;   // cells 0 to 63
  std::uint64_t _high = 0;  // cells 64 to 80
};

class CellSet::Iterator {
 public:
  constexpr explicit Iterator(CellSet remaining) : _remaining(remaining) {}
  constexpr int operator*() const { return _remaining.First(); }
  constexpr Iterator& operator++() {
    // Clears the lowest set bit, for example 0b1100 becomes 0b1000. The high word's turn comes
    // when the low word is empty, so cells come in ascending order.
    if (_remaining._low)
      _remaining._low &= _remaining._low - 1;
    else
      _remaining._high &= _remaining._high - 1;
    return *this;
  }
  constexpr bool operator==(const Iterator&) const = default;

 private:
  // A copy, so a loop isn't affected if its body changes the original set.
  CellSet _remaining;
};

constexpr CellSet::Iterator CellSet::begin() const {
  return Iterator(*this);
}
constexpr CellSet::Iterator CellSet::end() const {
  // Iteration ends when no cells remain, so the end is an iterator over the empty set.
  return Iterator(CellSet());
}

}  // namespace game
