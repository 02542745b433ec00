// Whether this player has avatars, and what they cost.
#pragma once

#include "core/settings/config_controller.h"
#include "platform/services/feature_config.h"

namespace avatars {

// The value is the rule type of the catalogue.
enum class AvatarsCostType { None = -1, Score = 0, Levels = 1 };

class AvatarsConfigProvider {
 public:
  explicit AvatarsConfigProvider(const core::IConfigController& config);  // reports an unknown "avatars_type"

  bool IsValid() const { return _costType != AvatarsCostType::None; }
  AvatarsCostType CostType() const { return _costType; }

 private:
  AvatarsCostType _costType = AvatarsCostType::None;
};

// They are chosen on the screen "Me". Reports a failure when they are switched on without it.
bool HasAvatars(const platform::FeatureConfig& features, bool isConfigValid, bool isMeEnabled);

}  // namespace avatars
