// One reward at a time for a video that the player watches, with a popup before it or when there is none.
//
//   rewarded.GetReward("rewarded_hint", [this](const RewardReport& report) {
//     if (report.State == RewardedState::CompletedAd) AddHints(report.Count);
//   });
//
// Every request ends with FinallyDone, with Error, or silently: aborted, replaced or taken down with its
// popup. The popup belongs to the windows above; it drives a request through the lower half of this class.
#pragma once

#include "core/reports/fallback_data.h"
#include "platform/ads/ads_manager.h"
#include "platform/ads/rewarded_settings.h"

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
  int Count = 0;                                  // of rewards, with CompletedAd
  const core::IFallbackData* Fallback = nullptr;  // with Error
  bool IsFreeAfter = false;                       // granted because there was no video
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
  // The caller hears nothing more, and an open popup closes.
  void Abort();
  base::Signal<> OnAborted;

  // --- for the popup, which reports each of its steps
  enum class OpenReason { no_ads = 0, show_popup = 1 };
  OpenReason Reason() const { return _reason; }
  const RewardedItem& Item() const { return _item; }
  int WaitSeconds() const { return _settings.WaitSeconds; }
  bool IsRewardedReady() const { return _ads.IsRewardedReady(_item.Placement); }
  bool NeedForceAttempt() const;  // the first video starts without a tap
  // `onAdCallback` hears the states of the video when it was started from the popup.
  void ShowReward(bool fromPopup, std::function<void(AdState)> onAdCallback = {});
  void ShowBySpecial(std::function<void(AdState)> onAdCallback);  // no video: the special button's reward
  void InvokePopupShown() { Report({RewardedState::PopupShown}); }
  void InvokePopupClosed() { Report({RewardedState::ClosedPopup}); }
  void InvokeCompleted(bool isFreeAfter);
  void InvokeFinallyDone(bool isAnswered = true);  // else the popup was taken down
  base::Signal<> ClickSoundRequested;

  // The names are sent.
  enum class AnalyticsAction { close = 0, action = 1, custom_button = 2 };
  void SendAnalyticsPopupOpen();
  void SendAnalyticsPopupAction(AnalyticsAction action);

 private:
  void Report(const RewardReport& report) const;
  void OpenPopup(OpenReason reason);
  void OnRewardedCallback(AdState state);
  void OnNoAds();
  void TellPopup(AdState state) const;
  void SendAnalyticsPopupStatus() const;

  AdsManager& _ads;
  const core::IConfigController& _config;
  IRewardedUiAdapter& _ui;
  RewardedManagerSettings _settings;

  // Of the present request.
  RewardCallback _callback;
  RewardedItem _item;
  OpenReason _reason = OpenReason::no_ads;
  bool _isOpenedFromPopup = false;
  bool _isAccepted = false;
  bool _isSpecial = false;
  std::function<void(AdState)> _onAdCallback;
  base::Subscription _states;

  struct {
    std::string_view popup;   // which kind it was offered in
    std::string_view reason;  // why that one
    int tries = 0;
    int attempts = 0;
  } _analytics;
};

constexpr auto NamesOf(RewardedManager::AnalyticsAction) {
  using enum RewardedManager::AnalyticsAction;
  return base::EnumNames<RewardedManager::AnalyticsAction>(
      {{close, "close"}, {action, "action"}, {custom_button, "custom_button"}});
}

}  // namespace platform
