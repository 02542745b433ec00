// Adds variety to levels whose difficulty is chosen by the game: sometimes they are a little easier or harder
// than the difficulty that suits the player. A table of weights determines how often this happens.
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
  // Returns a random difficulty from `supported`, using the weights for `requested`. If there are none,
  // returns the first supported difficulty. Throws std::logic_error if `supported` is empty.
  static base::LevelDifficulty Get(base::LevelDifficulty requested, const ProbabilityAlgorithmData& weights,
                                   std::span<const base::LevelDifficulty> supported);
};

}  // namespace game
