#include "game/levels/probability_algorithm.h"

#include <stdexcept>

#include "base/runtime.h"

namespace game {

using base::LevelDifficulty;

ProbabilityAlgorithmData::Row ProbabilityAlgorithmData::Get(LevelDifficulty requested) const {
  const auto row = Rows.find(requested);
  return row == Rows.end() ? Row{} : row->second;
}

LevelDifficulty DifficultyProbabilityAlgorithm::Get(LevelDifficulty requested,
                                                    const ProbabilityAlgorithmData& weights,
                                                    std::span<const LevelDifficulty> supported) {
  ProbabilityAlgorithmData::Row row = weights.Get(requested);
  float total = 0;
  for (const LevelDifficulty difficulty : supported) total += static_cast<float>(row[difficulty]);

  const float draw = base::Runtime::Current().random.Range(0.f, total);
  float sum = 0;
  for (const LevelDifficulty difficulty : supported) {
    sum += static_cast<float>(row[difficulty]);
    if (sum >= draw) return difficulty;
  }
  throw std::logic_error("This exception cannot be thrown :-)");
}

}  // namespace game
