// Small sets as the bits of a number: the digits of a cell, or the places of a zone.
#pragma once

#include <array>
#include <bit>
#include <cstdint>

namespace game {

// A table, because not every processor that we build for counts bits by itself.
inline constexpr std::array<std::uint8_t, 1 << 10> BitCounts = [] {
  std::array<std::uint8_t, 1 << 10> counts{};
  for (unsigned mask = 0; mask < counts.size(); ++mask)
    counts[mask] = static_cast<std::uint8_t>(std::popcount(mask));
  return counts;
}();
inline int CountBits(int mask) {
  return BitCounts[mask];
}
inline int LowestBit(int mask) {
  return std::countr_zero(static_cast<unsigned>(mask));
}
// The set bits that lie above the given one.
inline int Above(int mask, int bit) {
  return mask & -(2 << bit);
}

// for (int digit : Bits(mask)), lowest first.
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
