// The system's notification centre. It keeps what is scheduled, also while the game does not run.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/date_time.h"

namespace platform {

enum class RepeatType { None = 0, Daily = 1, Monthly = 2, Yearly = 3 };

class NotificationProviderAndroid {
 public:
  // Registers the game's channel.
  NotificationProviderAndroid();

  // At a local time, in the place of one with the same id. Android shows each once, whatever the repeat.
  void ScheduleNotification(std::string_view title, std::string_view message, base::DateTime targetTime,
                            std::string_view notificationId, RepeatType repeatType);
  void CancelNotification(std::string_view notificationId);
  void CancelAllNotifications();  // those on display, too

  // The system's number of the one whose tap opened the game.
  std::optional<std::string> GetLaunchNotificationId() const;
  void UpdateLaunchNotification() const;
  // Takes those away that are on display.
  void ResetLaunchNotification();
};

}  // namespace platform
