// A lost level: the player is offered a second chance for a video. Turning it down, they may be asked whether
// they are sure, and then choose another difficulty, begin the same puzzle again or are back in the menu, as
// their kind of game has it.
#pragma once

#include <memory>
#include <string_view>

#include "base/scope.h"
#include "engine/motion/routine.h"
#include "game/core/play/game_over_settings.h"
#include "platform/ads/rewarded_manager.h"

namespace platform {
class AdModuleScreenProvider;
}
namespace ui {
class WindowsManager;
}

namespace game {

class AreYouSureController;
class StartLevelController;

// The reward that a second chance in this level is. Throws for a level that can't be lost.
std::string_view GetGameOverRewardKey(const ILevelMetaInfo* info);

class GameOverController {
 public:
  struct Services {
    ui::WindowsManager& Windows;
    platform::AdModuleScreenProvider& Screens;
    platform::RewardedManager& Rewarded;
    StartLevelController& StartLevel;
    const AreYouSureController& AreYouSure;
  };
  explicit GameOverController(const Services& services) : _services(services) {}
  ~GameOverController() { Stop(); }

  void Failed(GameOverSettings settings) {
    OfferSoon(std::make_shared<Loss>(Loss{std::move(settings)}), true);
  }
  // The scene is left: an offer that closes with it was not turned down.
  void Stop() {
    _delayed.Stop();
    _lifetime.Clear();
  }

 private:
  struct Loss {
    GameOverSettings Settings;
    bool IsAdsCompleted = false;  // the second chance is granted
    bool IsGivenBack = false;     // and the player can go on
  };
  using LossPtr = std::shared_ptr<Loss>;

  void OfferSoon(const LossPtr& loss, bool mayStillPlay = false);
  void OfferSecondChance(const LossPtr& loss);
  static void GiveBack(Loss& loss);
  static void TryGrantSecondChance(Loss& loss, platform::RewardedState state);
  void OnRewardedState(const LossPtr& loss, platform::RewardedState state);
  void OnFinallyDone(const LossPtr& loss);
  void OpenAreYouSurePopup(const LossPtr& loss);
  void OpenSelector(const LossPtr& loss);
  void RestartCurrentGame();

  Services _services;
  engine::RoutineHandle _delayed;
  base::Scope _lifetime;
};

}  // namespace game
