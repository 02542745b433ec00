// Passes the daily challenge's reminders to the game's notification scheduler each time the player leaves the
// game.
#pragma once

#include "base/scope.h"
#include "features/daily/host.h"
#include "platform/notifications/notifications_controller.h"
#include "platform/services/vard_app_controller.h"

namespace daily {

// Losing focus schedules nothing by itself: it raises NotificationsRequest, and a listener has to
// respond by calling AddNotifications.
class SudokuDcNotificationAdapter final : public IDailyChallengeNotificationAdapter {
 public:
  SudokuDcNotificationAdapter(platform::NotificationsController& controller, platform::VardAppController& app)
      : _controller(controller) {
    // The event also fires when focus returns, which is ignored.
    _scope.Listen(app.EngineFocusChanged, [this](bool hasFocus) {
      if (!hasFocus) OnNotificationsRequest();
    });
  }

  void OnNotificationsRequest() { NotificationsRequest.Invoke(); }
  // Ids become strings for the controller, and each reminder gets the same priority. An empty list
  // adds nothing.
  void AddNotifications(const std::vector<NotificationData>& notifications) override {
    for (const NotificationData& data : notifications)
      _controller.AddNotification({std::to_string(data.Id), data.Title, data.Body, data.TimeToShow,
                                   platform::NotificationPriority::DailChallenge});
  }

 private:
  platform::NotificationsController& _controller;
  // Declared last and so destroyed first, while the controller reference is still there.
  base::Scope _scope;
};

}  // namespace daily
