/*
 * Builds a difficulty's label for analytics by lowering the case of its enum name and, if wanted,
 * putting a short code for the game type in front.
 */
#include "platform/analytics/difficulty_label.h"

#include "base/text.h"

namespace platform {

std::string GetDifficultyName(base::LevelDifficulty difficulty) {
  return base::ToLower(base::NameOf(difficulty));
}

static std::string GetAnalyticsPrefix(base::GameType gameType) {
  switch (gameType) {
    case base::GameType::LiveOps:
    case base::GameType::EventsLimited:
      return "se_";
    case base::GameType::DailyChallenge:
      return "dc_";
    case base::GameType::SudokuOfTheDay:
      return "sd_";
    // Other game types add nothing, so "hard" stays "hard".
    default:
      return "";
  }
}

std::string GetDifficultyWithPrefix(base::GameType gameType, base::LevelDifficulty difficulty) {
  return GetAnalyticsPrefix(gameType) + GetDifficultyName(difficulty);
}

}  // namespace platform
