// Decides whether an advertisement may interrupt the level, creates the animation that announces it, and
// shows the advertisement. "Inter" stands for interstitial, an advertisement that covers the whole screen.
#pragma once

#include "engine/scene/fields.h"
#include "features/countdown/rules/game_inter_config.h"
#include "game/core/play/timer.h"
#include "platform/ads/interstitial_ad.h"

namespace core {
class GameProfileManager;
}
namespace platform {
class VardAppController;
}

namespace countdown {

// The overlays listed in config/countdown.xml. Only the first one is used.
struct GameInterAnimConfig {
  static constexpr std::string_view RecordName = "GameInterAnimConfig";
  std::vector<std::string> AnimationOptions;  // names of layouts
  void Describe(engine::Fields& fields) { fields("overlay", AnimationOptions); }
  // Creates an overlay as a child of `parent`. Returns null if no layout is configured at `index`, or if the
  // layout isn't an overlay.
  game::IGameInterAnimation* GetAnimation(std::size_t index, engine::Node& parent) const;
};

class GameInterController final : public game::IGameInterController {
 public:
  struct Services {
    engine::Engine& Engine;
    platform::VardAppController& App;
    const GameInterConfigProvider& Config;
    platform::AdsManager& Ads;
    const core::GameProfileManager& Profile;
  };
  GameInterController(const Services& services, GameInterAnimConfig animations);

  void ResetInterDelay() override;
  // Returns true if an advertisement may interrupt the level now. If none is available, although the player
  // has won enough levels, also reports the missed opportunity.
  bool IsInterstitialReady(GameInterTriggerType trigger, base::LevelDifficulty difficulty,
                           int countEmptyCells) override;
  void ShowInter(GameInterTriggerType trigger, base::LevelDifficulty difficulty,
                 std::function<void()> onComplete) override;
  game::IGameInterAnimation& GetInterAnimation(engine::Node& parent) override;

  float GetTimeLeftForNextInter(float interDelay);
  void SetTimerFreezeFactor(game::TimerFreezeFactors factor, bool isSet);

 private:
  bool HasAdvertisement() const;
  void ReportMissedOpportunity();
  void Finish();

  Services _services;
  GameInterAnimConfig _animations;
  game::Timer _delayTimer;
  platform::InterstitialAd _interstitial;
  std::function<void()> _onCompleteInter;
  base::Scope _scope;
};

}  // namespace countdown
