// Arranges the avatars of a tab in rows.
#pragma once

#include "features/avatars/rules/avatars_data_controller.h"

namespace avatars {

struct AvatarsCellData {
  enum class State { Default, Unlocked, InProgress, Locked };

  State Status = State::Default;
  AvatarBasicModel Model;  // special avatars have no progress, the default avatar has the id 0

  bool CanBeSelected() const { return Status == State::Default || Status == State::Unlocked; }
};
using AvatarsRowData = std::vector<AvatarsCellData>;

// The rows for basic avatars start with the default avatar, followed by the others in the order of the
// catalogue. Special avatars are sorted by date, the newest first.
std::vector<AvatarsRowData> CreateRowsData(AvatarsDataController& store, AvatarType type, int countInRow);

}  // namespace avatars
