// Sends analytics events about a request for a reward: when a popup offers the reward, what the player taps
// there, and whether the player got the reward.
#pragma once

#include "base/enum_names.h"
#include "platform/ads/rewarded_settings.h"

namespace platform {

enum class RewardedPopupAction { close = 0, action = 1, custom_button = 2 };
constexpr auto NamesOf(RewardedPopupAction) {
  using enum RewardedPopupAction;
  return base::EnumNames<RewardedPopupAction>(
      {{close, "close"}, {action, "action"}, {custom_button, "custom_button"}});
}

class RewardedAnalytics {
 public:
  enum class Result { NoReward = 0, RewardForVideo = 1, RewardWithoutVideo = 2 };

  // `item` is the requested reward. It may change between requests, and must outlive this object.
  explicit RewardedAnalytics(const RewardedItem& item) : _item(item) {}

  // A request begins with one of these functions. `hasVideoFailed` means that the popup opens because no
  // video was available.
  void StartWithoutPopup();
  void SendPopupOpen(bool isVideoReady, bool hasVideoFailed);

  void SendPopupAction(bool isVideoReady, RewardedPopupAction action);
  void SendResult(Result result) const;

 private:
  const RewardedItem& _item;
  std::string_view _popupType;    // such as "text_based"
  std::string_view _videoStatus;  // "success", or why no video was available
  int _videoAttempts = 0;         // "attempt" in the event about the result
  int _popupClicks = 0;           // "attempt" in the events about taps on the popup
};

}  // namespace platform
