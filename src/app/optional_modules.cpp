#include "app/optional_modules.h"

#include "core/reports/error_handler.h"

namespace app {

using platform::Feature;

bool HasBestScores(const platform::FeatureConfig& features, const core::IConfigController& config,
                   bool isPuzzleOfTheDayEnabled) {
  if (features.IsAlwaysDisabled(Feature::BestScores)) return false;
  if (isPuzzleOfTheDayEnabled && !features.IsAlwaysDisabled(Feature::SudokuOfTheDay)) return false;
  const int type = config.GetConfigValue("best_scores_type", 0);
  const int preview = config.GetConfigValue("best_scores_preview", 0);
  return (type == 1 || type == 2) && (preview == 0 || preview == 1);
}

bool HasAvatars(const platform::FeatureConfig& features, bool isConfigValid, bool isMeEnabled) {
  if (features.IsAlwaysDisabled(Feature::Avatars) || !isConfigValid) return false;
  if (!isMeEnabled)
    core::ErrorHandler::Send({core::HandleError::ModuleType::game, core::HandleError::SourceType::config,
                              core::HandleError::ReasonType::logic_error, "avatars without me window"});
  return isMeEnabled;
}

}  // namespace app
