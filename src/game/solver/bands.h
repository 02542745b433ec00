// Sets of cells of a 9×9 board in one vector register, and the operations of the solver on three of them at
// once.
#pragma once

#include <cstdint>

namespace game::solver {

// Lane b holds the rows 3b to 3b + 2, ten bits each: nine cells and a spare bit, which keeps sums and
// differences of one row from running into the next. The fourth lane stays empty.
using Bands = std::uint32_t __attribute__((vector_size(16)));

inline constexpr std::uint32_t FirstColumn = 1 | 1 << 10 | 1 << 20;
inline constexpr std::uint32_t AllCells = FirstColumn * 0b111111111;
inline constexpr std::uint32_t SpareBits = FirstColumn << 9;
inline constexpr std::uint32_t BoxEdges = FirstColumn * 0b001001001;
inline constexpr std::uint32_t OneRow = 0b111111111;
inline constexpr std::uint32_t StackEdges = 0b001001001;
inline constexpr Bands FullBoard{AllCells, AllCells, AllCells, 0};

inline bool IsEmpty(Bands bands) {
  using Halves = std::uint64_t __attribute__((vector_size(16)));
  const Halves halves = reinterpret_cast<Halves>(bands);
  return (halves[0] | halves[1]) == 0;
}

// Three digits at once. The other operand is a trio as well, or the same for all three.
struct Trio {
  Bands of[3];
};
template <class Operation>
inline Trio Each(Operation operation) {
  return {operation(0), operation(1), operation(2)};
}
inline Trio operator&(const Trio& a, const Trio& b) {
  return Each([&](int i) { return a.of[i] & b.of[i]; });
}
inline Trio operator|(const Trio& a, const Trio& b) {
  return Each([&](int i) { return a.of[i] | b.of[i]; });
}
inline Trio operator+(const Trio& a, const Trio& b) {
  return Each([&](int i) { return a.of[i] + b.of[i]; });
}
inline Trio operator-(const Trio& a, const Trio& b) {
  return Each([&](int i) { return a.of[i] - b.of[i]; });
}
template <class Same>
inline Trio operator&(const Trio& a, Same b) {
  return Each([&](int i) { return a.of[i] & b; });
}
template <class Same>
inline Trio operator|(const Trio& a, Same b) {
  return Each([&](int i) { return a.of[i] | b; });
}
template <class Same>
inline Trio operator+(const Trio& a, Same b) {
  return Each([&](int i) { return a.of[i] + b; });
}
template <class Same>
inline Trio operator-(const Trio& a, Same b) {
  return Each([&](int i) { return a.of[i] - b; });
}
inline Trio operator~(const Trio& a) {
  return Each([&](int i) { return ~a.of[i]; });
}
inline Trio operator<<(const Trio& a, int by) {
  return Each([&](int i) { return a.of[i] << by; });
}
inline Trio operator>>(const Trio& a, int by) {
  return Each([&](int i) { return a.of[i] >> by; });
}

// The next band in the place of each, and the one after that.
inline Trio NextBand(const Trio& a) {
  return Each([&](int i) { return __builtin_shufflevector(a.of[i], a.of[i], 1, 2, 0, 3); });
}
inline Trio LastBand(const Trio& a) {
  return Each([&](int i) { return __builtin_shufflevector(a.of[i], a.of[i], 2, 0, 1, 3); });
}

// All cells of the rows in which there is any.
inline Trio WholeRows(const Trio& cells) {
  const Trio rows = (cells + AllCells) & SpareBits;
  return rows - (rows >> 9);
}

}  // namespace game::solver
