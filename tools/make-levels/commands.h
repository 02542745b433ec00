// What the program can be asked to do. Each answers the process's exit code.
#pragma once

#include <iosfwd>
#include <span>

#include "base/files.h"
#include "tools/make-levels/candidates.h"
#include "tools/make-levels/shelves.h"

namespace make_levels {

enum class Detail { Full, Count, Steps };

// Judges classic puzzles, one a line.
int Check(std::istream& puzzles, std::ostream& answers, Detail detail);

// Appends levels to the collections below a folder until all are complete; what stands there stays.
int Make(const base::Path& folder, const Batch& batch, std::ostream& report,
         std::span<const Shelf> shelves = Shelves);

// Looks at everything that a collection promises; each solution by a second method. `every` above 1 solves
// only one level in so many.
int Verify(const base::Path& folder, int threads, int every, std::ostream& report,
           std::span<const Shelf> shelves = Shelves);

// Writes what follows from player_model.h for the classic and killer collections below a folder into the
// game's assets: time limits, win rates and the percentiles of times.
int WriteTables(const base::Path& folder, const base::Path& assets);

}  // namespace make_levels
