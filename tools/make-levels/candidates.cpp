#include "tools/make-levels/candidates.h"

#include <atomic>
#include <thread>
#include <vector>

namespace make_levels {
namespace {

constexpr std::uint64_t MaxBatch = 4096;

}  // namespace

std::uint64_t SeedOf(std::string_view collection, std::uint64_t seed) {
  std::uint64_t hash = 0xcbf29ce484222325;
  for (const char c : collection) hash = (hash ^ static_cast<std::uint8_t>(c)) * 0x100000001b3;
  return hash + seed * 0x9e3779b97f4a7c15;
}

void TryCandidates(std::string_view collection, const Batch& batch, const TryOne& tryOne,
                   const std::function<bool(Level&& level)>& keep) {
  const std::uint64_t seed = SeedOf(collection, batch.seed);
  std::vector<Grader> graders(batch.threads);
  std::uint64_t batchSize = 16;  // grows up to MaxBatch, because rare levels need many candidates
  for (std::uint64_t first = 0;; first += batchSize, batchSize = std::min(2 * batchSize, MaxBatch)) {
    std::vector<std::optional<Level>> made(batchSize);
    std::atomic<std::uint64_t> next = 0;
    const auto work = [&](Grader& grader) {
      for (std::uint64_t i; (i = next++) < batchSize;) {
        base::Random random(seed + first + i);
        made[i] = tryOne(random, grader);
      }
    };
    {
      std::vector<std::jthread> workers;
      for (Grader& grader : graders) workers.emplace_back(work, std::ref(grader));
    }
    for (std::optional<Level>& level : made)
      if (level && !keep(std::move(*level))) return;
  }
}

}  // namespace make_levels
