// Two files with data about the player: how many levels they have won ("game_profile.dat"), and the
// installation date and the number of started levels ("user_profile.dat"). If a file can't be read, the
// values of older versions are imported.
#pragma once

#include "base/date_time.h"
#include "base/signal.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "core/settings/profiles_data.h"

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
