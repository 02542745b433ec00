#include "platform/ads/main_cross_promo_controller.h"

#include "core/scene/frames.h"

namespace platform {

void MainCrossPromoController::ShowCrossPromo(Placement placement) {
  if (_ads.IsInitialized()) return ShowOncePerSession(placement);
  _pendingPlacements.push_back(placement);
  if (!_adsWait.IsRunning()) _adsWait = core::CoroutineManager::StartCor(WaitForAds());
}

engine::Routine MainCrossPromoController::WaitForAds() {
  while (!_ads.IsInitialized()) co_await engine::EndOfFrame();
  for (const Placement placement : std::exchange(_pendingPlacements, {})) ShowOncePerSession(placement);
}

void MainCrossPromoController::ShowOncePerSession(Placement placement) {
  if (_isShownOnStart != (placement == Placement::Session)) return;
  _isShownOnStart = true;
  _ads.ShowCrossPromo();
}

}  // namespace platform
