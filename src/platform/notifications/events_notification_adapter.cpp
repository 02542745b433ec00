#include "platform/notifications/events_notification_adapter.h"

#include <algorithm>

#include "base/scope.h"
#include "base/time_utils.h"

namespace platform {

namespace {
// The priorities of event types. All others have priority 0.
constexpr std::array<std::pair<std::uint32_t, int>, 3> EventPriorities{{
    {101, 1},  // preparation for a holiday
    {106, 2},  // Croco Quest
    {103, 3},  // Story Book
}};

int GetEventPriority(std::uint32_t eventType) {
  const auto found = std::ranges::find(EventPriorities, eventType, &std::pair<std::uint32_t, int>::first);
  return found == EventPriorities.end() ? 0 : found->second;
}

PriorityNotificationData ToNotification(const EventNotificationData& event) {
  const base::DateTime localTimeStoredAsUtc =
      base::TimestampToDateTime(event.TimeUnixSec, base::DateKind::Utc);
  return {.Id = event.NotificationId,
          .Title = event.Title,
          .Message = event.Text,
          .TargetTime = localTimeStoredAsUtc.WithKind(base::DateKind::Local),
          .Priority = NotificationPriority::EventsCore + GetEventPriority(event.EventType)};
}
}  // namespace

EventsNotificationAdapter::EventsNotificationAdapter(NotificationsController& notifications,
                                                     VardAppController& app,
                                                     const IEventNotifications& events)
    : _focusChanged(
          app.EngineFocusChanged.Subscribe(base::CatchExceptions([&notifications, &events](bool hasFocus) {
            if (hasFocus) return;
            for (const EventNotificationData& event : events.GetNotifications())
              notifications.AddNotification(ToNotification(event));
          }))) {}

}  // namespace platform
