// Creates candidates for new levels on several threads. The result doesn't depend on the number of threads:
// each candidate of a collection has a number that determines its random numbers, and the candidates are
// evaluated in the order of these numbers.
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

// Returns the seed of the first candidate of a collection.
std::uint64_t SeedOf(std::string_view collection, std::uint64_t seed);

// Passes each finished level to `keep`, until `keep` returns false.
void TryCandidates(std::string_view collection, const Batch& batch, const TryOne& tryOne,
                   const std::function<bool(Level&& level)>& keep);

}  // namespace make_levels
