// Makes the level visible when it starts. If this kind of puzzle is new to the player, shows a tutorial
// instead of the start message. Only live event levels with a time limit show both.
#pragma once

#include "game/window/components/game_window_popup_controller.h"
#include "game/window/window_features.h"

namespace game {

class GameWindowTutorialComponent final : public GameWindowComponentBase {
 public:
  // `popups` shows the start message.
  GameWindowTutorialComponent(GameWindowModel& window, GameWindowPopupController& popups);

  void ShowLevel();
  // Returns true until the tutorial is complete.
  bool IsBannerShowBlocked() const override;

 private:
  bool TryShowTutorial(TutorialShowType type, std::function<void()> onComplete);
  void ShowLevelBehindTutorial();
  void OnCompleteHide();
  void ActivateGameScreen();

  GameWindowPopupController& _popups;
  IGameTutorials* _tutorials;  // null if the game has no tutorials
};

}  // namespace game
