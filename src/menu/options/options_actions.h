// The actions of links in the options and on the screen "Me", for example help, rules, privacy and other
// games. Each action waits for a moment, and further taps are ignored during this time, so that a double tap
// opens only one page.
#pragma once

#include <functional>
#include <string>

#include "base/signal.h"
#include "engine/motion/routine.h"

namespace menu {

class OptionsButtonActions {
 public:
  using Action = std::function<void()>;
  static constexpr float DelayedCallTimeout = 0.2f;  // real seconds

  ~OptionsButtonActions() { _pending.Stop(); }

  void Help();
  void NewMessage();  // opens the player's support requests
  void PrivacyPreferences();
  void PrivacyRights();
  void Rules();
  // Opens a web page on which the player can solve a puzzle. The result is sent to analytics.
  void MathPuzzle();
  void CrossPromo();

  // The entries for these pages are disabled if DeploymentSettings doesn't contain their addresses.
  static bool HasRules();
  static bool HasMathPuzzle();
  static bool HasCrossPromo();

  // Opens the promoted game without a delay, or its page in the store if it isn't installed.
  static void OpenPromotedApp();
  static void OpenNoInternetPopup();

 private:
  void DelayedCall(Action action);
  void OnMiniGameCallback(const std::string& data);

  engine::RoutineHandle _pending;
  base::Subscription _miniGame;  // only set while a mini-game is open
};

}  // namespace menu
