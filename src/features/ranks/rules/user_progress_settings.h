// Defines how much experience a win earns and how much each rank costs. The files are in assets/config/ranks.
#pragma once

#include <map>
#include <optional>
#include <string_view>
#include <vector>

#include "base/terms/game_terms.h"

namespace ranks {

struct UserProgressSettings {
  // Returns std::nullopt if the text or a value is invalid, for example if a rank would cost no experience.
  static std::optional<UserProgressSettings> Parse(std::string_view json);

  int ExperienceToNextRank(int rank) const;
  int GetDifficultyExperience(base::LevelDifficulty difficulty) const;

  std::vector<int> RankSequence;  // the cost from rank 1 to 2, from 2 to 3, …
  // After the end of the sequence, its last entry grows by RankIncrementValue every RankIncrementEvery ranks.
  // It doesn't grow if RankIncrementValue is −1.
  int RankIncrementValue = -1;
  int RankIncrementEvery = 1;
  std::map<base::LevelDifficulty, int> Experience;
};

}  // namespace ranks
