#include "platform/ads/ads_manager.h"

#include <cmath>

#include "core/device/screen_utils.h"
#include "core/reports/log.h"
#include "engine/engine.h"

namespace platform {

namespace {
constexpr AndroidModule Ads = AndroidModule::Ads;
}

void AdsManager::OnInitialize() {
  _native.On("EASdkInitialized", [this](const core::Json&) {
    if (!IsInitialized()) OnInitialized();
  });
  _native.OnState<AdState>("EAInterstitialStateChanged",
                           [this](AdState state) { OnInterstitialStateChanged(state); });
  _native.OnState<AdState>("EARewardedStateChanged",
                           [this](AdState state) { OnRewardedStateChanged(state); });
  _native.OnState<CrossPromoState>("ECrossPromoCallbackChanged",
                                   [this](CrossPromoState state) { OnCrossPromoStateChanged(state); });
  const bool writesLog = core::ELog::IsLog("[ads]");
  AndroidInvoker::CallStatic(Ads, "AdsInit", writesLog ? R"({"logs":True})" : R"({"logs":False})");
}

void AdsManager::SetEnabled(AdFormat& format, bool isEnabled, std::string_view methodSuffix) {
  if (format.isEnabled == isEnabled) return;
  format.isEnabled = isEnabled;
  if (!methodSuffix.empty())
    AndroidInvoker::CallStatic(Ads, (isEnabled ? "Enable" : "Disable") + std::string(methodSuffix));
}

void AdsManager::SetCrossPromoEnabled(bool isEnabled) {
  SetEnabled(_crossPromo, isEnabled, {});
  if (!isEnabled || _isCrossPromoInitialized) return;
  _isCrossPromoInitialized = true;
  AndroidInvoker::CallStatic(AndroidModule::CrossPromo, "CrossPromoInit");
}

bool AdsManager::IsInterstitialReady(std::string_view placement) const {
  return _interstitial.isEnabled && AndroidInvoker::CallStatic<bool>(Ads, "IsInterstitialReady", placement);
}
bool AdsManager::IsRewardedReady(std::string_view placement) const {
  return _rewarded.isEnabled && AndroidInvoker::CallStatic<bool>(Ads, "IsRewardedCached", placement);
}

template <class... Placement>
bool AdsManager::Show(const AdFormat& format, AndroidModule module, std::string_view method,
                      Placement... placement) {
  if (!format.isEnabled) return false;
  if (_screenRotator) _screenRotator->BeforeShowCall();
  return AndroidInvoker::CallStatic<bool>(module, method, placement...);
}

bool AdsManager::ShowInterstitial(std::string_view placement) {
  if (!Show(_interstitial, Ads, "ShowInterstitial", placement)) return false;
  OnInterstitialStateChanged(AdState::showing);
  return true;
}
bool AdsManager::ShowRewardedVideo(std::string_view placement) {
  if (!Show(_rewarded, Ads, "ShowRewarded", placement)) return false;
  OnRewardedStateChanged(AdState::showing);
  return true;
}
bool AdsManager::ShowCrossPromo() {
  if (!Show(_crossPromo, AndroidModule::CrossPromo, "CrossPromoShow")) return false;
  OnCrossPromoStateChanged(CrossPromoState::showing);
  return true;
}

template <class State>
void AdsManager::OnStateChanged(AdFormat& format, base::Signal<State>& stateChanged,
                                Callback<State>& activeCallback, State state) {
  // Copy the callback, because `closed` resets `activeCallback` but must still be reported.
  const Callback<State> callback = activeCallback;
  if (state == State::showing || state == State::shown) format.isShown = true;
  if (state == State::closed) {
    format.isShown = false;
    activeCallback = nullptr;
  }
  stateChanged.Invoke(state);
  if (callback) callback(state);
}

void AdsManager::OnInterstitialStateChanged(AdState state) {
  if (_screenRotator) _screenRotator->OnAdsStateChanged(state);
  OnStateChanged(_interstitial, InterstitialStateChanged, _currentAdsCallback, state);
}
void AdsManager::OnRewardedStateChanged(AdState state) {
  if (_screenRotator) _screenRotator->OnAdsStateChanged(state);
  OnStateChanged(_rewarded, RewardedStateChanged, _currentAdsCallback, state);
}
void AdsManager::OnCrossPromoStateChanged(CrossPromoState state) {
  OnStateChanged(_crossPromo, CrossPromoStateChanged, _currentCrossPromoCallback, state);
}

void AdsManager::ShowBanner(VardBannerPosition position, std::string_view placement) {
  const bool isBottom = position == VardBannerPosition::bottom;
  ShowBanner(position, placement,
             isBottom ? static_cast<int>(std::ceil(core::ScreenUtils::SafeArea().y)) : 0);
}

void AdsManager::ShowBanner(VardBannerPosition position, std::string_view placement, int insetPixels) {
  if (!_banner.isEnabled) return;
  _banner.isShown = true;
  AndroidInvoker::CallStatic(Ads, "ShowBanner", placement,
                             position == VardBannerPosition::bottom ? "BOTTOM" : "TOP", insetPixels);
  BannerShowHideCall.Invoke(true);
}

void AdsManager::HideBanner() {
  if (!_banner.isShown) return;
  _banner.isShown = false;
  AndroidInvoker::CallStatic(Ads, "HideBanner");
  BannerShowHideCall.Invoke(false);
}

void AdsManager::SetBannerNormalizedRect(const base::Rect& rect) {
  const auto screenHeight = static_cast<float>(engine::Engine::Current().GetDevice().Height());
  _maxBannerHeight =
      AndroidInvoker::CallStatic<int>(Ads, "GetBannerHeight", base::RoundToInt(rect.height * screenHeight));
}

int AdsManager::GetBannerHeight() const {
  return _maxBannerHeight >= 1 ? _maxBannerHeight : AndroidInvoker::CallStatic<int>(Ads, "GetBannerHeight");
}

void AdsManager::SetLevelAttempt(int levelAttempt) {
  AndroidInvoker::CallStatic(Ads, "SetLevelAttempt", levelAttempt);
}
void AdsManager::TrackUserAction() {
  AndroidInvoker::CallStatic(Ads, "TrackUserAction");
}

// --- currently unused

void AdsManager::ShowMaxMediationDebugger() {
  AndroidInvoker::CallStatic(Ads, "ShowMaxMediationDebugger");
}

template <class State>
void AdsManager::RequestAd(Callback<State>& activeCallback, Callback<State> callback, State refusedState,
                           const std::function<bool()>& show) {
  if (!activeCallback) {
    activeCallback = callback;
    if (show()) return;
    activeCallback = nullptr;
  }
  if (callback) callback(refusedState);
}

void AdsManager::ShowInterstitial(std::string_view placement, Callback<AdState> callback) {
  RequestAd(_currentAdsCallback, std::move(callback), AdState::noads,
            [&] { return ShowInterstitial(placement); });
}
void AdsManager::ShowRewardedVideo(std::string_view placement, Callback<AdState> callback) {
  RequestAd(_currentAdsCallback, std::move(callback), AdState::noads,
            [&] { return ShowRewardedVideo(placement); });
}
void AdsManager::ShowCrossPromo(Callback<CrossPromoState> callback) {
  RequestAd(_currentCrossPromoCallback, std::move(callback), CrossPromoState::noAds,
            [this] { return ShowCrossPromo(); });
}

}  // namespace platform
