// Every advertisement of the game: interstitials, rewarded videos, a banner, and the promotion of another
// application. Each kind has a switch, tells its states, and is asked for by placement.
//
//   ads.ShowRewardedVideo("rewarded_hint", [this](AdState state) { … });   // every state up to `closed`
#pragma once

#include "core/services/initialize.h"
#include "engine/scene/component.h"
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

// Turns the screen for an advertisement and back again.
class IAdsScreenRotator {
 public:
  virtual ~IAdsScreenRotator() = default;
  virtual void BeforeShowCall() = 0;
  virtual void OnAdsStateChanged(AdState state) = 0;  // of interstitials and videos, before all others
};

class AdsManager : public core::EInitializeBase {
 public:
  template <class State>
  using Callback = std::function<void(State)>;

  explicit AdsManager(IAdsScreenRotator* screenRotator = nullptr) : _screenRotator(screenRotator) {}

  base::Signal<AdState> InterstitialStateChanged;
  base::Signal<AdState> RewardedStateChanged;
  base::Signal<CrossPromoState> CrossPromoStateChanged;
  base::Signal<bool> BannerShowHideCall;

  // All off until the module is ready.
  bool IsBannerEnable() const { return _banner.isOn; }
  bool IsInterstitialEnable() const { return _interstitial.isOn; }
  bool IsRewardedEnable() const { return _rewarded.isOn; }
  bool IsCrossPromoEnable() const { return _crossPromo.isOn; }
  void SetBannerEnable(bool isOn);
  void SetInterstitialEnable(bool isOn);
  void SetRewardedEnable(bool isOn);
  void SetCrossPromoEnable(bool isOn);

  bool IsInterstitialShown() const { return _interstitial.isShown; }
  bool IsRewardedShown() const { return _rewarded.isShown; }
  bool IsBannerShown() const { return _banner.isShown; }
  bool IsCrossPromoShown() const { return _crossPromo.isShown; }

  bool IsInterstitialReady(std::string_view placement) const;
  bool IsRewardedReady(std::string_view placement) const;
  // Whether it started.
  virtual bool ShowInterstitial(std::string_view placement);
  bool ShowRewardedVideo(std::string_view placement);
  bool ShowCrossPromo();
  // For one that has fallen silent: everybody hears `closed`, and it no longer counts as shown.
  void GiveUpInterstitial() { OnInterstitialStateChanged(AdState::closed); }
  // One request at a time, whatever its kind: any other hears `noads` at once.
  void ShowInterstitial(std::string_view placement, Callback<AdState> callback);
  void ShowRewardedVideo(std::string_view placement, Callback<AdState> callback);
  void ShowCrossPromo(Callback<CrossPromoState> callback);

  void ShowBanner(VardBannerPosition position, std::string_view placement);  // clear of the system's gestures
  void ShowBanner(VardBannerPosition position, std::string_view placement, int insetPixels);
  void HideBanner();
  // Asks for a banner as high as the rectangle, in fractions of the screen.
  void SetBannerNormalizedRect(const base::Rect& rect);
  int GetBannerHeight() const;  // pixels

  void SetLevelAttempt(int levelAttempt);
  void TrackUserAction();
  void ShowMaxMediationDebugger();

 protected:
  void OnInitialize() override;
  virtual void OnInitialized() { SetInitialized(); }

 private:
  struct Kind {
    bool isOn = false;
    bool isShown = false;
  };
  bool Switch(Kind& kind, bool isOn, std::string_view name);
  template <class... Placement>
  bool Show(const Kind& kind, AndroidModule module, std::string_view method, Placement... placement);
  // `current` is the request that runs, if any.
  template <class State>
  static void Request(Callback<State>& current, Callback<State> callback, State refused,
                      const std::function<bool()>& show);
  template <class State>
  static void OnStateChanged(Kind& kind, base::Signal<State>& changed, Callback<State>& current, State state);
  void OnInterstitialStateChanged(AdState state);
  void OnRewardedStateChanged(AdState state);
  void OnCrossPromoStateChanged(CrossPromoState state);

  IAdsScreenRotator* _screenRotator;
  NativeListener _native;
  Kind _banner, _interstitial, _rewarded, _crossPromo;
  bool _isCrossPromoInitialized = false;
  Callback<AdState> _currentAdsCallback;
  Callback<CrossPromoState> _currentCrossPromoCallback;
  int _maxBannerHeight = -1;
};

// A node's rectangle in fractions of the screen, its corner measured from the upper left. One that does not
// reach the left half counts from the left edge, one narrower than half the screen as wide as all of it.
base::Rect GetNativeAdPos(const engine::Node& node);

// Stands on the rectangle that a banner is to cover.
class BannerRectHandler final : public engine::Component {
 public:
  void Apply(AdsManager& ads) const { ads.SetBannerNormalizedRect(GetNativeAdPos(node())); }
};

}  // namespace platform
