#include "base/vdr/hash_value.h"

#include <array>

#include "base/text.h"

namespace base {

namespace {
using Words = std::array<std::uint32_t, 3>;
constexpr std::size_t UnitsPerRound = 12;
constexpr std::size_t LengthByte = 8;

// Subtracts the other two words from each word in turn, then XORs it with a shifted copy of one of them.
void MixWords(Words& words) {
  auto& [a, b, c] = words;
  static constexpr int Shifts[3][3] = {{13, 8, 13}, {12, 16, 5}, {3, 10, 15}};
  for (const auto& [shiftA, shiftB, shiftC] : Shifts) {
    a = (a - b - c) ^ (c >> shiftA);
    b = (b - c - a) ^ (a << shiftB);
    c = (c - a - b) ^ (b >> shiftC);
  }
}

void AddUnit(Words& words, char16_t unit, std::size_t byteIndex) {
  words[byteIndex / 4] += static_cast<std::uint32_t>(unit) << (byteIndex % 4 * 8);
}
}  // namespace

// This is Bob Jenkins's hash function lookup2, applied to the UTF-16 code units of the name. Each round adds
// twelve units to the three words: four units to each word, shifted by 0, 8, 16 and 24 bits. A unit above 255
// also changes the bits of the next one. In the last round, the lowest byte of the third word is reserved for
// the length.
std::uint32_t HashValue(std::string_view name) {
  const std::u16string units = ToUtf16(name);
  Words words{0x9E3779B9, 0x9E3779B9, 0};
  std::u16string_view remainingUnits = units;
  while (remainingUnits.size() >= UnitsPerRound) {
    for (std::size_t i = 0; i < UnitsPerRound; ++i) AddUnit(words, remainingUnits[i], i);
    MixWords(words);
    remainingUnits.remove_prefix(UnitsPerRound);
  }
  words[2] += static_cast<std::uint32_t>(units.size());
  for (std::size_t i = 0; i < remainingUnits.size(); ++i) {
    const bool mustSkipLengthByte = i >= LengthByte;
    AddUnit(words, remainingUnits[i], mustSkipLengthByte ? i + 1 : i);
  }
  MixWords(words);
  return words[2];
}

}  // namespace base
