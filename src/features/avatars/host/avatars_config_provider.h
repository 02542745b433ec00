// Determines whether the player gets avatars, and whether they are earned by points or by wins.
#pragma once

#include "core/settings/config_controller.h"
#include "platform/services/feature_config.h"

namespace avatars {

// What an avatar costs: points or wins. The values are the rule types of the catalogue.
enum class AvatarsCostType { None = -1, Score = 0, Levels = 1 };

class AvatarsConfigProvider {
 public:
  explicit AvatarsConfigProvider(const core::IConfigController& config);  // reports an invalid "avatars_type"

  bool IsValid() const { return _costType != AvatarsCostType::None; }
  AvatarsCostType CostType() const { return _costType; }

 private:
  AvatarsCostType _costType = AvatarsCostType::None;
};

// Avatars need the Me tab, because players choose them there. If only this tab is missing, an error is
// reported.
bool HasAvatars(const platform::FeatureConfig& features, bool isConfigValid, bool isMeEnabled);

}  // namespace avatars
