// Searches for new levels by creating random ones on several threads. The result doesn't depend on the number
// of threads.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string_view>

#include "base/random.h"
#include "tools/make-levels/grader.h"
#include "tools/make-levels/level.h"

namespace make_levels {

struct SearchOptions {
  std::uint64_t seed = 1;
  int threadCount = 1;
};

// Creates a random level. Returns std::nullopt if it isn't suitable.
using LevelMaker = std::function<std::optional<Level>(base::Random& random, Grader& grader)>;

// Returns the random seed for the first level to try. `collectionName` is the name of the level file, such as
// "classic/easy". Each further try uses the next number.
std::uint64_t FirstCandidateSeed(std::string_view collectionName, std::uint64_t seed);

// Calls `createLevel` with one random seed after another, and passes the levels to `addLevel` until that
// returns false.
void SearchLevels(std::string_view collectionName, const SearchOptions& options,
                  const LevelMaker& createLevel, const std::function<bool(Level&& level)>& addLevel);

}  // namespace make_levels
