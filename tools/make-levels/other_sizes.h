// Generates the classic levels with other board sizes: Fast (6 × 6) and Giant (16 × 16). They have their own
// code, because the rest of this program only supports 9 × 9 cells. All of these levels can be solved by
// repeatedly filling a cell in which only one symbol is possible.
#pragma once

#include <array>
#include <iosfwd>
#include <optional>
#include <string>
#include <vector>

#include "base/random.h"
#include "tools/make-levels/level_kinds.h"

namespace make_levels {

struct OtherSize {
  NamedDifficulty difficulty;
  int boxWidth;
  int boxHeight;
  int givens;
  int levels = 30;

  int Side() const { return boxWidth * boxHeight; }
  int Cells() const { return Side() * Side(); }
};

inline constexpr std::array OtherSizes{OtherSize{{base::LevelDifficulty::Fast, "fast"}, 3, 2, 14},
                                       OtherSize{{base::LevelDifficulty::Giant, "giant"}, 4, 4, 132}};

// A level with another board size. Its id is its position in the file, starting at 1.
struct SizedLevel {
  std::vector<int> solution;
  std::vector<int> givens;  // 0 if hidden
  friend bool operator==(const SizedLevel&, const SizedLevel&) = default;
};

// Creates a random level. Returns std::nullopt if this attempt fails.
std::optional<SizedLevel> TrySized(const OtherSize& size, base::Random& random);
// Checks that the level has the right number of given symbols, and that the stored solution is the only one.
// Returns an error message, or an empty string if the level is valid.
std::string FaultInSized(const OtherSize& size, const SizedLevel& level);

// These functions work like ReadCollection() and WriteCollection() in level_kinds.h.
std::vector<SizedLevel> ReadSized(const base::Path& folder, const LevelKind& shelf, const OtherSize& size);
bool WriteSized(const base::Path& folder, const LevelKind& shelf, const OtherSize& size,
                const std::vector<SizedLevel>& levels);

}  // namespace make_levels
