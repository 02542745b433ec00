// Remembers whether the croco quest's introduction was shown, and stores a lost level of the quest until the
// loss counts. Both are saved in "croco.dat". This service exists whenever live events are enabled, even if
// the quest itself is disabled.
#pragma once

#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "features/events/wire/croco_save_data.h"
#include "game/flow/kinds/level_meta_infos.h"

namespace events {

class CrocoQuestCacheController {
 public:
  // If the file doesn't exist, takes over the data that earlier versions saved in `oldStore`.
  CrocoQuestCacheController(base::Path file, const core::IDataProvider& oldStore);

  bool NeedToShowOnBoardingPopup() const { return _file.Get().OnBoardingPopupShown == 0; }
  void OnBoardingPopupShowed();  // also called when the player starts a level of the quest

  // A lost level. The loss counts only once the player has left the level without using the second chance,
  // which can also happen after a restart of the game.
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
