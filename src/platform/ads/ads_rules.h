// Hides the status bar during advertisements, shows cross promotions, and warns the player about the
// advertisement before a level.
#pragma once

#include "base/terms/game_terms.h"
#include "engine/motion/routine.h"
#include "platform/ads/ads_manager.h"

namespace platform {

// Hides the status bar while an interstitial or a rewarded video is shown.
class AdsStateChangedController final : public core::EInitializeBase {
 public:
  std::vector<core::TypeKey> Dependencies() const override;

 private:
  void OnInitialize() override;
  base::Subscription _interstitialSubscription;
  base::Subscription _rewardedSubscription;
};

// Offers another of the publisher's games when the menu or a level opens for the first time, and after that,
// whenever a new session begins.
class MainCrossPromoController {
 public:
  enum class Placement { Menu = 0, Game = 1, Session = 2 };

  explicit MainCrossPromoController(AdsManager& ads) : _ads(ads) {}
  ~MainCrossPromoController() { _adsWait.Stop(); }
  // If the advertising module isn't ready yet, waits until it is.
  void ShowCrossPromo(Placement placement);

 private:
  engine::Routine WaitForAds();
  void ShowOncePerSession(Placement placement);

  AdsManager& _ads;
  std::vector<Placement> _pendingPlacements;
  engine::RoutineHandle _adsWait;
  bool _isShownOnStart = false;
};

// Warns the player about the advertisement that precedes a level. Does nothing if no advertisement is ready,
// or if the player hasn't finished the tutorial of the current game mode.
class AdWarningController {
 public:
  struct Game {
    std::function<bool(base::GameMode)> IsTutorialComplete;
    // Shows the warning for a moment, and then calls `whenClosed`.
    std::function<void(std::function<void()> whenClosed)> OpenWarning;
  };
  AdWarningController(const AdsManager& ads, Game game) : _ads(ads), _game(std::move(game)) {}

  // Returns false, and calls neither callback, if no warning is shown.
  bool TryShowAdWarning(std::string_view placement, std::function<void()> onClosed,
                        const std::function<void()>& onStart = {}) const;

 private:
  const AdsManager& _ads;
  Game _game;
};

}  // namespace platform
