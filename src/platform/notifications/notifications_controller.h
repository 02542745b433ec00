// Decides which reminders the device shows while the player is away. Of two reminders at nearly the same
// time, only the more important one is shown.
//
// Whenever the game loses focus, all earlier reminders are cancelled, and the features add their current
// ones. When the player returns, all reminders are cancelled.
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
  std::string Id;  // an existing reminder with the same id is replaced
  std::string Title;
  std::string Message;
  base::DateTime TargetTime;  // local time
  int Priority = 0;           // decides between reminders that are close in time
};

class NotificationsController {
 public:
  NotificationsController(VardAppController& app, int minSecondsBetween);

  // Call this when the player allows or forbids notifications. Until they are allowed, all other functions do
  // nothing.
  void SetEnabled(bool isEnabled);
  void AddNotification(PriorityNotificationData data, RepeatType repeatType = RepeatType::None);

  // Currently unused outside this class:
  bool IsEnabled() const { return _isEnabled; }
  void CancelNotification(std::string_view id);
  void UpdateLaunchNotification();
  void ResetLaunchNotificationId();
  // Raised when the player may be about to leave the game, so that subscribers add their reminders. Not
  // raised again until the player has returned.
  base::Signal<> ScheduleNotifications;
  void ScheduleNewNotifications();

 private:
  void OnSessionStateChanged(VardSessionState state);
  void ResetNotifications();
  void CancelAll();

  VardAppController& _app;
  int _minSecondsBetween;
  // Created when notifications are first enabled.
  std::optional<NotificationProviderAndroid> _deviceNotifications;
  std::vector<PriorityNotificationData> _scheduledNotifications;
  bool _isEnabled = false;
  bool _isNotificationsScheduled = false;
  base::Subscription _focusSubscription, _sessionStateSubscription;
};

}  // namespace platform
