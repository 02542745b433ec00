// Combines notes to the value that a cell stores for them.
#pragma once

namespace game::tests {

// Returns the bits for notes of these digits.
template <class... Digits>
constexpr int NoteBits(Digits... digits) {
  return (... | (1 << digits));
}

// Marks notes that a hint has written, on a board of 9 × 9 cells.
constexpr int HintMark = NoteBits(10);

}  // namespace game::tests
