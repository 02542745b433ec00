// Makes the classic levels that aren't 9 × 9: Fast with 6 symbols and Giant with 16. They have a small maker
// of their own because the other code only supports 81 cells. All these levels can be solved by repeatedly
// filling a cell in which only one symbol is possible.
#pragma once

#include <array>
#include <iosfwd>
#include <optional>
#include <string>
#include <vector>

#include "base/random.h"
#include "tools/make-levels/shelves.h"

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

// The id of a level is its position in the collection, starting with 1.
struct SizedLevel {
  std::vector<int> solution;
  std::vector<int> givens;  // 0 if hidden
  friend bool operator==(const SizedLevel&, const SizedLevel&) = default;
};

// Returns std::nullopt if this attempt failed.
std::optional<SizedLevel> TrySized(const OtherSize& size, base::Random& random);
// Counts the solutions with ExactCover. Returns an error message, or an empty string if the level is valid.
std::string FaultInSized(const OtherSize& size, const SizedLevel& level);

// These work like ReadCollection and WriteCollection.
std::vector<SizedLevel> ReadSized(const base::Path& folder, const Shelf& shelf, const OtherSize& size);
bool WriteSized(const base::Path& folder, const Shelf& shelf, const OtherSize& size,
                const std::vector<SizedLevel>& levels);

}  // namespace make_levels
