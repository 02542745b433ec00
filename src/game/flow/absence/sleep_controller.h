// Takes players back to the menu if they return to the game after a long absence. While the game is in the
// background, a splash screen covers it.
//
// If something must be done before the game returns to the menu, request a delay in seconds:
//
//   sleep.AddForceQuitDelayRequest("st_game", 0.02f);
#pragma once

#include <map>
#include <string>

#include "base/disposable.h"
#include "base/ref.h"
#include "engine/motion/routine.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/flow/scenes/scene_helper.h"
#include "platform/services/vard_app_controller.h"

namespace core {
class IConfigController;
}
namespace platform {
class AdsManager;
class RewardedManager;
}  // namespace platform
namespace ui {
class SplashWindowView;
}

namespace game {

// For features whose screens must close when a player returns after a long absence. OnHandle() is called if
// ShouldProcess() returns true. At the moment, no feature uses this.
class ISleepProcessor : public base::Tracked {
 public:
  virtual ~ISleepProcessor() = default;
  virtual bool ShouldProcess() const = 0;
  virtual void OnHandle() = 0;
};

class SleepController final : public base::DisposableObject {
 public:
  struct Services {
    platform::VardAppController& App;
    const core::IConfigController& Config;
    platform::AdsManager& Ads;
    platform::RewardedManager& Rewarded;
    GameQuitDataSerializationController& QuitData;
    SceneHelper& Scenes;
    game::CrossSceneData& CrossSceneData;
  };
  // `splash` may be destroyed before this object.
  SleepController(Services services, ui::SplashWindowView& splash);
  ~SleepController() override { _forceQuitRoutine.Stop(); }

  // Raised before the player is taken to the menu after a long absence. Subscribers must cancel everything
  // that could still open a level.
  base::Signal<> OnLoadMenu;

  // Returns how long the player may be away and still continue the level.
  base::TimeSpan Timeout() const;
  // Called on launch. Returns true if the player was away for longer than Timeout(), or if this is unknown.
  bool IsTimeoutEnd() const;
  bool IsCorrectDcDate(base::DateTime date) const;

  // Waits `seconds` before taking the player to the menu. If several requesters set a delay, the shortest one
  // counts.
  void AddForceQuitDelayRequest(std::string requesterId, float seconds);
  void RemoveForceQuitDelayRequest(const std::string& requesterId);

  // While `isOpen` returns true, the player isn't taken to the menu.
  void AddBlocker(std::function<bool()> isOpen) { _blockers.push_back(std::move(isOpen)); }
  void AddProcessor(ISleepProcessor& processor) { _processors.emplace_back(processor); }

  bool NeedForceQuit() const;
  void ForceQuit();

 private:
  void OnFocusChanged(bool hasFocus);
  void OnAppStateChanged(platform::VardAppState state);
  void OnReturnToGame();
  bool IsScreenOutdated() const;
  void StopCurrentActivities();
  void HideSplashInMenu();
  void ShowSplash();
  void HideSplash();

  Services _services;
  base::Ref<ui::SplashWindowView> _splash;
  platform::VardAppState _state = platform::VardAppState::foreground;
  base::DateTime _backgroundStart;
  std::map<std::string, float> _delays;
  std::vector<std::function<bool()>> _blockers;
  std::vector<base::Ref<ISleepProcessor>> _processors;
  engine::RoutineHandle _forceQuitRoutine;
  base::Subscription _menuLoaded;
};

}  // namespace game
