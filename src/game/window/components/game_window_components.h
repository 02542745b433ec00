// All components of the game window.
#pragma once

#include "base/scope.h"
#include "game/window/components/game_window_ads_component.h"
#include "game/window/components/game_window_attempts_component.h"
#include "game/window/components/game_window_bar_component.h"
#include "game/window/components/game_window_inter_component.h"
#include "game/window/components/game_window_level_complete_component.h"
#include "game/window/components/game_window_options_component.h"
#include "game/window/components/game_window_pause_component.h"
#include "game/window/components/game_window_popup_controller.h"
#include "game/window/components/game_window_smart_hint_component.h"
#include "game/window/components/game_window_timer_component.h"
#include "game/window/components/game_window_tutorial_component.h"

namespace game {

// Lets features add their own components to the game window. Each new window calls these functions.
//
//   features.Components.push_back(
//       [](GameWindowModel& window) { return std::make_unique<BestScores>(window); });
struct GameWindowFeatures {
  std::vector<std::function<std::unique_ptr<GameWindowComponentBase>(GameWindowModel&)>> Components;
};

class GameWindowComponents {
 public:
  explicit GameWindowComponents(GameWindowModel& window);

  void Initialize();    // called when a level starts
  void UnInitialize();  // called when the level has ended
  void Subscribe();     // called when the window starts to accept input
  void UnSubscribe();
  // Shows the banner, unless the level has been won or a component prevents this.
  void ShowBanner();

  GameWindowTimerComponent Timer;
  GameWindowBarComponent Bar;
  GameWindowInterComponent Inter;
  GameWindowSmartHintComponent SmartHints;
  GameWindowAdsComponent Ads;
  GameWindowPopupController Popups;
  GameWindowTutorialComponent Tutorial;
  GameWindowPauseComponent Pause;
  GameWindowAttemptsComponent Attempts;
  GameWindowLevelCompleteComponent LevelComplete;
  GameWindowOptionsComponent Options;

 private:
  void AddFeatureComponents();
  void Connect();
  void ConnectAdTriggers();
  template <class... Arguments, class Handler>
  void Connect(base::Signal<Arguments...>& signal, Handler handler) {
    _connections.Listen(signal, std::move(handler));
  }

  GameWindowModel& _window;
  std::vector<std::unique_ptr<GameWindowComponentBase>> _featureComponents;
  // The components that are members of this class, in the order of their declaration, followed by those in
  // `_featureComponents`.
  std::vector<GameWindowComponentBase*> _components;
  base::Scope _connections;  // must be destroyed before the components
};

}  // namespace game
