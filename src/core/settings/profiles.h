// Two small profiles of the player: levels won ("game_profile.dat"), and when and how often the game was
// played ("user_profile.dat"). The first time they take over what earlier versions kept in the preferences.
#pragma once

#include "base/date_time.h"
#include "base/signal.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "serialization/records/settings.h"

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

  // What the seasonal events count: daily, ordinary and secret levels.
  unsigned TotalFinishedLevelsForLo() const;
  // With that count, whenever TotalFinishedLevels changes.
  base::Signal<unsigned> TotalFinishedLevelsForLoChanged;

  std::string ToString() const;  // for the log

 private:
  using Data = serialization::GameProfileSaveData;
  bool Set(int Data::*counter, int count);

  SaveFile<Data> _file;
};

class UserProfileManager {
 public:
  UserProfileManager(base::Path file, const IDataProvider& store);

  // The smallest date while none is recorded.
  base::DateTime InstallDate() const;
  void SetInstallDate(base::DateTime date);
  int LevelAttempt() const { return _file.Get().LevelAttempt; }
  void SetLevelAttempt(int count);
  void ClearAllUserData();

 private:
  SaveFile<serialization::UserProfileSaveData> _file;
};

}  // namespace core
