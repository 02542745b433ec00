/*
 * Turns the remote number for the avatar type into an AvatarsCostType, and checks whether avatars
 * can be offered at all.
 */
#include "features/avatars/host/avatars_config_provider.h"

#include "core/reports/config_errors.h"

namespace avatars {

AvatarsConfigProvider::AvatarsConfigProvider(const core::IConfigController& config) {
  const auto type = config.TryGetValue<int>("avatars_type");
  // The remote numbers differ from the values of the enum: 2 selects Score, which is 0. A missing
  // number leaves None without an error, while 3 leaves None and is reported.
  if (type == 1) _costType = AvatarsCostType::Levels;
  if (type == 2) _costType = AvatarsCostType::Score;
  if (type && !IsValid()) core::ReportConfigError("avatars_type: " + std::to_string(*type));
}

bool HasAvatars(const platform::FeatureConfig& features, bool isConfigValid, bool isMeEnabled) {
  if (features.IsAlwaysDisabled(platform::Feature::Avatars) || !isConfigValid) return false;
  if (!isMeEnabled)
    core::ReportConfigError("avatars without me window", core::HandleError::ReasonType::logic_error);
  return isMeEnabled;
}

}  // namespace avatars
