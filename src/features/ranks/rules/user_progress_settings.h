// What a win earns and what a rank costs; the files are in assets/config/ranks.
#pragma once

#include <map>
#include <optional>
#include <string_view>
#include <vector>

#include "base/terms/game_terms.h"

namespace ranks {

struct UserProgressSettings {
  // None also for settings under which some rank would cost nothing.
  static std::optional<UserProgressSettings> Parse(std::string_view json);

  int ExperienceToNextRank(int rank) const;
  int GetDifficultyExperience(base::LevelDifficulty difficulty) const;

  std::vector<int> RankSequence;  // from rank 1 to 2, from 2 to 3, …
  // Beyond the sequence its last entry grows by so much every so many ranks; -1: not at all.
  int RankIncrementValue = -1;
  int RankIncrementEvery = 1;
  std::map<base::LevelDifficulty, int> Experience;
};

}  // namespace ranks
