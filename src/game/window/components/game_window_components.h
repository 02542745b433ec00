// Everything that the window of a level does, in the order in which each step reaches it, and who hears whom.
#pragma once

#include "base/scope.h"
#include "game/window/components/game_window_ads_component.h"
#include "game/window/components/game_window_bar_component.h"
#include "game/window/components/game_window_inter_component.h"
#include "game/window/components/game_window_level_complete_component.h"
#include "game/window/components/game_window_options_component.h"
#include "game/window/components/game_window_pause_component.h"
#include "game/window/components/game_window_smart_hint_component.h"
#include "game/window/popups/game_window_popup_controller.h"

namespace game {

// What features do in the window of a level, such as showing best scores. Each adds its own component once,
// when it is bound; they come after the window's own. One that is an IGameWindowAnimationBlocker holds
// advertisements back.
//
//   features.Components.push_back(
//       [](GameWindowModel& window) { return std::make_unique<BestScores>(window); });
struct GameWindowFeatures {
  std::vector<std::function<std::unique_ptr<GameWindowComponentBase>(GameWindowModel&)>> Components;
};

class GameWindowComponents {
 public:
  explicit GameWindowComponents(GameWindowModel& window);

  void Initialize();    // a level begins
  void UnInitialize();  // it has ended
  void Subscribe();     // the window takes input
  void UnSubscribe();
  // Unless something keeps it away.
  void ShowBanner();

  GameWindowBarComponent Bar;
  GameWindowInterComponent Inter;
  GameWindowSmartHintComponent SmartHints;
  GameWindowAdsComponent Ads;
  GameWindowPopupController Popups;
  GameWindowPauseComponent Pause;
  GameWindowAttemptsComponent Attempts;
  GameWindowLevelCompleteComponent LevelComplete;
  GameWindowOptionsComponent Options;

 private:
  void AddFeatures();
  void Connect();
  template <class... Arguments, class Handler>
  void Connect(base::Signal<Arguments...>& signal, Handler handler) {
    _wires.Listen(signal, std::move(handler));
  }

  GameWindowModel& _window;
  std::vector<std::unique_ptr<GameWindowComponentBase>> _features;
  std::vector<GameWindowComponentBase*> _components;  // all, in their order
  base::Scope _wires;                                 // end first
};

}  // namespace game
