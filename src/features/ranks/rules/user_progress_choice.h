// Decides on every launch whether the player has a rank, and how it is displayed.
#pragma once

#include "core/settings/config_controller.h"
#include "menu/win/win_features.h"

namespace ranks {

using menu::UserProgressType;

struct UserProgressChoice {
  // Takes the type from the first source that sets one: two A/B tests for new players, which have ended, then
  // the remote configuration.
  static UserProgressChoice Make(int typeFromNewPlayerTest, int typeFromAlternativeNewPlayerTest,
                                 const core::IConfigController& remoteConfig);

  UserProgressType Type = UserProgressType::None;
  bool UsesAlternativeRankTable = false;  // use the settings in "userprogress1"
  bool IsNewPlayer = false;               // new players don't see the introduction to ranks
  bool operator==(const UserProgressChoice&) const = default;
};

}  // namespace ranks
