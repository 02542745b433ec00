// Creates the bit mask in which a cell stores its notes. Bit 1 stands for note 1, and so on.
#pragma once

namespace game::tests {

// Returns the bit mask for notes with these digits.
template <class... Digits>
constexpr int NoteBits(Digits... digits) {
  return (... | (1 << digits));
}

// The bit that marks notes as written by a hint, on a board of 9 × 9 cells.
constexpr int HintMark = NoteBits(10);

}  // namespace game::tests
