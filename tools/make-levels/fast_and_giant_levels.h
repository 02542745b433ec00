// Generates classic levels with other board sizes: Fast (6 × 6) and Giant (16 × 16). The rest of this program
// only supports 9 × 9 cells.
#pragma once

#include <array>
#include <iosfwd>
#include <optional>
#include <string>
#include <vector>

#include "base/random.h"
#include "tools/make-levels/level_kinds.h"

namespace make_levels {

struct SpecialSize {
  NamedDifficulty difficulty;
  int boxWidth;
  int boxHeight;
  int givenCount;
  int levelCount = 30;

  int Side() const { return boxWidth * boxHeight; }
  int CellCount() const { return Side() * Side(); }
};

inline constexpr std::array SpecialSizes{
    SpecialSize{
        .difficulty = {base::LevelDifficulty::Fast, "fast"}, .boxWidth = 3, .boxHeight = 2, .givenCount = 14},
    SpecialSize{.difficulty = {base::LevelDifficulty::Giant, "giant"},
                .boxWidth = 4,
                .boxHeight = 4,
                .givenCount = 132}};

// A Fast or Giant level. Its id is its position in the file, starting at 1.
struct SpecialSizeLevel {
  std::vector<int> solution;
  std::vector<int> givens;  // 0 if hidden
  friend bool operator==(const SpecialSizeLevel&, const SpecialSizeLevel&) = default;
};

// Creates a random level. Returns std::nullopt if this attempt fails.
std::optional<SpecialSizeLevel> TryCreateSpecialSizeLevel(const SpecialSize& size, base::Random& random);
// Checks that the level has the right number of given symbols, and that the stored solution is the only one.
// Returns an error message, or an empty string if the level is valid.
std::string FindErrorInSpecialSizeLevel(const SpecialSize& size, const SpecialSizeLevel& level);

// These functions work like ReadCollection() and WriteCollection() in level_kinds.h.
std::vector<SpecialSizeLevel> ReadSpecialSizeLevels(const base::Path& folder, const LevelKind& kind,
                                                    const SpecialSize& size);
bool WriteSpecialSizeLevels(const base::Path& folder, const LevelKind& kind, const SpecialSize& size,
                            const std::vector<SpecialSizeLevel>& levels);

}  // namespace make_levels
