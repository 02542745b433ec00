// Small sets stored as the bits of a number, for example the digits of a cell or positions in a zone.
#pragma once

#include <array>
#include <bit>
#include <cstdint>

namespace game {

// The number of set bits in each mask. We use a table, because some supported processors have no instruction
// for this.
inline constexpr std::array<std::uint8_t, 1 << 10> BitCountOfMask = [] {
  std::array<std::uint8_t, 1 << 10> bitCounts{};
  for (unsigned mask = 0; mask < bitCounts.size(); ++mask)
    bitCounts[mask] = static_cast<std::uint8_t>(std::popcount(mask));
  return bitCounts;
}();
inline int CountBits(int mask) {
  return BitCountOfMask[mask];
}
inline int LowestBit(int mask) {
  return std::countr_zero(static_cast<unsigned>(mask));
}
// Returns the bits of `mask` above bit number `bit`.
inline int BitsAbove(int mask, int bit) {
  return mask & -(2 << bit);
}

// Iterates over the indices of the set bits, lowest first: for (int digit : Bits(mask)).
class Bits {
 public:
  explicit Bits(int mask) : _remaining(static_cast<unsigned>(mask)) {}
  Bits begin() const { return *this; }
  Bits end() const { return Bits(0); }
  int operator*() const { return std::countr_zero(_remaining); }
  Bits& operator++() {
    _remaining &= _remaining - 1;
    return *this;
  }
  bool operator==(const Bits&) const = default;

 private:
  unsigned _remaining;
};

}  // namespace game
