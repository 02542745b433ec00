// Determines whether the game can offer avatars, and whether points or wins unlock them.
#pragma once

#include "core/settings/config_controller.h"
#include "platform/services/feature_config.h"

namespace avatars {

// What unlocks avatars. The catalogue of avatars uses the same values.
enum class AvatarsCostType { None = -1, Score = 0, Levels = 1 };

class AvatarsConfigProvider {
 public:
  explicit AvatarsConfigProvider(const core::IConfigController& config);  // reports an invalid "avatars_type"

  bool IsValid() const { return _costType != AvatarsCostType::None; }
  AvatarsCostType CostType() const { return _costType; }

 private:
  AvatarsCostType _costType = AvatarsCostType::None;
};

// Returns true if the game can offer avatars. The remote configuration value "avatars_enabled" can still turn
// them off. Players choose them in the "Me" tab, so if avatars are configured without this tab, reports an
// error and returns false.
bool HasAvatars(const platform::FeatureConfig& features, bool isConfigValid, bool isMeEnabled);

}  // namespace avatars
