// The reminders of one feature, which plans them anew whenever the game loses the focus. One that was
// scheduled then and is no longer due is cancelled: it may invite to what the player has opened since.
#pragma once

#include "platform/notifications/notifications_controller.h"

namespace platform {

class FeatureReminders {
 public:
  explicit FeatureReminders(NotificationsController& notifications) : _notifications(notifications) {}
  void Schedule(std::vector<PriorityNotificationData> due);

 private:
  NotificationsController& _notifications;
  std::vector<std::string> _scheduledIds;
};

}  // namespace platform
