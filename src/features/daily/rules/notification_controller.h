// One reminder for each of the next seven days, at the time of day at which the player left.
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
  std::uint32_t Id = 0;  // the same seven each time
  std::string Title;
  std::string Body;
  std::string LargeIcon;
  base::DateTime TimeToShow;  // local
};

// The game's side: it says when reminders are wanted, and schedules them.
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
  // At night it is moved to the evening of the same day.
  static base::DateTime GetNotificationTime(base::DateTime time);

 private:
  IDailyChallengeNotificationAdapter& _adapter;
  const ui::LocalizationController& _localization;
  base::Scope _scope;
};

}  // namespace daily
