// Saves whether the croco quest's introduction was shown, and a lost level for as long as the player can
// still use the second chance.
#pragma once

#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "features/events/wire/croco_save_data.h"
#include "game/flow/kinds/level_meta_infos.h"

namespace events {

class CrocoQuestCacheController {
 public:
  // If the file doesn't exist, imports the data that earlier versions of the game saved in `oldPreferences`.
  CrocoQuestCacheController(base::Path file, const core::IDataProvider& oldPreferences);

  bool NeedToShowOnBoardingPopup() const { return _file.Get().OnBoardingPopupShown == 0; }
  void OnBoardingPopupShowed();  // also called when the player starts a level of the quest

  // A lost level for which the player can still use the second chance, even after a restart of the game.
  struct Fail {
    game::EventsLevelInfo Info;
    float SecondsPlayed = 0;
  };
  void CacheFail(const Fail& fail);
  std::optional<Fail> CachedFail();
  void ClearCachedFail();

 private:
  core::SaveFile<CrocoSaveData> _file;
};

}  // namespace events
