// Hands over the reminders of one feature, which plans them anew whenever the game loses the focus.
#pragma once

#include "platform/notifications/notifications_controller.h"

namespace platform {

class FeatureReminders {
 public:
  explicit FeatureReminders(NotificationsController& notifications) : _notifications(notifications) {}
  void Schedule(std::vector<PriorityNotificationData> due);

 private:
  NotificationsController& _notifications;
};

}  // namespace platform
