// Handles a lost level. The player can watch a video to get a second chance. Otherwise, the player chooses
// the next level, the same level starts again or the menu opens, depending on the kind of level.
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

// Returns the name of the advertisement placement for a second chance in this level. Throws an exception if
// this kind of level has no second chances.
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
    constexpr bool IgnoresTaps = true;
    OfferSecondChanceLater(std::make_shared<Loss>(Loss{std::move(settings)}), IgnoresTaps);
  }
  // Called when the player leaves the scene. An offer that closes because of this doesn't count as declined.
  void Stop() {
    _delayedOffer.Stop();
    _lifetime.Clear();
  }

 private:
  enum class LossState { Lost, SecondChanceGranted, Continued };
  struct Loss {
    GameOverSettings Settings;
    LossState State = LossState::Lost;
  };
  using LossPtr = std::shared_ptr<Loss>;

  void OfferSecondChanceLater(const LossPtr& loss, bool ignoresTaps = false);
  void OfferSecondChance(const LossPtr& loss);
  static void ContinueLevel(Loss& loss);
  static void TryGrantSecondChance(Loss& loss, platform::RewardedState state);
  void OnRewardedState(const LossPtr& loss, platform::RewardedState state);
  void OnFinallyDone(const LossPtr& loss);
  void OpenAreYouSurePopup(const LossPtr& loss);
  void OpenSelector(const LossPtr& loss);
  void RestartCurrentGame();

  Services _services;
  engine::RoutineHandle _delayedOffer;
  base::Scope _lifetime;
};

}  // namespace game
