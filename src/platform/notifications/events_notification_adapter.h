// Schedules the reminders for live events whenever the game loses focus.
#pragma once

#include <cstdint>

#include "platform/notifications/notifications_controller.h"

namespace platform {

struct EventNotificationData {
  std::string NotificationId;
  std::uint32_t TimeUnixSec = 0;  // a local time as a Unix timestamp, calculated as if it were UTC
  std::string Title;
  std::string Text;
  std::uint32_t EventType = 0;
  std::uint32_t EventId = 0;
};

class IEventNotifications {
 public:
  virtual ~IEventNotifications() = default;
  virtual std::vector<EventNotificationData> GetNotifications() const = 0;  // only future ones
};

class EventsNotificationAdapter {
 public:
  EventsNotificationAdapter(NotificationsController& notifications, VardAppController& app,
                            const IEventNotifications& events);

 private:
  base::Subscription _focusChanged;
};

}  // namespace platform
