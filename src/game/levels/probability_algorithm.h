// A level that the player doesn't choose is now and then a little easier or harder than what suits
// them. How often is a table of weights.
#pragma once

#include <map>
#include <span>

#include "base/terms/game_terms.h"

namespace game {

struct ProbabilityAlgorithmData {
  using Row = std::map<base::LevelDifficulty, int>;

  Row Get(base::LevelDifficulty requested) const;  // empty when it has none

  std::map<base::LevelDifficulty, Row> Rows;
};

struct DifficultyProbabilityAlgorithm {
  // One of `supported`, by the weights in the row of `requested`; the first when the row has none. Throws
  // std::logic_error when there is nothing to draw from.
  static base::LevelDifficulty Get(base::LevelDifficulty requested, const ProbabilityAlgorithmData& weights,
                                   std::span<const base::LevelDifficulty> supported);
};

}  // namespace game
