// Two files with data about the player: how many levels they have won ("game_profile.dat"), and the
// installation date and the number of started levels ("user_profile.dat"). If a file can't be read, the
// values of older versions are imported.
#pragma once

#include "base/date_time.h"
#include "base/signal.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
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

namespace core {

class GameProfileManager {
 public:
  GameProfileManager(base::Path file, const IDataProvider& store);

  int TotalFinishedLevels() const { return _file.Get().TotalFinishedLevels; }
  int TotalFinishedDcLevels() const { return _file.Get().TotalFinishedDcLevels; }
  int TotalFinishedMainLevels() const { return _file.Get().TotalFinishedMainLevels; }
  int TotalFinishedSecretLevels() const { return _file.Get().TotalFinishedSecretLevels; }
  void SetTotalFinishedLevels(int count);
  void SetTotalFinishedDcLevels(int count);
  void SetTotalFinishedMainLevels(int count);
  void SetTotalFinishedSecretLevels(int count);

  // Returns the number of wins that count for seasonal events: daily challenges, ordinary levels and secret
  // levels.
  unsigned TotalFinishedLevelsForLo() const;
  // Raised when TotalFinishedLevels() changes, even if the new win doesn't count for seasonal events. The
  // argument is the result of TotalFinishedLevelsForLo().
  base::Signal<unsigned> TotalFinishedLevelsForLoChanged;

  std::string ToString() const;  // for the log

 private:
  using Data = GameProfileSaveData;
  bool SetCounter(int Data::*counter, int count);

  SaveFile<Data> _file;
};

class UserProfileManager {
 public:
  UserProfileManager(base::Path file, const IDataProvider& store);

  // Returns the earliest possible date if none is stored.
  base::DateTime InstallDate() const;
  void SetInstallDate(base::DateTime date);
  int LevelAttempt() const { return _file.Get().LevelAttempt; }
  void SetLevelAttempt(int count);
  void ClearAllUserData();

 private:
  SaveFile<UserProfileSaveData> _file;
};

}  // namespace core
