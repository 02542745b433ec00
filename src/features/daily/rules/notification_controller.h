// Schedules a daily challenge reminder for each of the next seven days, usually at the time of day when the
// player last left the game.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/date_time.h"
#include "base/scope.h"

namespace ui {
class LocalizationController;
}

namespace daily {

struct NotificationData {
  std::uint32_t Id = 0;  // the same seven ids are used every time
  std::string Title;
  std::string Body;
  std::string LargeIcon;
  base::DateTime TimeToShow;  // local time
};

// The game implements this interface to schedule the reminders. It raises NotificationsRequest when it needs
// new ones.
class IDailyChallengeNotificationAdapter {
 public:
  virtual ~IDailyChallengeNotificationAdapter() = default;
  base::Signal<> NotificationsRequest;
  virtual void AddNotifications(const std::vector<NotificationData>& notifications) = 0;
};

class DailyChallengeNotificationController {
 public:
  DailyChallengeNotificationController(IDailyChallengeNotificationAdapter& adapter,
                                       const ui::LocalizationController& localization);

  void OnNotificationRequest();
  // Returns `time` if it is between 10:00 and 22:00, otherwise 18:58 on the same day, so that no reminder
  // appears at night.
  static base::DateTime GetNotificationTime(base::DateTime time);

 private:
  IDailyChallengeNotificationAdapter& _adapter;
  const ui::LocalizationController& _localization;
  base::Scope _scope;
};

}  // namespace daily
