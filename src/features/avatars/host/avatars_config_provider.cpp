#include "features/avatars/host/avatars_config_provider.h"

#include "core/reports/error_handler.h"

namespace avatars {

namespace {
void ReportConfig(core::HandleError::ReasonType reason, std::string what) {
  core::ErrorHandler::Send(
      {core::HandleError::ModuleType::game, core::HandleError::SourceType::config, reason, std::move(what)});
}
}  // namespace

AvatarsConfigProvider::AvatarsConfigProvider(const core::IConfigController& config) {
  const auto type = config.TryGetValue<int>("avatars_type");
  if (type == 1) _costType = AvatarsCostType::Levels;
  if (type == 2) _costType = AvatarsCostType::Score;
  if (type && !IsValid())
    ReportConfig(core::HandleError::ReasonType::invalid_value, "avatars_type: " + std::to_string(*type));
}

bool HasAvatars(const platform::FeatureConfig& features, bool isConfigValid, bool isMeEnabled) {
  if (features.IsAlwaysDisabled(platform::Feature::Avatars) || !isConfigValid) return false;
  if (!isMeEnabled) ReportConfig(core::HandleError::ReasonType::logic_error, "avatars without me window");
  return isMeEnabled;
}

}  // namespace avatars
