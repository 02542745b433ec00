// Game rules that the remote configuration can change.
#pragma once

#include "base/terms/game_terms.h"

namespace core {

// Decides which levels' scores count in tournaments, and which version of the score table is used.
struct GameplayDataUtils {
  static bool IsOnlyStandardDifficultyScores();
  static bool IsDifficultyScoreIncludedIn(base::LevelDifficulty difficulty);
  static bool IsGameTypeScoreIncluded(base::GameType gameType);
  static int GetBalanceVersion();
};

struct MechanicsHelper {
  static int GetMaxMistakesCount(base::GameMode mode = base::GameMode::Classic);
};

}  // namespace core
