// Lists the kinds of Sudoku levels, such as killer. Each kind has one file for each difficulty.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "base/files.h"
#include "base/terms/game_terms.h"
#include "tools/make-levels/level.h"

namespace make_levels {

struct LevelKind {
  std::string_view folder;
  base::GameMode mode;
  int levelsPerFile;
  bool hasSpecialSizes = false;  // whether it also has Fast and Giant levels
};

inline constexpr std::array LevelKinds{
    LevelKind{"classic", base::GameMode::Classic, 2000, true},
    LevelKind{"daily", base::GameMode::Classic, 750},
    LevelKind{"killer", base::GameMode::Killer, 500},
    LevelKind{"jigsaw", base::GameMode::Jigsaw, 30},
    LevelKind{"kakuro", base::GameMode::Kakuro, 30},
    LevelKind{"greater_less", base::GameMode::MoreLess, 30},
    LevelKind{"even_odd", base::GameMode::EvenOdd, 30},
};

struct NamedDifficulty {
  base::LevelDifficulty value;
  std::string_view name;
};

inline constexpr std::array Difficulties{
    NamedDifficulty{base::LevelDifficulty::Easy, "easy"},
    NamedDifficulty{base::LevelDifficulty::Medium, "medium"},
    NamedDifficulty{base::LevelDifficulty::Hard, "hard"},
    NamedDifficulty{base::LevelDifficulty::Expert, "expert"},
    NamedDifficulty{base::LevelDifficulty::Evil, "evil"},
    NamedDifficulty{base::LevelDifficulty::Extreme, "extreme"},
    NamedDifficulty{base::LevelDifficulty::Legend, "legend"},
};

// Returns a name such as "classic/easy".
std::string NameOf(const LevelKind& kind, const NamedDifficulty& difficulty);

// Returns an empty collection if the file doesn't exist yet. Throws std::runtime_error if it can't be read.
Collection ReadCollection(const base::Path& folder, const LevelKind& kind, const NamedDifficulty& difficulty);
bool WriteCollection(const base::Path& folder, const LevelKind& kind, const NamedDifficulty& difficulty,
                     const Collection& collection);

}  // namespace make_levels
