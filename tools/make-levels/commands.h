// The commands of this program. Each returns the exit code.
#pragma once

#include <iosfwd>
#include <span>

#include "base/files.h"
#include "tools/make-levels/candidates.h"
#include "tools/make-levels/shelves.h"

namespace make_levels {

enum class Detail { Full, Count, Steps };

// Rates classic puzzles, one per line.
int Check(std::istream& puzzles, std::ostream& answers, Detail detail);

// Adds levels to the collections in a folder until all are complete. Existing levels stay as they are.
int Make(const base::Path& folder, const Batch& batch, std::ostream& report,
         std::span<const Shelf> shelves = Shelves);

// Checks all levels in a folder, for example their ids, solutions and difficulties. The solutions are counted
// by another method than the one that made the levels. If `every` is n, only each nth level is solved.
int Verify(const base::Path& folder, int threads, int every, std::ostream& report,
           std::span<const Shelf> shelves = Shelves);

// Calculates the time limits, win rates and percentiles of times for the classic and killer collections, and
// writes them to the folder of the built assets. They are based on player_model.h.
int WriteTables(const base::Path& folder, const base::Path& assets);

}  // namespace make_levels
