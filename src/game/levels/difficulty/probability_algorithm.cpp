/*
 * Draws a random difficulty by weight: it adds up the weights, picks a point within the total and
 * walks the list until the running sum reaches that point.
 */
#include "game/levels/difficulty/probability_algorithm.h"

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
  // This is a copy, which matters because operator[] below inserts a 0 for each supported
  // difficulty without a weight.
  ProbabilityAlgorithmData::Row weightOfDifficulty = weights.Get(requested);
  float totalWeight = 0;
  for (const LevelDifficulty difficulty : supported)
    totalWeight += static_cast<float>(weightOfDifficulty[difficulty]);

  // With the weights 1 and 3, the total is 4. A draw of 0.5 selects the first difficulty, and 2.5
  // the second.
  const float selectedWeight = base::Runtime::Current().random.Range(0.f, totalWeight);
  float weightSoFar = 0;
  for (const LevelDifficulty difficulty : supported) {
    // Adding in the same order as above makes the final sum equal to totalWeight, despite
    // rounding.
    weightSoFar += static_cast<float>(weightOfDifficulty[difficulty]);
    if (weightSoFar >= selectedWeight) return difficulty;
  }
  throw std::logic_error("This exception cannot be thrown :-)");
}

}  // namespace game
