#include "platform/ads/ads_state_changed_controller.h"

#include "core/services/project_context.h"
#include "platform/ads/ads_manager.h"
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

}  // namespace platform
