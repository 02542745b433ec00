/*
 * Copies optional player data into an event that the caller owns and sends. Each method leaves the
 * event untouched if its callback isn't set or returns std::nullopt, so callers needn't know which
 * features are installed.
 */
#include "game/analytics/feature_analytics.h"

namespace game {

using platform::VardimontAnalytics;

void FeatureAnalytics::AddBestScores(VardimontAnalytics& event, base::LevelDifficulty difficulty) const {
  // The test comes first because calling an empty std::function throws std::bad_function_call.
  const auto scores = BestScores ? BestScores(difficulty) : std::nullopt;
  if (!scores) return;
  event.AddParam("bs_day", scores->Day)
      .AddParam("bs_week", scores->Week)
      .AddParam("bs_month", scores->Month)
      .AddParam("bs_total", scores->Total);
}

// The result lets a caller drop an event that would have nothing to say, as
// SudokuAnalytics::SendUserProgressCondition() does.
bool FeatureAnalytics::AddExperience(VardimontAnalytics& event) const {
  const auto rank = Experience ? Experience() : std::nullopt;
  if (!rank) return false;
  event.AddParam("u_exp", rank->Experience).AddParam("rnk", rank->Number);
  return true;
}

void FeatureAnalytics::AddDiffProgress(VardimontAnalytics& event) const {
  const auto progress = DiffProgress ? DiffProgress() : std::nullopt;
  if (!progress) return;
  event.AddParam("stars", progress->EarnedStars)
      .AddParam("stars_sum", progress->CollectedStars)
      .AddParam("ab_diffprogress_new_games", progress->CollectedWins)
      .AddParam("level_progress", progress->ProgressLevel)
      .AddParam("streak_series", progress->LevelsSolvedInARow);
}

void FeatureAnalytics::AddSudokuOfTheDay(VardimontAnalytics& event) const {
  const auto place = SudokuOfTheDay ? SudokuOfTheDay() : std::nullopt;
  if (!place) return;
  // Both places share one parameter, global first: 12 and 3 become "12,3".
  event.AddParam("sd_place", std::to_string(place->Global) + "," + std::to_string(place->Local));
}

}  // namespace game
