// Schedules notifications in the operating system, which shows them even if the game isn't running.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/date_time.h"

namespace platform {

enum class RepeatType { None = 0, Daily = 1, Monthly = 2, Yearly = 3 };

class NotificationProviderAndroid {
 public:
  // Registers the game's notification channel.
  NotificationProviderAndroid();

  // Replaces any earlier notification with the same id. `targetTime` is in local time. `repeatType` has no
  // effect: each notification is shown only once.
  void ScheduleNotification(std::string_view title, std::string_view message, base::DateTime targetTime,
                            std::string_view notificationId, RepeatType repeatType);
  void CancelNotification(std::string_view notificationId);
  void CancelAllNotifications();  // also removes displayed notifications

  // If a notification opened the game, returns the number that the system uses for this notification.
  std::optional<std::string> GetLaunchNotificationId() const;
  void UpdateLaunchNotification() const;
  // Removes all displayed notifications.
  void ResetLaunchNotification();
};

}  // namespace platform
