// The commands of the make-levels program. Each function returns the exit code.
#pragma once

#include <iosfwd>
#include <span>

#include "base/files.h"
#include "tools/make-levels/candidates.h"
#include "tools/make-levels/level_kinds.h"

namespace make_levels {

enum class Detail { Full, Count, Steps };

// Rates classic puzzles, one per line.
int CheckPuzzles(std::istream& puzzles, std::ostream& results, Detail detail);

// Adds levels to the files in a folder until each file has enough of them. Existing levels don't change.
int MakeLevels(const base::Path& folder, const SearchOptions& options, std::ostream& report,
               std::span<const LevelKind> kinds = LevelKinds);

// Checks all levels in a folder, for example their ids, solutions and difficulties. The solutions are counted
// by a solver that isn't used to generate levels. If `samplingInterval` is n, only every nth 9 × 9 level is
// solved.
int VerifyLevels(const base::Path& folder, int threadCount, int samplingInterval, std::ostream& output,
                 std::span<const LevelKind> kinds = LevelKinds);

// Calculates tables about the classic and killer levels, for example their win rates, with the model in
// player_model.h. Writes them to the folder of the built assets.
int WriteTables(const base::Path& levelsFolder, const base::Path& assetsFolder);

}  // namespace make_levels
