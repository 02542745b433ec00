// Which kind of rank a player has, decided anew at every start.
#pragma once

#include "core/settings/config_controller.h"
#include "menu/win/win_features.h"

namespace ranks {

using menu::UserProgressType;

struct UserProgressChoice {
  // The first that names a kind: the two tests for new players, then the two remote values.
  static UserProgressChoice Make(int typeForNewUsers, int type1ForNewUsers,
                                 const core::IConfigController& remote);

  UserProgressType Type = UserProgressType::None;
  bool HasSecondSettings = false;  // those of "userprogress1"
  bool IsNewPlayer = false;        // needs no introduction
  bool operator==(const UserProgressChoice&) const = default;
};

}  // namespace ranks
