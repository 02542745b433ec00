#include "base/vdr/hash_value.h"

#include <array>

#include "base/text.h"

namespace base {

namespace {
using HashState = std::array<std::uint32_t, 3>;
constexpr std::size_t UnitsPerRound = 12;
constexpr std::size_t ByteReservedForLength = 8;

// Subtracts the other two words from each word in turn, then XORs it with a shifted copy of one of them.
void MixHashState(HashState& state) {
  auto& [a, b, c] = state;
  static constexpr int Shifts[3][3] = {{13, 8, 13}, {12, 16, 5}, {3, 10, 15}};
  for (const auto& [shiftA, shiftB, shiftC] : Shifts) {
    a = (a - b - c) ^ (c >> shiftA);
    b = (b - c - a) ^ (a << shiftB);
    c = (c - a - b) ^ (b >> shiftC);
  }
}

void AddUnit(HashState& state, char16_t unit, std::size_t byteIndex) {
  state[byteIndex / 4] += static_cast<std::uint32_t>(unit) << (byteIndex % 4 * 8);
}

// This is Bob Jenkins's hash function lookup2, applied to UTF-16 code units. Each round adds twelve units to
// the three words of the state: four units to each word, shifted by 0, 8, 16 and 24 bits. A unit above 255
// also changes the bits of the next one. In the last round, the lowest byte of the third word is reserved for
// the length.
std::uint32_t CalculateLookup2Hash(std::u16string_view units) {
  HashState state{0x9E3779B9, 0x9E3779B9, 0};
  std::u16string_view remainingUnits = units;
  while (remainingUnits.size() >= UnitsPerRound) {
    for (std::size_t i = 0; i < UnitsPerRound; ++i) AddUnit(state, remainingUnits[i], i);
    MixHashState(state);
    remainingUnits.remove_prefix(UnitsPerRound);
  }
  state[2] += static_cast<std::uint32_t>(units.size());
  for (std::size_t i = 0; i < remainingUnits.size(); ++i) {
    const bool mustSkipReservedByte = i >= ByteReservedForLength;
    AddUnit(state, remainingUnits[i], mustSkipReservedByte ? i + 1 : i);
  }
  MixHashState(state);
  return state[2];
}
}  // namespace

std::uint32_t HashValue(std::string_view name) {
  return CalculateLookup2Hash(ToUtf16(name));
}

}  // namespace base
