// What the links among the options do, the same in the options' window and on the screen "Me": help, rules,
// privacy, other games. Each waits a moment, and a second tap meanwhile is forgotten, so that a double tap
// opens one page.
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
  void NewMessage();  // the player's requests
  void PrivacyPreferences();
  void PrivacyRights();
  void Rules();
  void MathPuzzle();  // a page to play on; how that ends is told to analytics
  void CrossPromo();

  // Pages that only the publisher knows: without their address there is nothing to open.
  static bool HasRules();
  static bool HasMathPuzzle();
  static bool HasCrossPromo();

  static void OpenPromotedApp();  // at once; its page in the store when it is not installed
  static void OpenNoInternetPopup();

 private:
  void DelayedCall(Action action);
  void OnMiniGameCallback(const std::string& data);

  engine::RoutineHandle _pending;
  base::Subscription _miniGame;  // while one is open
};

}  // namespace menu
