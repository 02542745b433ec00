// Offers another of the publisher's games when the menu or a level opens for the first time, and after that,
// whenever a new session begins.
#pragma once

#include <vector>

#include "engine/motion/routine.h"
#include "platform/ads/ads_manager.h"

namespace platform {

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

}  // namespace platform
