// The player's avatars and the file that mirrors them. After a failed save the record in memory stays good
// and goes out with the next one. A pointer into it holds until its list changes: screens keep ids or copies.
#pragma once

#include "base/signal.h"
#include "features/avatars/rules/avatars_file.h"
#include "features/avatars/wire/avatar_models.h"

namespace avatars {

class AvatarsDataController {
 public:
  explicit AvatarsDataController(const base::Path& opsSaveDirectory);  // loads the file, or makes it

  AvatarsDataModel Data;
  bool Save();
  void SetModuleVersion(std::string_view version);

  // Only the default avatar or one that the player owns. Answers whether it is the chosen one now.
  bool SetUserAvatar(AvatarId id, AvatarType type);
  base::Signal<> UserAvatarChanged;
  const AvatarModel* GetUserAvatarModel();  // none: the default avatar

  AvatarBasicModel* GetBasicModel(AvatarId id) { return FindAvatar(Data.BasicModels, id); }
  AvatarSpecialModel* GetSpecialModel(AvatarId id) { return FindAvatar(Data.SpecialModels, id); }
  AvatarsBasicSyncModel* GetBasicSyncModel(AvatarId id) { return FindAvatar(Data.BasicSyncModels, id); }
  // The one that progress goes to. The widget first finishes showing an unlock.
  AvatarBasicModel* GetCurrentBasicAvatarModel(bool onWidget);
  // The next whose reward is still to be shown; unless forced, only after the widget has shown it complete.
  AvatarBasicModel* GetRewardScreenModel(bool forceIsShownOnWidget);

  // Of special or general avatars.
  std::vector<AvatarId>& CachedIds(AvatarType type);
  void AddCachedId(AvatarType type, AvatarId id);
  std::string& CatalogEtag(AvatarType type);

  base::Path CachePath() const { return _file.Folder(); }
  std::optional<AvatarsDataModel> GetModuleSaveFile();  // a damaged one is kept under another name
  void Clear();                                         // deletes the folder; `Data` stays

  static std::uint32_t Now();  // as a ReceivedTimestamp

 private:
  AvatarsFile _file;
};

}  // namespace avatars
