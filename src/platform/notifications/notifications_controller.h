// Decides which reminders the device shows. If two are close together in time, only the one with the higher
// priority is shown. Features add their reminders whenever the game loses the focus. All earlier ones are
// cancelled just before that, because some may no longer be needed. They are cancelled again as soon as the
// player returns.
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
  std::string Id;  // a new reminder replaces a scheduled one with the same id
  std::string Title;
  std::string Message;
  base::DateTime TargetTime;  // local time
  int Priority = 0;           // the reminder with the higher value is shown
};

class NotificationsController {
 public:
  NotificationsController(VardAppController& app, int minSecondsBetween);

  // Whether the player allows notifications. Without this permission, the functions below do nothing.
  bool IsEnabled() const { return _isEnabled; }
  void SetEnabled(bool isEnabled);

  void AddNotification(PriorityNotificationData data, RepeatType repeatType = RepeatType::None);
  void CancelNotification(std::string_view id);
  void UpdateLaunchNotification();
  void ResetLaunchNotificationId();

  // The last opportunity to add reminders. Raised once when a session may end, or when
  // ScheduleNewNotifications is called before that.
  base::Signal<> ScheduleNotifications;
  void ScheduleNewNotifications();

 private:
  void OnSessionStateChanged(VardSessionState state);
  void OnForeground();
  void CancelAll();

  VardAppController& _app;
  int _minSecondsBetween;
  std::optional<NotificationProviderAndroid> _provider;  // created when notifications are first enabled
  std::vector<PriorityNotificationData> _scheduledNotifications;
  bool _isEnabled = false;
  bool _isNotificationsScheduled = false;
  base::Subscription _focus, _sessions;
};

}  // namespace platform
