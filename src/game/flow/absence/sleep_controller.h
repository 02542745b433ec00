// What happens when the player comes back after a long time: instead of a stale level or a forgotten settings
// window there is the menu. While the game is away a splash covers what the system shows of it.
//
//   sleep.AddForceQuitDelayRequest("st_game", 0.02f);   // a lost level wants to be told first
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

// A module that must act when the menu is forced, or that wants it forced.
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
  // `splash` stays where it is for the whole run, above everything.
  SleepController(Services services, ui::SplashWindowView& splash);
  ~SleepController() override { _forced.Stop(); }

  // The menu is about to be forced: whatever would still open a level must not.
  base::Signal<> OnLoadMenu;

  // How long the player may be away, as the remote configuration has it now.
  base::TimeSpan Timeout() const;
  // The same question for a new start; true also when nobody knows since when.
  bool IsTimeoutEnd() const;
  bool IsCorrectDcDate(base::DateTime date) const;

  // The shortest of these waits before the menu is forced.
  void AddForceQuitDelayRequest(std::string requesterId, float seconds);
  void RemoveForceQuitDelayRequest(const std::string& requesterId);

  // While one of these answers true the player is never taken away from what they see.
  void NeverWhile(std::function<bool()> isOpen) { _exceptions.push_back(std::move(isOpen)); }
  void AddProcessor(ISleepProcessor& processor) { _processors.emplace_back(processor); }

  bool NeedForceQuit() const;
  void ForceQuit();

 private:
  void OnFocusChanged(bool hasFocus);
  void OnAppStateChanged(platform::VardAppState state);
  void OnReturn();
  bool IsLeftBehind() const;
  void ShowSplash();
  void HideSplash();

  Services _services;
  base::Ref<ui::SplashWindowView> _splash;
  platform::VardAppState _state = platform::VardAppState::foreground;
  base::DateTime _enterInBackground;
  std::map<std::string, float> _delays;
  std::vector<std::function<bool()>> _exceptions;
  std::vector<base::Ref<ISleepProcessor>> _processors;
  engine::RoutineHandle _forced;
  base::Subscription _menuLoaded;
};

}  // namespace game
