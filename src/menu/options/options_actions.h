// The actions of links in the options, such as help, rules and privacy. Each one starts after a short delay,
// so that a double tap opens only one page.
#pragma once

#include <functional>

#include "engine/motion/routine.h"
#include "menu/options/mini_game.h"

namespace menu {

class OptionsButtonActions {
 public:
  using Action = std::function<void()>;
  static constexpr float DelayedCallTimeout = 0.2f;  // in real time, in seconds

  ~OptionsButtonActions() { _delayedCall.Stop(); }

  void Help();
  void NewMessage();  // opens the player's messages to customer support
  void PrivacyPreferences();
  void PrivacyRights();
  void Rules();
  // Opens a web page with a small puzzle.
  void MathPuzzle();
  void CrossPromo();

  // Return false if DeploymentSettings contains no URL for the page. Its entry in the options is then
  // disabled.
  static bool HasRules();
  static bool HasMathPuzzle();
  static bool HasCrossPromo();

  // Opens the promoted game immediately, or its store page if it isn't installed.
  static void OpenPromotedApp();
  static void OpenNoInternetPopup();

 private:
  void DelayedCall(Action action);

  engine::RoutineHandle _delayedCall;
  MiniGame _miniGame;
};

}  // namespace menu
