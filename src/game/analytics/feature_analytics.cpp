#include "game/analytics/feature_analytics.h"

#include "core/services/project_context.h"

namespace game {

namespace {
template <class Function, class... Arguments>
auto GetData(Function FeatureAnalytics::*function, Arguments... arguments)
    -> decltype(Function()(arguments...)) {
  const auto* features = core::ProjectContext::GetInstance<FeatureAnalytics>();
  const bool isProvided = features && features->*function;
  if (!isProvided) return std::nullopt;
  return (features->*function)(arguments...);
}
}  // namespace

bool FeatureAnalytics::AddBestScores(platform::VardimontAnalytics& event, base::LevelDifficulty difficulty) {
  const auto scores = GetData(&FeatureAnalytics::BestScores, difficulty);
  if (!scores) return false;
  event.AddParam("bs_day", scores->Day)
      .AddParam("bs_week", scores->Week)
      .AddParam("bs_month", scores->Month)
      .AddParam("bs_total", scores->Total);
  return true;
}

bool FeatureAnalytics::AddExperience(platform::VardimontAnalytics& event) {
  const auto rank = GetData(&FeatureAnalytics::Experience);
  if (rank) event.AddParam("u_exp", rank->Experience).AddParam("rnk", rank->Number);
  return rank.has_value();
}

bool FeatureAnalytics::AddDiffProgress(platform::VardimontAnalytics& event) {
  const auto progress = GetData(&FeatureAnalytics::DiffProgress);
  if (!progress) return false;
  event.AddParam("stars", progress->EarnedStars)
      .AddParam("stars_sum", progress->CollectedStars)
      .AddParam("ab_diffprogress_new_games", progress->CollectedWins)
      .AddParam("level_progress", progress->ProgressLevel)
      .AddParam("streak_series", progress->LevelsSolvedInARow);
  return true;
}

bool FeatureAnalytics::AddSudokuOfTheDay(platform::VardimontAnalytics& event) {
  const auto place = GetData(&FeatureAnalytics::SudokuOfTheDay);
  if (place) event.AddParam("sd_place", std::to_string(place->Global) + "," + std::to_string(place->Local));
  return place.has_value();
}

}  // namespace game
