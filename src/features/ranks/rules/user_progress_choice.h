// Decides at every start of the game whether the player has a rank, and how it is shown.
#pragma once

#include "core/settings/config_controller.h"
#include "menu/win/win_features.h"

namespace ranks {

using menu::UserProgressType;

struct UserProgressChoice {
  // Uses the first of these sources that selects a type: the two A/B tests for new players, which nobody
  // takes part in any more, then the two remote values.
  static UserProgressChoice Make(int typeForNewUsers, int type1ForNewUsers,
                                 const core::IConfigController& remote);

  UserProgressType Type = UserProgressType::None;
  bool HasSecondSettings = false;  // use the settings in "userprogress1"
  bool IsNewPlayer = false;        // the feature needs no introduction
  bool operator==(const UserProgressChoice&) const = default;
};

}  // namespace ranks
