#include "platform/notifications/feature_reminders.h"

#include <algorithm>

namespace platform {

void FeatureReminders::Schedule(std::vector<PriorityNotificationData> due) {
  for (const std::string& id : std::exchange(_scheduledIds, {}))
    if (std::ranges::count(due, id, &PriorityNotificationData::Id) == 0)
      _notifications.CancelNotification(id);
  for (PriorityNotificationData& each : due) {
    _scheduledIds.push_back(each.Id);
    _notifications.AddNotification(std::move(each));
  }
}

}  // namespace platform
