// How many experience points a win earns, and how many are needed for each rank. The settings files are in
// assets/config/ranks.
#pragma once

#include <map>
#include <optional>
#include <string_view>
#include <vector>

#include "base/terms/game_terms.h"

namespace ranks {

struct UserProgressSettings {
  // Returns std::nullopt if the text or a value is invalid.
  static std::optional<UserProgressSettings> Parse(std::string_view json);

  int ExperienceToNextRank(int rank) const;
  int GetDifficultyExperience(base::LevelDifficulty difficulty) const;

  std::vector<int> RankSequence;  // points needed to get from rank 1 to 2, from 2 to 3, …
  // After the last entry of `RankSequence`, the number of points grows by `RankIncrementValue`, and then by
  // the same value after every `RankIncrementEvery` ranks. −1 means that it doesn't grow.
  int RankIncrementValue = -1;
  int RankIncrementEvery = 1;
  std::map<base::LevelDifficulty, int> Experience;
};

}  // namespace ranks
