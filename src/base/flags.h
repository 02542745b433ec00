// Functions for enums whose values are bit flags.
#pragma once

#include <bit>
#include <cstdint>

namespace base {

// Returns true if `value` contains at least one of the bits in `flag`.
template <class Flags>
constexpr bool HasFlag(Flags value, Flags flag) {
  return (static_cast<std::uint64_t>(value) & static_cast<std::uint64_t>(flag)) != 0;
}

// Returns true if `value` contains all of the bits in `flag`.
template <class Flags>
constexpr bool HasFlagFast(Flags value, Flags flag) {
  return (~static_cast<std::uint64_t>(value) & static_cast<std::uint64_t>(flag)) == 0;
}

// Counts how many of the lowest `bitCount` bits are set.
template <class Flags>
constexpr int CountBits(Flags value, int bitCount) {
  if (bitCount <= 0) return 0;
  return std::popcount(static_cast<std::uint64_t>(value) << (bitCount < 64 ? 64 - bitCount : 0));
}

}  // namespace base
