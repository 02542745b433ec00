// Stores in "popups_settings.dat" which game modes have been explained to the player, and which tip the pause
// window shows next.
#pragma once

#include "base/signal.h"
#include "base/terms/game_modes.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
#include "serialization/records/settings.h"

namespace engine {
class Template;
}

namespace game {

class PopupsSerializationController {
 public:
  // If the file doesn't exist yet, the values are imported from the preferences of earlier versions.
  PopupsSerializationController(base::Path file, const core::IPreferences& preferences,
                                const core::IDataProvider& store);

  bool IsTutorialCompleted(base::GameMode mode) const;
  void CompleteTutorial(base::GameMode mode);
  int PauseIconId() const { return _file.Get().PauseIconId; }
  void SetPauseIconId(int id);

 private:
  core::SaveFile<serialization::PopupsSaveData> _file;
};

// The pages that explain the rules of each game mode. The tutorial feature adds them to the service
// container.
class ITutorialWindowContentProvider {
 public:
  virtual ~ITutorialWindowContentProvider() = default;
  // Returns null if there is no explanation.
  virtual const engine::Template* GetContent(base::TutorialType type) const = 0;
};

class TutorialProvider {
 public:
  explicit TutorialProvider(PopupsSerializationController& popups) : _popups(popups) {}

  base::Signal<base::GameMode> TutorialCompleted;
  bool IsTutorialComplete(base::GameMode mode) const { return _popups.IsTutorialCompleted(mode); }
  // Always marks the tutorial as completed. `state` only decides whether TutorialCompleted is raised.
  void SetTutorialCompleteState(base::GameMode mode, bool state);
  const engine::Template* GetContent(base::GameMode mode) const;

 private:
  PopupsSerializationController& _popups;
};

}  // namespace game
