// What a tab lists: its cells in their order, cut into rows.
#pragma once

#include "features/avatars/rules/avatars_data_controller.h"

namespace avatars {

struct AvatarsCellData {
  enum class State { Default, Unlocked, InProgress, Locked };

  State Shown = State::Default;
  AvatarBasicModel Model;  // a special avatar has no progress, the default one the id 0

  bool CanBeChosen() const { return Shown == State::Default || Shown == State::Unlocked; }
};
using AvatarsRowData = std::vector<AvatarsCellData>;

// Basic avatars in the catalogue's order behind the default one; special ones with the newest first.
std::vector<AvatarsRowData> CreateRowsData(AvatarsDataController& store, AvatarType type, int countInRow);

}  // namespace avatars
