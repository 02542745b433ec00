// A set of cells of the 9×9 board by their flat index (row × 9 + column), walked in ascending order.
#pragma once

#include <bit>
#include <cstdint>

namespace game {

class CellSet {
 public:
  constexpr CellSet() = default;
  static constexpr CellSet Of(int cell) {
    return cell < 64 ? CellSet(std::uint64_t{1} << cell, 0) : CellSet(0, std::uint64_t{1} << (cell - 64));
  }

  // All that `holds` says yes to.
  template <class Predicate>
  static constexpr CellSet Where(const Predicate& holds) {
    CellSet set;
    for (int cell = 0; cell < 64; ++cell) set._low |= std::uint64_t{holds(cell)} << cell;
    for (int cell = 64; cell < 81; ++cell) set._high |= std::uint64_t{holds(cell)} << (cell - 64);
    return set;
  }

  constexpr bool Any() const { return (_low | _high) != 0; }
  constexpr bool IsSingle() const { return Any() && *this == Of(First()); }
  constexpr bool Has(int cell) const { return ((cell < 64 ? _low >> cell : _high >> (cell - 64)) & 1) != 0; }
  // Only of a set that has any.
  constexpr int First() const { return _low ? std::countr_zero(_low) : 64 + std::countr_zero(_high); }

  constexpr CellSet operator&(CellSet other) const { return {_low & other._low, _high & other._high}; }
  constexpr CellSet operator|(CellSet other) const { return {_low | other._low, _high | other._high}; }
  // Without the cells of the other.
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
  constexpr explicit Iterator(CellSet rest) : _rest(rest) {}
  constexpr int operator*() const { return _rest.First(); }
  constexpr Iterator& operator++() {
    if (_rest._low)
      _rest._low &= _rest._low - 1;
    else
      _rest._high &= _rest._high - 1;
    return *this;
  }
  constexpr bool operator==(const Iterator&) const = default;

 private:
  CellSet _rest;
};

constexpr CellSet::Iterator CellSet::begin() const {
  return Iterator(*this);
}
constexpr CellSet::Iterator CellSet::end() const {
  return Iterator(CellSet());
}

}  // namespace game
