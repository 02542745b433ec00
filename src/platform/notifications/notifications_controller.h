// Decides which reminders the device shows: of two that come close together, the more important one.
// Features hand theirs over whenever the game loses the focus. All are cancelled just before, for some may no
// longer be due, and again as soon as the player is back.
//
//   notifications.AddNotification({"7", title, text, tomorrow, NotificationPriority::DailChallenge});
#pragma once

#include <vector>

#include "platform/notifications/notification_provider.h"
#include "platform/services/vard_app_controller.h"

namespace platform {

struct NotificationPriority {
  static constexpr int DailChallenge = 100;
  static constexpr int TodaysGoals = 200;
  static constexpr int LiveOps = 300;
  static constexpr int EventsCore = 400;
};

struct PriorityNotificationData {
  std::string Id;  // unique within its feature
  std::string Title;
  std::string Message;
  base::DateTime TargetTime;  // local
  int Priority = 0;           // the higher one wins
};

class NotificationsController {
 public:
  NotificationsController(VardAppController& app, int minSecondsBetween);

  // By the player's permission. Without it nothing below has any effect, now or later.
  bool IsEnabled() const { return _isEnabled; }
  void SetEnabled(bool isEnabled);

  void AddNotification(PriorityNotificationData data, RepeatType repeatType = RepeatType::None);
  void CancelNotification(std::string_view id);
  void UpdateLaunchNotification();
  void ResetLaunchNotificationId();

  // The last call for notifications: once when a session may stop, or earlier when it is asked for.
  base::Signal<> ScheduleNotifications;
  void ScheduleNewNotifications();

 private:
  void OnSessionStateChanged(VardSessionState state);
  void OnForeground();
  void CancelAll();

  VardAppController& _app;
  int _minSecondsBetween;
  std::optional<NotificationProviderAndroid> _provider;  // from the first permission on
  std::vector<PriorityNotificationData> _scheduledNotifications;
  bool _isEnabled = false;
  bool _isNotificationsScheduled = false;
  base::Subscription _focus, _sessions;
};

}  // namespace platform
