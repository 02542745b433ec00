// Schedules the reminders of the live events whenever the game loses the focus. Whoever runs the events
// keeps one of these.
#pragma once

#include <cstdint>

#include "platform/notifications/notifications_controller.h"

namespace platform {

struct EventNotificationData {
  std::string NotificationId;
  std::uint32_t TimeUnixSec = 0;  // what the player's clock will show, counted as if that were UTC
  std::string Title;
  std::string Text;
  std::uint32_t EventType = 0;
  std::uint32_t EventId = 0;
};

class IEventNotifications {
 public:
  virtual ~IEventNotifications() = default;
  virtual std::vector<EventNotificationData> GetNotifications() const = 0;  // those still to come
};

class EventsNotificationAdapter {
 public:
  EventsNotificationAdapter(NotificationsController& notifications, VardAppController& app,
                            const IEventNotifications& events);

 private:
  base::Subscription _focus;
};

}  // namespace platform
