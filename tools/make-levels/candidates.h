// Tries candidates on several threads, with the same result as on one: candidate number n of a collection
// always has the same random numbers, and they are looked at in the order of their numbers.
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

// Of the first candidate of a collection.
std::uint64_t SeedOf(std::string_view collection, std::uint64_t seed);

// Goes on until `keep` answers false.
void TryCandidates(std::string_view collection, const Batch& batch, const TryOne& tryOne,
                   const std::function<bool(Level&& level)>& keep);

}  // namespace make_levels
