// Rewards the player for watching a video. For some rewards, a popup offers the video first. If no video is
// available, the player can try again in a popup or gets the reward for free.
//
//   rewarded.GetReward("rewarded_hint", [this](const RewardReport& report) {
//     if (report.State == RewardedState::CompletedAd) AddHints(report.Count);
//   });
//
// A request normally ends with the state FinallyDone or Error. If it is aborted or replaced, the callback
// isn't called again.
#pragma once

#include "core/reports/fallback_data.h"
#include "platform/ads/ads_manager.h"
#include "platform/ads/rewarded_analytics.h"

namespace core {
class IConfigController;
}

namespace platform {

enum class RewardedState {
  SceneLoaded = 0,
  PopupShown = 1,
  ShownAd = 2,
  CompletedAd = 3,
  ClosedAd = 4,
  ClosedPopup = 5,
  SceneUnloaded = 6,
  FinallyDone = 7,
  Error = 8
};

struct RewardReport {
  RewardedState State = RewardedState::FinallyDone;
  int Count = 0;                                  // the number of rewards, only for CompletedAd
  const core::IFallbackData* Fallback = nullptr;  // the reason, only for Error
  bool IsFreeAfter = false;                       // no video was available, so the reward was free
};

struct RewardedPopupVcSettings {
  std::function<void()> CloseAction;
  std::function<void()> BackAction;
};

class IRewardedUiAdapter {
 public:
  virtual ~IRewardedUiAdapter() = default;
  virtual void OpenPopup(const RewardedPopupVcSettings& settings) = 0;
  virtual void PopupClose() = 0;
  virtual void PopupBack() = 0;
};

class RewardedManager {
 public:
  using RewardCallback = std::function<void(const RewardReport&)>;

  RewardedManager(AdsManager& ads, const core::IConfigController& config, IRewardedUiAdapter& ui,
                  RewardedManagerSettings settings)
      : _ads(ads), _config(config), _ui(ui), _settings(std::move(settings)) {}
  void SetSettings(RewardedManagerSettings settings) { _settings = std::move(settings); }

  void GetReward(std::string_view rewardKey, RewardCallback callback);
  // Ends the request without calling its callback again, and closes its popup if it is open.
  void Abort();
  base::Signal<> OnAborted;

  // --- functions that the popup calls
  enum class OpenReason { no_ads = 0, show_popup = 1 };
  OpenReason Reason() const { return _reason; }
  const RewardedItem& Item() const { return _item; }
  int WaitSeconds() const { return _settings.WaitSeconds; }
  bool IsRewardedReady() const { return _ads.IsRewardedReady(_item.Placement); }
  bool NeedForceAttempt() const;  // whether the popup retries without a tap
  // `onAdCallback` receives the states of the video. Only the popup passes one, with `fromPopup` set to true.
  void ShowReward(bool fromPopup, std::function<void(AdState)> onAdCallback = {});
  // Gives the reward without a video. The popup calls this when the player uses its SpecialButton.
  void ShowBySpecial(std::function<void(AdState)> onAdCallback);
  void InvokePopupShown() { NotifyRequester({RewardedState::PopupShown}); }
  void InvokePopupClosed() { NotifyRequester({RewardedState::ClosedPopup}); }
  // Gives the reward. `isSpecial` means that the player has used the SpecialButton.
  void InvokeCompleted(bool isFreeAfter = false, bool isSpecial = false);
  // Pass false if other code has closed the popup. In that case, FinallyDone isn't reported.
  void InvokeFinallyDone(bool isAnswered = true);
  base::Signal<> ClickSoundRequested;

  using AnalyticsAction = RewardedPopupAction;
  void SendAnalyticsPopupOpen();
  void SendAnalyticsPopupAction(AnalyticsAction action);

 private:
  void NotifyRequester(const RewardReport& report) const;
  void OpenPopup(OpenReason reason);
  void OnRewardedCallback(AdState state);
  void OnNoAds();
  void NotifyPopup(AdState state) const;

  AdsManager& _ads;
  const core::IConfigController& _config;
  IRewardedUiAdapter& _ui;
  RewardedManagerSettings _settings;

  // The state of the current request.
  RewardCallback _rewardCallback;
  RewardedItem _item;
  RewardedAnalytics _analytics{_item};
  OpenReason _reason = OpenReason::no_ads;
  bool _isRewardGiven = false;
  bool _isOpenedFromPopup = false;  // whether the popup started the video
  std::function<void(AdState)> _onVideoStateChanged;
  base::Subscription _adStateSubscription;
};

}  // namespace platform
