// Which modes the player has been taught, and where the pause window's tips have got to: both last in
// "popups_settings.dat".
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
  // The first time it takes over what earlier versions kept in the preferences.
  PopupsSerializationController(base::Path file, const core::IPreferences& preferences,
                                const core::IDataProvider& store);

  bool IsTutorialCompleted(base::GameMode mode) const;
  void CompleteTutorial(base::GameMode mode);
  int PauseIconId() const { return _file.Get().PauseIconId; }
  void SetPauseIconId(int id);

 private:
  core::SaveFile<serialization::PopupsSaveData> _file;
};

// The pages that explain the rules. The window that shows them binds it.
class ITutorialWindowContentProvider {
 public:
  virtual ~ITutorialWindowContentProvider() = default;
  virtual const engine::Template* GetContent(base::TutorialType type) const = 0;  // none: not explained
};

class TutorialProvider {
 public:
  explicit TutorialProvider(PopupsSerializationController& popups) : _popups(popups) {}

  base::Signal<base::GameMode> TutorialCompleted;
  bool IsTutorialComplete(base::GameMode mode) const { return _popups.IsTutorialCompleted(mode); }
  // Is never asked about again in any case; only a true `state` is told.
  void SetTutorialCompleteState(base::GameMode mode, bool state);
  const engine::Template* GetContent(base::GameMode mode) const;

 private:
  PopupsSerializationController& _popups;
};

}  // namespace game
