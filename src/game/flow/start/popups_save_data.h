// "popups_settings.dat": which tutorials the player has completed, and which tip the pause window shows next.
#pragma once

#include "serialization/record.h"

namespace game {

struct PopupsSaveData {
  std::vector<std::uint8_t> CompletedTutorials;  // GameMode numbers without duplicates
  std::uint8_t PauseIconId = 0;

  bool operator==(const PopupsSaveData&) const = default;
};

}  // namespace game

template <>
struct serialization::Record<game::PopupsSaveData> {
  using Data = game::PopupsSaveData;
  static constexpr RecordInfo Info{.name = "PopupsSaveData", .classId = 1, .payloadType = 28};
  static constexpr std::tuple Fields{Field{1, &Data::CompletedTutorials, FieldRule::List},
                                     Field{2, &Data::PauseIconId}};
};
