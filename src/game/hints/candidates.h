// The digits that each cell may hold, and the same read from the zones: where in a zone a digit may go.
// With the second a pattern of cells is a matter of comparing nine-bit numbers.
#pragma once

#include <array>
#include <bit>
#include <cstdint>

#include "game/hints/grid.h"

namespace game {

struct Candidates {
  using Places = std::array<std::uint16_t, GridSize + 1>;

  std::array<int, GridCells> masks{};         // bit d for digit d
  std::array<Places, 3 * GridSize> places{};  // [zone number][digit]: bit p for the zone's p-th cell

  // After the masks were written.
  void ReadPlaces();
};

inline int CountBits(int mask) {
  return std::popcount(static_cast<unsigned>(mask));
}
inline int LowestBit(int mask) {
  return std::countr_zero(static_cast<unsigned>(mask));
}
// The set bits that lie above the given one.
inline int Above(int mask, int bit) {
  return mask & -(2 << bit);
}

// The set bits of a small mask, lowest first: digits of a cell or places of a zone.
class Bits {
 public:
  explicit Bits(int mask) : _rest(static_cast<unsigned>(mask)) {}
  Bits begin() const { return *this; }
  Bits end() const { return Bits(0); }
  int operator*() const { return std::countr_zero(_rest); }
  Bits& operator++() {
    _rest &= _rest - 1;
    return *this;
  }
  bool operator==(const Bits&) const = default;

 private:
  unsigned _rest;
};

}  // namespace game
