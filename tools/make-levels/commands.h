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
int Check(std::istream& puzzles, std::ostream& answers, Detail detail);

// Adds levels to the files in a folder until each file has enough of them. Existing levels don't change.
int Make(const base::Path& folder, const Batch& batch, std::ostream& report,
         std::span<const LevelKind> shelves = LevelKinds);

// Checks all levels in a folder, for example their ids, solutions and difficulties. The solutions are counted
// with a different method than when the levels were generated. If `every` is n, only every nth level is
// solved.
int Verify(const base::Path& folder, int threads, int every, std::ostream& report,
           std::span<const LevelKind> shelves = LevelKinds);

// Calculates the time limits, win rates and time percentiles of the classic and killer levels with the model
// in player_model.h. Writes them to `assets`, the folder of the built assets.
int WriteTables(const base::Path& folder, const base::Path& assets);

}  // namespace make_levels
