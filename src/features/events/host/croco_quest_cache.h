// "croco.dat": whether the croco quest was introduced, and its lost level that doesn't count yet. It is in
// the container whenever the live events are.
#pragma once

#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "features/events/wire/croco_save_data.h"
#include "game/flow/kinds/level_meta_infos.h"

namespace events {

class CrocoQuestCacheController {
 public:
  // Without a file, it takes over what earlier versions kept in `oldStore`.
  CrocoQuestCacheController(base::Path file, const core::IDataProvider& oldStore);

  bool NeedToShowOnBoardingPopup() const { return _file.Get().OnBoardingPopupShown == 0; }
  void OnBoardingPopupShowed();  // also when a level of the quest is asked for

  // A lost level counts only once the player has left it without a second chance, be it after a restart of
  // the application.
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
