// Searches for new levels by creating random candidates on several threads. The result doesn't depend on the
// number of threads, because each candidate has its own random seed, and successful candidates are used in a
// fixed order.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string_view>

#include "base/random.h"
#include "tools/make-levels/grader.h"
#include "tools/make-levels/level.h"

namespace make_levels {

struct Batch {
  std::uint64_t seed = 1;
  int threads = 1;
};

using TryOne = std::function<std::optional<Level>(base::Random& random, Grader& grader)>;

// Returns the random seed for the first candidate of a level file. `collection` is the name of the file, such
// as "classic/easy". Each further candidate uses the next number.
std::uint64_t SeedOf(std::string_view collection, std::uint64_t seed);

// Tries one candidate after another, and passes each level that `tryOne` returns to `keep`. Ends when `keep`
// returns false.
void TryCandidates(std::string_view collection, const Batch& batch, const TryOne& tryOne,
                   const std::function<bool(Level&& level)>& keep);

}  // namespace make_levels
