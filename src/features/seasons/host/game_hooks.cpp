/*
 * Implements the small adapters through which the win screen, awards, storage check and
 * notifications work with seasonal events. They keep no state beyond references to the services
 * they call. Data is translated on the way through: event colours into win screen colours, and
 * event notifications into the platform's format.
 */
#include "features/seasons/host/game_hooks.h"

#include "features/awards/awards_manager.h"
#include "features/seasons/rules/notifier.h"
#include "platform/services/vard_utils.h"
#include "ui/themes/theme_manager.h"

namespace seasons {

// Returns the event's colours for the win screen, or std::nullopt to keep the game's own colours.
std::optional<menu::WinEventColours> LiveOpsHooks::FindWinScreenColours(base::GameType) const {
  // The gradient decides whether the event has colours at all. With a gradient but no shadow or
  // button colour, the missing one becomes transparent.
  const auto gradient = LiveOpsController::TryGetEventGradientColor();
  if (!gradient) return std::nullopt;
  return menu::WinEventColours{
      .GradientTop = gradient->Top,
      .GradientBottom = gradient->Bottom,
      .Shadow = LiveOpsController::TryGetWinScreenShadowColor().value_or(base::Colour::Clear()),
      .ButtonFill =
          ui::ThemeManager::GetColorStatic("lo_in_postcard_btn_bg").value_or(base::Colour::Clear())};
}

void AwardedMedals::CacheThumbnail(std::uint32_t awardId) {
  _awards.CacheSprite(awardId, awards::AwardResourceType::Thumbnail);
}

void AwardedMedals::Claim(std::uint32_t awardId) {
  constexpr bool isSyncRequired = true;
  _awards.ClaimAward({awardId, awards::AwardType::Event, isSyncRequired});
}

std::int64_t SudokuStorageInfoProvider::GetAvailableSpace() const {
  return _device.GetAvailableDiskMemoryBytes();
}

// Keeps the controller's order and gives the reminders the LiveOps priority. Without a current
// event the list is empty.
std::vector<platform::PriorityNotificationData> CreateReminders(const LiveOpsController& controller) {
  std::vector<platform::PriorityNotificationData> reminders;
  for (const NotificationData& notification : controller.GetNotifications())
    reminders.push_back({std::to_string(notification.Id), notification.Title, notification.Text,
                         notification.TimeToShow.ToDateTime(), platform::NotificationPriority::LiveOps});
  return reminders;
}

}  // namespace seasons
