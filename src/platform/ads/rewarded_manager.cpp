#include "platform/ads/rewarded_manager.h"

#include <algorithm>

#include "core/device/application_utils.h"
#include "core/settings/config_controller.h"
#include "platform/analytics/vardimont_analytics.h"

namespace platform {

void RewardedManager::NotifyRequester(const RewardReport& report) const {
  const RewardCallback callback = _rewardCallback;  // a copy, because the call may start another request
  if (callback) callback(report);
}

void RewardedManager::NotifyPopup(AdState state) const {
  // Copy the callback, because the popup may close and another request may begin.
  const auto callback = _onVideoStateChanged;
  if (_isOpenedFromPopup && callback) callback(state);
}

// If this request opens a popup while the previous request's video is still loading or playing, the reward
// for that video is reported to the new callback.
void RewardedManager::GetReward(std::string_view rewardKey, RewardCallback callback) {
  _isRewardGiven = _isVideoSkipped = false;
  _rewardCallback = std::move(callback);
  const auto item = std::ranges::find(_settings.Items, rewardKey, &RewardedItem::Key);
  if (item == _settings.Items.end()) {
    const core::MessageFallbackData error("[Rewarded] reward key \"" + std::string(rewardKey) +
                                          "\" not exist in settings");
    return NotifyRequester({.State = RewardedState::Error, .Fallback = &error});
  }
  _item = *item;
  if (_item.ShowPopup) return OpenPopup(OpenReason::show_popup);
  _analytics = {.popup = "no_popup", .reason = "success", .videoAttempts = 1};
  const bool isFromPopup = false;
  ShowReward(isFromPopup);
}

void RewardedManager::Abort() {
  _rewardCallback = nullptr;
  _onVideoStateChanged = nullptr;
  _adStateSubscription = {};
  OnAborted.Invoke();
}

void RewardedManager::OpenPopup(OpenReason reason) {
  _reason = reason;
  _ui.OpenPopup({[this] { _ui.PopupClose(); }, [this] { _ui.PopupBack(); }});
}

bool RewardedManager::NeedForceAttempt() const {
  return _config.GetConfigValue("immediate_cash_attempt", 0) == 1;
}

void RewardedManager::ShowReward(bool fromPopup, std::function<void(AdState)> onAdCallback) {
  _onVideoStateChanged = std::move(onAdCallback);
  _isOpenedFromPopup = fromPopup;
  _isRewardGiven = _isVideoSkipped = false;
  _adStateSubscription =
      _ads.RewardedStateChanged.Subscribe([this](AdState state) { OnRewardedCallback(state); });
  if (!_ads.ShowRewardedVideo(_item.Placement)) OnRewardedCallback(AdState::noads);
}

void RewardedManager::OnRewardedCallback(AdState state) {
  switch (state) {
    case AdState::noads:
      _adStateSubscription = {};
      return OnNoAds();
    case AdState::shown:
      NotifyPopup(state);
      return NotifyRequester({RewardedState::ShownAd});
    case AdState::completed:
      NotifyPopup(state);
      return InvokeCompleted();
    case AdState::closed:
      _adStateSubscription = {};
      NotifyRequester({RewardedState::ClosedAd});
      return _isOpenedFromPopup ? NotifyPopup(state) : InvokeFinallyDone();
    default:
      return;
  }
}

void RewardedManager::OnNoAds() {
  if (_isOpenedFromPopup) return NotifyPopup(AdState::noads);
  const bool isFreeAfter = _item.FreeAfter == 1;
  if (!isFreeAfter) return OpenPopup(OpenReason::no_ads);
  InvokeCompleted(isFreeAfter);
  InvokeFinallyDone();
}

void RewardedManager::ShowBySpecial(std::function<void(AdState)> onAdCallback) {
  _isVideoSkipped = true;
  _isOpenedFromPopup = true;
  _onVideoStateChanged = std::move(onAdCallback);
  ReportSkippedVideoAsWatched();
}

// Reports the same states as at the end of a video, so that the popup and the requester finish as usual.
void RewardedManager::ReportSkippedVideoAsWatched() {
  NotifyPopup(AdState::completed);
  InvokeCompleted();
  NotifyRequester({RewardedState::ClosedAd});
  NotifyPopup(AdState::closed);
}

void RewardedManager::InvokeCompleted(bool isFreeAfter) {
  _isRewardGiven = true;
  SendAnalyticsPopupStatus();
  NotifyRequester({.State = RewardedState::CompletedAd,
                   .Count = _isVideoSkipped ? _item.SpecialCountReward : _item.CountRewards,
                   .IsFreeAfter = isFreeAfter});
}

void RewardedManager::InvokeFinallyDone(bool isAnswered) {
  if (!_isRewardGiven) SendAnalyticsPopupStatus();
  if (isAnswered) NotifyRequester({RewardedState::FinallyDone});
}

std::string_view RewardedManager::GetPopupType() const {
  if (_reason != OpenReason::show_popup) return "no_ads";
  if (_item.CustomContent.IsSet() || _item.CustomOkAdButton.IsSet() || _item.CustomCancelButton.IsSet())
    return "custom";
  return _item.IsGraphicPopup ? "icon_based" : "text_based";
}

void RewardedManager::SendAnalyticsPopupOpen() {
  const bool isReady = IsRewardedReady();
  const bool hasVideoFailedBefore = _reason == OpenReason::no_ads;
  const bool isVideoMissing = hasVideoFailedBefore || !isReady;
  const std::string_view failureReason =
      core::ApplicationUtils::IsInternetConnection() ? "no_ads" : "no_internet";
  _analytics.videoAttempts = hasVideoFailedBefore ? 1 : 0;
  _analytics.popupClicks = 0;
  _analytics.reason = isVideoMissing ? failureReason : "success";
  _analytics.popup = GetPopupType();
  VardimontAnalytics::Create("rewarded_popup_open")
      .AddParam("reason", _analytics.reason)
      .AddParam("placement", _item.Placement)
      .AddParam("is_ready", isReady ? 1 : 0)
      .AddParam("type", _analytics.popup)
      .Send();
}

void RewardedManager::SendAnalyticsPopupAction(AnalyticsAction action) {
  const bool isVideoRequested = action == AnalyticsAction::action;
  if (isVideoRequested) ++_analytics.videoAttempts;
  if (action != AnalyticsAction::close) ++_analytics.popupClicks;
  VardimontAnalytics::Create("rewarded_popup_action")
      .AddParam("action", action)
      .AddParam("attempt", _analytics.popupClicks)
      .AddParam("reason", _analytics.reason)
      .AddParam("placement", _item.Placement)
      .AddParam("is_ready", IsRewardedReady() ? 1 : 0)
      .AddParam("type", _analytics.popup)
      .Send();
}

void RewardedManager::SendAnalyticsPopupStatus() const {
  constexpr int NoReward = 0, RewardForVideo = 1, RewardWithoutVideo = 2;
  const int rewardState = _isVideoSkipped ? RewardWithoutVideo : RewardForVideo;
  VardimontAnalytics::Create("rewarded_popup_status")
      .AddParam("placement", _item.Placement)
      .AddParam("type", _analytics.popup)
      .AddParam("state", _isRewardGiven ? rewardState : NoReward)
      .AddParam("attempt", _analytics.videoAttempts)
      .Send();
}

}  // namespace platform
