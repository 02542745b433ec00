#include "features/daily/rules/notification_controller.h"

#include "base/vdr/hash_value.h"
#include "features/daily/rules/time_manager.h"
#include "ui/texts/localization_controller.h"

namespace daily {

DailyChallengeNotificationController::DailyChallengeNotificationController(
    IDailyChallengeNotificationAdapter& adapter, const ui::LocalizationController& localization)
    : _adapter(adapter), _localization(localization) {
  _scope.Listen(adapter.NotificationsRequest, [this] { OnNotificationRequest(); });
}

void DailyChallengeNotificationController::OnNotificationRequest() {
  constexpr int NotificationCount = 7;
  const std::string titleKey = "dc_notification_title";
  std::vector<NotificationData> reminders;
  for (int index = 0; index < NotificationCount; ++index) {
    const base::DateTime time = GetNotificationTime(DailyChallengeTimeManager::Now().AddDays(index + 1));
    reminders.push_back({.Id = base::HashValue(titleKey + std::to_string(index)),
                         .Title = _localization.GetValueByKey(titleKey),
                         .Body = _localization.GetValueByKey("dc_notification_body"),
                         .LargeIcon = "dcnot" + std::to_string(time.Month()),
                         .TimeToShow = time});
  }
  _adapter.AddNotifications(reminders);
}

base::DateTime DailyChallengeNotificationController::GetNotificationTime(base::DateTime time) {
  constexpr int MinHour = 10, MaxHour = 22, PreferredHour = 18, PreferredMinute = 58;
  const bool isDaytime = time.Hour() >= MinHour && time.Hour() < MaxHour;
  if (isDaytime) return time;
  const int minutesToPreferredTime = (PreferredHour - time.Hour()) * 60 + PreferredMinute - time.Minute();
  return time + base::TimeSpan::FromMinutes(minutesToPreferredTime);
}

}  // namespace daily
