#include "platform/ads/ads_rules.h"

#include "base/terms/game_modes.h"
#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "platform/services/vard_utils.h"

namespace platform {

std::vector<core::TypeKey> AdsStateChangedController::Dependencies() const {
  return core::Types<VardUtils, AdsManager>();
}

void AdsStateChangedController::OnInitialize() {
  auto& utils = core::ProjectContext::Get<VardUtils>();
  auto& ads = core::ProjectContext::Get<AdsManager>();
  const auto hideStatusBarDuringAd = [&utils](AdState state) {
    if (state == AdState::showing) utils.HideStatusBar();
    if (state == AdState::closed) utils.ShowStatusBar();
  };
  _interstitialSubscription = ads.InterstitialStateChanged.Subscribe(hideStatusBarDuringAd);
  _rewardedSubscription = ads.RewardedStateChanged.Subscribe(hideStatusBarDuringAd);
  SetInitialized();
}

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

bool AdWarningController::TryShowAdWarning(std::string_view placement, std::function<void()> onClosed,
                                           const std::function<void()>& onStart) const {
  if (!_game.IsTutorialComplete(base::GameModeHelper::CurrentGameMode)) return false;
  if (!_ads.IsInterstitialReady(placement)) return false;
  if (onStart) onStart();
  _game.OpenWarning(std::move(onClosed));
  return true;
}

}  // namespace platform
