#include "platform/notifications/feature_reminders.h"

namespace platform {

void FeatureReminders::Schedule(std::vector<PriorityNotificationData> due) {
  for (PriorityNotificationData& each : due) _notifications.AddNotification(std::move(each));
}

}  // namespace platform
