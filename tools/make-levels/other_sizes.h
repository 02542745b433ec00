// The classic levels that are not 9 x 9: Fast with 6 symbols and Giant with 16. The solvers and graders of
// the others know only 81 cells, so these have a small maker of their own. All of them fall to singles.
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

// The ids are the places in the collection, from 1.
struct SizedLevel {
  std::vector<int> solution;
  std::vector<int> givens;  // 0: hidden
  friend bool operator==(const SizedLevel&, const SizedLevel&) = default;
};

// None when this try came to nothing.
std::optional<SizedLevel> TrySized(const OtherSize& size, base::Random& random);
// Counts the solutions as an exact cover. Empty when the level is sound.
std::string FaultInSized(const OtherSize& size, const SizedLevel& level);

// As ReadCollection and WriteCollection.
std::vector<SizedLevel> ReadSized(const base::Path& folder, const Shelf& shelf, const OtherSize& size);
bool WriteSized(const base::Path& folder, const Shelf& shelf, const OtherSize& size,
                const std::vector<SizedLevel>& levels);

}  // namespace make_levels
