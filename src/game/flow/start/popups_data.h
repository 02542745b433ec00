// Stores which game modes have been explained to the player, and which tip the pause window shows next.
#pragma once

#include "base/terms/game_modes.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "serialization/records/settings.h"

namespace game {

class PopupsSerializationController {
 public:
  // If the file doesn't exist yet, imports the values that earlier versions stored in the preferences.
  PopupsSerializationController(base::Path file, const core::IPreferences& preferences,
                                const core::IDataProvider& store);

  bool IsTutorialCompleted(base::GameMode mode) const;
  void CompleteTutorial(base::GameMode mode);
  int PauseIconId() const { return _file.Get().PauseIconId; }
  void SetPauseIconId(int id);

 private:
  core::SaveFile<serialization::PopupsSaveData> _file;
};

}  // namespace game
