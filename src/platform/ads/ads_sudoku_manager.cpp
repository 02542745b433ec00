#include "platform/ads/ads_sudoku_manager.h"

#include "base/runtime.h"
#include "core/settings/profiles.h"
#include "platform/services/vard_app_controller.h"

namespace platform {

namespace {
constexpr double DaysWithoutPauseAds = 14;
}

void AdsSudokuManager::OnInitialized() {
  AdsManager::OnInitialized();
  SetBannerEnabled(true);
  SetInterstitialEnabled(true);
  SetRewardedEnabled(true);
  SetCrossPromoEnabled(true);
}

bool AdsSudokuManager::ShowInterstitial(std::string_view placement) {
  const base::DateTime now = base::Runtime::Current().clock->UtcNow();
  if (placement == AdsPlacements::PauseLevel &&
      _app.InstallDate().ToUniversalTime() > now.AddDays(-DaysWithoutPauseAds))
    return false;
  return AdsManager::ShowInterstitial(placement);
}

void AdsSudokuManager::AddLevelAttempt() {
  _profile.SetLevelAttempt(_profile.LevelAttempt() + 1);
  SetLevelAttempt(_profile.LevelAttempt());
}

}  // namespace platform
