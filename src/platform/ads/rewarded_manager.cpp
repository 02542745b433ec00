#include "platform/ads/rewarded_manager.h"

#include <algorithm>

#include "core/settings/config_controller.h"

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
  _isRewardGiven = false;
  _rewardCallback = std::move(callback);
  const auto item = std::ranges::find(_settings.Items, rewardKey, &RewardedItem::Key);
  if (item == _settings.Items.end()) {
    const core::MessageFallbackData error("[Rewarded] reward key \"" + std::string(rewardKey) +
                                          "\" not exist in settings");
    return NotifyRequester({.State = RewardedState::Error, .Fallback = &error});
  }
  _item = *item;
  if (_item.ShowPopup) return OpenPopup(OpenReason::show_popup);
  _analytics.StartWithoutPopup();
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
  _isOpenedFromPopup = fromPopup;
  _onVideoStateChanged = std::move(onAdCallback);
  _isRewardGiven = false;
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

// Reports the same states as at the end of a video, so that the popup and the requester finish as usual.
void RewardedManager::ShowBySpecial(std::function<void(AdState)> onAdCallback) {
  constexpr bool IsFreeAfter = false, IsSpecial = true;
  _isOpenedFromPopup = true;
  _onVideoStateChanged = std::move(onAdCallback);
  NotifyPopup(AdState::completed);
  InvokeCompleted(IsFreeAfter, IsSpecial);
  NotifyRequester({RewardedState::ClosedAd});
  NotifyPopup(AdState::closed);
}

void RewardedManager::InvokeCompleted(bool isFreeAfter, bool isSpecial) {
  using Result = RewardedAnalytics::Result;
  _isRewardGiven = true;
  _analytics.SendResult(isSpecial ? Result::RewardWithoutVideo : Result::RewardForVideo);
  NotifyRequester({.State = RewardedState::CompletedAd,
                   .Count = isSpecial ? _item.SpecialCountReward : _item.CountRewards,
                   .IsFreeAfter = isFreeAfter});
}

void RewardedManager::InvokeFinallyDone(bool isAnswered) {
  if (!_isRewardGiven) _analytics.SendResult(RewardedAnalytics::Result::NoReward);
  if (isAnswered) NotifyRequester({RewardedState::FinallyDone});
}

void RewardedManager::SendAnalyticsPopupOpen() {
  _analytics.SendPopupOpen(IsRewardedReady(), _reason == OpenReason::no_ads);
}

void RewardedManager::SendAnalyticsPopupAction(AnalyticsAction action) {
  _analytics.SendPopupAction(IsRewardedReady(), action);
}

}  // namespace platform
