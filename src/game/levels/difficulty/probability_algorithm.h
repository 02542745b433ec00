// When the game chooses a difficulty, it sometimes takes an easier or harder one than usual, for variety. A
// table of weights determines how often.
#pragma once

#include <map>
#include <span>

#include "base/terms/game_terms.h"

namespace game {

struct ProbabilityAlgorithmData {
  using Row = std::map<base::LevelDifficulty, int>;

  Row Get(base::LevelDifficulty requested) const;  // empty if there is no row for this difficulty

  std::map<base::LevelDifficulty, Row> Rows;
};

struct DifficultyProbabilityAlgorithm {
  // Returns a random difficulty from `supported`, using the weights for `requested`. If there are no such
  // weights, returns the first supported difficulty. Throws std::logic_error if `supported` is empty.
  static base::LevelDifficulty Get(base::LevelDifficulty requested, const ProbabilityAlgorithmData& weights,
                                   std::span<const base::LevelDifficulty> supported);
};

}  // namespace game
