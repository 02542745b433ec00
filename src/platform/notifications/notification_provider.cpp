#include "platform/notifications/notification_provider.h"

#include "base/terms/game_modes.h"
#include "base/vdr/hash_value.h"
#include "platform/native/android_invoker.h"

namespace platform {

namespace {
constexpr AndroidModule NotificationModule = AndroidModule::Notifications;
constexpr std::string_view ChannelId = "SudokuNotificationChannel";

// The system identifies notifications by number, so convert the id to a non-negative hash.
int ToSystemId(std::string_view notificationId) {
  return static_cast<int>(base::HashValue(notificationId) & 0x7FFFFFFF);
}
}  // namespace

NotificationProviderAndroid::NotificationProviderAndroid() {
  AndroidInvoker::CallStatic(NotificationModule, "RegisterChannel", ChannelId, "Sudoku notification channel",
                             "decs");
}

void NotificationProviderAndroid::ScheduleNotification(std::string_view title, std::string_view message,
                                                       base::DateTime targetTime,
                                                       std::string_view notificationId, RepeatType) {
  AndroidInvoker::CallStatic(NotificationModule, "Schedule", ToSystemId(notificationId), ChannelId, title,
                             message, base::GetNotificationIconName(),
                             targetTime.ToString(NotificationTimeFormat));
}

void NotificationProviderAndroid::CancelNotification(std::string_view notificationId) {
  AndroidInvoker::CallStatic(NotificationModule, "Cancel", ToSystemId(notificationId));
}

void NotificationProviderAndroid::CancelAllNotifications() {
  AndroidInvoker::CallStatic(NotificationModule, "CancelAll");
}

std::optional<std::string> NotificationProviderAndroid::GetLaunchNotificationId() const {
  const int number = AndroidInvoker::CallStatic<int>(NotificationModule, "GetOpenedBy");
  return number == 0 ? std::nullopt : std::optional(std::to_string(number));
}

void NotificationProviderAndroid::UpdateLaunchNotification() const {
  GetLaunchNotificationId();
}

void NotificationProviderAndroid::ResetLaunchNotification() {
  AndroidInvoker::CallStatic(NotificationModule, "CancelDisplayed");
}

}  // namespace platform
