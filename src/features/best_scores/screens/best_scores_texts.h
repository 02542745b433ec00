// Localization keys for the names of best scores, such as "Best score this week!".
#pragma once

#include <string>

#include "features/best_scores/rules/best_scores_serialization_controller.h"

namespace best_scores {

inline std::string PeriodKey(std::string_view prefix, BestScoreType type) {
  constexpr std::array Periods{"today", "week", "month", "all_time"};
  return std::string(prefix) + Periods.at(static_cast<std::size_t>(type));
}
inline std::string WinScreenKey(BestScoreType type) {  // for example "Best of the week!"
  return PeriodKey("win_screen_title_best_score_", type);
}
inline std::string GameScreenKey(BestScoreType type) {  // for example "This week"
  return PeriodKey("game_screen_best_score_", type);
}
inline std::string CelebrationKey(BestScoreType type) {  // for example "Best score this week!"
  return PeriodKey("game_screen_animation_best_score_", type);
}

}  // namespace best_scores
