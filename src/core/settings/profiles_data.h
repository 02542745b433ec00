#pragma once

#include "serialization/record.h"

namespace core {

// "game_profile.dat": how many levels the player has won.
struct GameProfileSaveData {
  bool IsMigrated = false;
  int TotalFinishedLevels = 0;
  int TotalFinishedDcLevels = 0;
  int TotalFinishedMainLevels = 0;
  int TotalFinishedSecretLevels = 0;

  bool operator==(const GameProfileSaveData&) const = default;
};

// "user_profile.dat": when the game was installed, and how many levels have been started.
struct UserProfileSaveData {
  bool IsMigrated = false;
  // A date in the format of base::ToPackedDate, in decimal. Any other text means that the date is unknown.
  std::string InstallDate;
  int LevelAttempt = 0;  // the number of levels that have been started

  bool operator==(const UserProfileSaveData&) const = default;
};

}  // namespace core

template <>
struct serialization::Record<core::GameProfileSaveData> {
  using Data = core::GameProfileSaveData;
  static constexpr RecordInfo Info{.name = "GameProfileSaveData", .classId = 1, .payloadType = 26};
  static constexpr std::tuple Fields{Field{1, &Data::IsMigrated}, Field{2, &Data::TotalFinishedLevels},
                                     Field{3, &Data::TotalFinishedDcLevels},
                                     Field{4, &Data::TotalFinishedMainLevels},
                                     Field{5, &Data::TotalFinishedSecretLevels}};
};

// Older files contain fields with the indices 3, 5 and 6. Never use these indices for new fields.
template <>
struct serialization::Record<core::UserProfileSaveData> {
  using Data = core::UserProfileSaveData;
  static constexpr RecordInfo Info{.name = "UserProfileSaveData", .classId = 2, .payloadType = 27};
  static constexpr std::tuple Fields{Field{1, &Data::IsMigrated}, Field{2, &Data::InstallDate},
                                     Field{4, &Data::LevelAttempt}};
};
