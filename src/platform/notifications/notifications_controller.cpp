#include "platform/notifications/notifications_controller.h"

#include <algorithm>
#include <cmath>

namespace platform {

NotificationsController::NotificationsController(VardAppController& app, int minSecondsBetween)
    : _app(app),
      _minSecondsBetween(minSecondsBetween),
      _focusSubscription(app.EngineFocusChanged.Subscribe([this](bool) { CancelAll(); })) {}

void NotificationsController::SetEnabled(bool isEnabled) {
  _isEnabled = isEnabled;
  if (!isEnabled || _deviceNotifications) return;
  _deviceNotifications.emplace();
  ResetNotifications();
  _sessionStateSubscription =
      _app.SessionStateChanged.Subscribe([this](VardSessionState state) { OnSessionStateChanged(state); });
}

void NotificationsController::AddNotification(PriorityNotificationData data, RepeatType repeatType) {
  if (!_isEnabled) return;
  const auto isTooClose = [&](const PriorityNotificationData& scheduled) {
    const double secondsBetween = std::abs((scheduled.TargetTime - data.TargetTime).TotalSeconds());
    return secondsBetween < _minSecondsBetween;
  };
  const auto conflicting = std::ranges::find_if(_scheduledNotifications, isTooClose);
  if (conflicting != _scheduledNotifications.end()) {
    if (conflicting->Priority >= data.Priority) return;
    _deviceNotifications->CancelNotification(conflicting->Id);
    _scheduledNotifications.erase(conflicting);
  }
  _deviceNotifications->ScheduleNotification(data.Title, data.Message, data.TargetTime, data.Id, repeatType);
  _scheduledNotifications.push_back(std::move(data));
}

void NotificationsController::CancelNotification(std::string_view id) {
  if (_isEnabled) _deviceNotifications->CancelNotification(id);
}

void NotificationsController::UpdateLaunchNotification() {
  if (_isEnabled) _deviceNotifications->UpdateLaunchNotification();
}

void NotificationsController::ResetLaunchNotificationId() {
  if (_isEnabled) _deviceNotifications->ResetLaunchNotification();
}

void NotificationsController::ScheduleNewNotifications() {
  if (!_isEnabled || _isNotificationsScheduled) return;
  _isNotificationsScheduled = true;
  ScheduleNotifications.Invoke();
}

void NotificationsController::OnSessionStateChanged(VardSessionState state) {
  if (state == VardSessionState::started || state == VardSessionState::merged)
    ResetNotifications();
  else
    ScheduleNewNotifications();
}

void NotificationsController::ResetNotifications() {
  if (!_isEnabled) return;
  _isNotificationsScheduled = false;
  CancelAll();
  UpdateLaunchNotification();
}

void NotificationsController::CancelAll() {
  if (!_isEnabled) return;
  _deviceNotifications->CancelAllNotifications();
  _scheduledNotifications.clear();
}

}  // namespace platform
