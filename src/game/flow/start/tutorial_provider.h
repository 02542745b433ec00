// The tutorials of the game modes: their pages, and which of them the player has completed.
#pragma once

#include "base/signal.h"
#include "base/terms/game_modes.h"
#include "game/flow/start/popups_data.h"

namespace engine {
class Template;
}

namespace game {

// Provides the pages that explain the rules of each game mode.
class ITutorialWindowContentProvider {
 public:
  virtual ~ITutorialWindowContentProvider() = default;
  // Returns null if there is no tutorial of this type.
  virtual const engine::Template* GetContent(base::TutorialType type) const = 0;
};

class TutorialProvider {
 public:
  explicit TutorialProvider(PopupsSerializationController& popups) : _popups(popups) {}

  base::Signal<base::GameMode> TutorialCompleted;
  bool IsTutorialComplete(base::GameMode mode) const { return _popups.IsTutorialCompleted(mode); }
  // Marks the tutorial as completed, whatever `state` is. TutorialCompleted is only raised if `state` is
  // true.
  void SetTutorialCompleteState(base::GameMode mode, bool state);
  const engine::Template* GetContent(base::GameMode mode) const;

 private:
  PopupsSerializationController& _popups;
};

}  // namespace game
