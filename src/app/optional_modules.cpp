/*
 * Decides whether avatars can be offered, from the build, the configuration and the screen they
 * need.
 */
#include "app/optional_modules.h"

#include "core/reports/error_handler.h"

namespace app {

using platform::Feature;

bool HasAvatars(const platform::FeatureConfig& features, bool isConfigValid, bool isMeEnabled) {
  if (features.IsAlwaysDisabled(Feature::Avatars) || !isConfigValid) return false;
  // The earlier return keeps disabled or unconfigured avatars from being reported as a failure.
  if (!isMeEnabled)
    core::ErrorHandler::Send({core::HandleError::ModuleType::game, core::HandleError::SourceType::config,
                              core::HandleError::ReasonType::logic_error, "avatars without me window"});
  return isMeEnabled;
}

}  // namespace app
