// Shows all advertisements: interstitials, rewarded videos, a banner, and cross promotions for the
// publisher's other games. A "placement" is the name of the occasion on which an advertisement is shown.
//
//   Listen(ads.RewardedStateChanged, [this](AdState state) { … });
//   const bool isVideoShown = ads.ShowRewardedVideo("rewarded_hint");
#pragma once

#include "base/geometry.h"
#include "core/services/initialize.h"
#include "platform/native/android_invoker.h"
#include "platform/native/vard_dispatcher.h"

namespace platform {

enum class AdState { noads, showing, shown, cached, clicked, completed, closed, idle };
constexpr auto NamesOf(AdState) {
  using enum AdState;
  return base::EnumNames<AdState>({{noads, "noads"},
                                   {showing, "showing"},
                                   {shown, "shown"},
                                   {cached, "cached"},
                                   {clicked, "clicked"},
                                   {completed, "completed"},
                                   {closed, "closed"},
                                   {idle, "idle"}});
}

enum class CrossPromoState { noAds, showing, shown, closed };
constexpr auto NamesOf(CrossPromoState) {
  using enum CrossPromoState;
  return base::EnumNames<CrossPromoState>(
      {{noAds, "noAds"}, {showing, "showing"}, {shown, "shown"}, {closed, "closed"}});
}

enum class VardBannerPosition { bottom, top };

class IAdsScreenRotator;

class AdsManager : public core::EInitializeBase {
 public:
  explicit AdsManager(IAdsScreenRotator* screenRotator = nullptr) : _screenRotator(screenRotator) {}

  bool IsInterstitialReady(std::string_view placement) const;
  bool IsRewardedReady(std::string_view placement) const;
  // Show an advertisement. Return false if none can be shown.
  virtual bool ShowInterstitial(std::string_view placement);
  bool ShowRewardedVideo(std::string_view placement);
  bool ShowCrossPromo();
  bool IsInterstitialShown() const { return _interstitial.isShown; }
  base::Signal<AdState> InterstitialStateChanged;
  base::Signal<AdState> RewardedStateChanged;
  // Use this if the native module doesn't report that the interstitial has closed.
  void ReportInterstitialClosed() { OnInterstitialStateChanged(AdState::closed); }

  // Shows a banner. Without `insetPixels`, a banner at the bottom of the screen stays within the safe area.
  void ShowBanner(VardBannerPosition position, std::string_view placement);
  void ShowBanner(VardBannerPosition position, std::string_view placement, int insetPixels);
  void HideBanner();
  // Sets the banner's maximum height to the height of `rect`, which is given in fractions of the screen size.
  void SetBannerNormalizedRect(const base::Rect& rect);
  int GetBannerHeight() const;  // pixels

  // All kinds of advertisements are disabled until AdsSudokuManager::OnInitialized() enables them.
  void SetBannerEnabled(bool isEnabled) { SetEnabled(_banner, isEnabled, "Banner"); }
  void SetInterstitialEnabled(bool isEnabled) { SetEnabled(_interstitial, isEnabled, "Interstitial"); }
  void SetRewardedEnabled(bool isEnabled) { SetEnabled(_rewarded, isEnabled, "Rewarded"); }
  void SetCrossPromoEnabled(bool isEnabled);

  void SetLevelAttempt(int levelAttempt);
  void TrackUserAction();

  // Currently unused:
  bool IsBannerEnable() const { return _banner.isEnabled; }
  bool IsInterstitialEnable() const { return _interstitial.isEnabled; }
  bool IsRewardedEnable() const { return _rewarded.isEnabled; }
  bool IsCrossPromoEnable() const { return _crossPromo.isEnabled; }
  bool IsRewardedShown() const { return _rewarded.isShown; }
  bool IsBannerShown() const { return _banner.isShown; }
  bool IsCrossPromoShown() const { return _crossPromo.isShown; }
  base::Signal<CrossPromoState> CrossPromoStateChanged;
  base::Signal<bool> BannerShowHideCall;
  void ShowMaxMediationDebugger();
  // Show an advertisement, and pass all of its states to `callback`. While an interstitial or a video is
  // open, further requests for either immediately receive `noads`.
  template <class State>
  using Callback = std::function<void(State)>;
  void ShowInterstitial(std::string_view placement, Callback<AdState> callback);
  void ShowRewardedVideo(std::string_view placement, Callback<AdState> callback);
  void ShowCrossPromo(Callback<CrossPromoState> callback);

 protected:
  void OnInitialize() override;
  virtual void OnInitialized() { SetInitialized(); }

 private:
  struct AdFormat {
    bool isEnabled = false;
    bool isShown = false;
  };
  void SetEnabled(AdFormat& format, bool isEnabled, std::string_view methodSuffix);
  template <class... Placement>
  bool Show(const AdFormat& format, AndroidModule module, std::string_view method, Placement... placement);
  // `activeCallback` is the callback of the current request, if any. If there is one, or if `show` returns
  // false, `callback` receives `refusedState`.
  template <class State>
  static void RequestAd(Callback<State>& activeCallback, Callback<State> callback, State refusedState,
                        const std::function<bool()>& show);
  template <class State>
  static void OnStateChanged(AdFormat& format, base::Signal<State>& stateChanged,
                             Callback<State>& activeCallback, State state);
  void OnInterstitialStateChanged(AdState state);
  void OnRewardedStateChanged(AdState state);
  void OnCrossPromoStateChanged(CrossPromoState state);

  IAdsScreenRotator* _screenRotator;
  NativeListener _native;
  AdFormat _banner, _interstitial, _rewarded, _crossPromo;
  bool _isCrossPromoInitialized = false;
  Callback<AdState> _currentAdsCallback;
  Callback<CrossPromoState> _currentCrossPromoCallback;
  int _maxBannerHeight = -1;
};

// Lets the game rotate the screen before an advertisement, and rotate it back afterwards. Currently
// unused.
class IAdsScreenRotator {
 public:
  virtual ~IAdsScreenRotator() = default;
  virtual void BeforeShowCall() = 0;
  // Receives the states of interstitials and videos, before AdsManager raises its signals.
  virtual void OnAdsStateChanged(AdState state) = 0;
};

}  // namespace platform
