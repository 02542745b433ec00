// Passes the daily challenge's reminders to the game's notification scheduler.
#pragma once

#include "features/daily/host.h"
#include "platform/notifications/notifications_controller.h"

namespace daily {

class SudokuDcNotificationAdapter final : public IDailyChallengeNotificationAdapter {
 public:
  explicit SudokuDcNotificationAdapter(platform::NotificationsController& controller)
      : _controller(controller) {}

  void OnNotificationsRequest() { NotificationsRequest.Invoke(); }
  void AddNotifications(const std::vector<NotificationData>& notifications) override {
    for (const NotificationData& data : notifications)
      _controller.AddNotification({std::to_string(data.Id), data.Title, data.Body, data.TimeToShow,
                                   platform::NotificationPriority::DailChallenge});
  }

 private:
  platform::NotificationsController& _controller;
};

}  // namespace daily
