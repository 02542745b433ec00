#include "tools/make-levels/candidates.h"

#include <atomic>
#include <thread>
#include <vector>

namespace make_levels {
namespace {

constexpr std::uint64_t MinBatchSize = 16, MaxBatchSize = 4096;

// Creates `count` random levels on several threads, one for each grader. Levels that aren't suitable are
// std::nullopt.
std::vector<std::optional<Level>> CreateCandidates(std::uint64_t firstSeed, std::uint64_t count,
                                                   std::vector<Grader>& graders,
                                                   const LevelMaker& createLevel) {
  std::vector<std::optional<Level>> candidates(count);
  std::atomic<std::uint64_t> nextIndex = 0;
  const auto createRemaining = [&](Grader& grader) {
    for (std::uint64_t index = nextIndex++; index < count; index = nextIndex++) {
      base::Random random(firstSeed + index);
      candidates[index] = createLevel(random, grader);
    }
  };
  {
    std::vector<std::jthread> threads;  // their destructors wait until they have finished
    for (Grader& grader : graders) threads.emplace_back(createRemaining, std::ref(grader));
  }
  return candidates;
}

}  // namespace

std::uint64_t FirstCandidateSeed(std::string_view collectionName, std::uint64_t seed) {
  // Hash the name with FNV-1a. Multiplying the seed by a large odd number keeps different seeds far apart.
  std::uint64_t hash = 0xcbf29ce484222325;
  for (const char c : collectionName) hash = (hash ^ static_cast<std::uint8_t>(c)) * 0x100000001b3;
  return hash + seed * 0x9e3779b97f4a7c15;
}

void SearchLevels(std::string_view collectionName, const SearchOptions& options,
                  const LevelMaker& createLevel, const std::function<bool(Level&& level)>& addLevel) {
  std::uint64_t firstSeed = FirstCandidateSeed(collectionName, options.seed);
  std::vector<Grader> graders(options.threadCount);
  std::uint64_t batchSize = MinBatchSize;  // grows, because rare levels need many candidates
  for (;;) {
    for (std::optional<Level>& level : CreateCandidates(firstSeed, batchSize, graders, createLevel)) {
      if (!level) continue;
      const bool needsMoreLevels = addLevel(std::move(*level));
      if (!needsMoreLevels) return;
    }
    firstSeed += batchSize;
    batchSize = std::min(2 * batchSize, MaxBatchSize);
  }
}

}  // namespace make_levels
