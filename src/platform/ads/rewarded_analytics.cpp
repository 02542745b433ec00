#include "platform/ads/rewarded_analytics.h"

#include "core/device/application_utils.h"
#include "platform/analytics/vardimont_analytics.h"

namespace platform {

static std::string_view GetPopupType(const RewardedItem& item) {
  if (item.CustomContent.IsSet() || item.CustomOkAdButton.IsSet() || item.CustomCancelButton.IsSet())
    return "custom";
  return item.IsGraphicPopup ? "icon_based" : "text_based";
}

void RewardedAnalytics::StartWithoutPopup() {
  _popupType = "no_popup";
  _videoStatus = "success";
  _videoAttempts = 1;
  _popupClicks = 0;
}

void RewardedAnalytics::SendPopupOpen(bool isVideoReady, bool hasVideoFailed) {
  const std::string_view failure = core::ApplicationUtils::IsInternetConnection() ? "no_ads" : "no_internet";
  _popupType = hasVideoFailed ? "no_ads" : GetPopupType(_item);
  _videoStatus = hasVideoFailed || !isVideoReady ? failure : "success";
  _videoAttempts = hasVideoFailed ? 1 : 0;
  _popupClicks = 0;
  VardimontAnalytics::Create("rewarded_popup_open")
      .AddParam("reason", _videoStatus)
      .AddParam("placement", _item.Placement)
      .AddParam("is_ready", isVideoReady ? 1 : 0)
      .AddParam("type", _popupType)
      .Send();
}

void RewardedAnalytics::SendPopupAction(bool isVideoReady, RewardedPopupAction action) {
  if (action == RewardedPopupAction::action) ++_videoAttempts;
  if (action != RewardedPopupAction::close) ++_popupClicks;
  VardimontAnalytics::Create("rewarded_popup_action")
      .AddParam("action", action)
      .AddParam("attempt", _popupClicks)
      .AddParam("reason", _videoStatus)
      .AddParam("placement", _item.Placement)
      .AddParam("is_ready", isVideoReady ? 1 : 0)
      .AddParam("type", _popupType)
      .Send();
}

void RewardedAnalytics::SendResult(Result result) const {
  VardimontAnalytics::Create("rewarded_popup_status")
      .AddParam("placement", _item.Placement)
      .AddParam("type", _popupType)
      .AddParam("state", static_cast<int>(result))
      .AddParam("attempt", _videoAttempts)
      .Send();
}

}  // namespace platform
