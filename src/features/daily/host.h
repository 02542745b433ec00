// The interfaces and services through which the daily challenge uses the rest of the game, for example to
// start a level. The interfaces are implemented in `host/`.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "base/signal.h"
#include "base/terms/global_signals.h"
#include "core/reports/fallback_data.h"
#include "engine/draw/shared_picture.h"
#include "features/daily/rules/analytics.h"
#include "features/daily/rules/settings.h"
#include "platform/services/status_bar_style.h"

namespace awards {
class AwardsManager;
}
namespace content {
class IApplication;
}
namespace core {
class ApplicationFolders;
class IDataProvider;
}  // namespace core
namespace platform {
class IVardAbController;
class VardAppController;
}  // namespace platform
namespace ui {
class DeviceOrientationsManager;
class ILocalizationListener;
class LocalizationController;
class PlaybackController;
class ThemeManager;
struct VardPopupData;
class WindowsManager;
}  // namespace ui

namespace daily {

class IDailyChallengeAppStateSender {
 public:
  virtual ~IDailyChallengeAppStateSender() = default;

  // Starts a day's level, or asks the player whether to continue the saved one. Implementations must raise
  // CloseDailyUI and LevelStarted when the level starts.
  virtual void RequestLevelStart(base::DateTime date, float progress, PlayClickSource source,
                                 bool isLocal) = 0;
  // Called if the month's package can't be downloaded. `popup` explains the reason to the player.
  virtual void RequestLevelStartError(base::DateTime date, const ui::VardPopupData& popup,
                                      const core::IFallbackData* failure, ui::WindowsManager* windows) = 0;
  virtual void ShowLoadingScreen(std::function<void()> onLoadingScreenClosed) = 0;
  virtual void CloseLoadingScreen() = 0;

  // The first two arguments are the date of the level and its progress from 0 to 1.
  base::Signal<base::DateTime, float, PlayClickSource> LevelStarted;
  base::Signal<base::DateTime, float> LevelProgressChanged;
  base::Signal<base::DateTime, float> LevelComplete;
  base::Signal<base::DateTime, float> LevelFailed;

  virtual void OnMonthProgressChanged(base::DateTime date, int completedDays) = 0;
  virtual void OnCompletedMonth(base::DateTime date) = 0;

  // True if another popup has opened over the calendar, false if it has closed.
  base::Signal<bool> AppPopupStateChanged;
  base::Signal<> CloseDailyUI;
  virtual void CloseProjectUI() = 0;  // closes the main menu when the calendar covers it
  virtual void SetStatusBarState(platform::StatusBarStyle style, bool isEnabled) = 0;
  virtual std::vector<base::TabBarButtonType> GetTabBarButtons() const = 0;
  virtual void OnTabBarClick(base::TabBarButtonType type) = 0;
  virtual void OnBackEscape() = 0;

  virtual int SessionNumber() const = 0;
  virtual bool IsSound() const = 0;
  virtual std::string UserLevel() = 0;
  virtual std::string LevelId() const = 0;  // id of the level that was started last
};

// Provides pictures of solved levels to show instead of stars. Not used by this game.
class IDailyChallengeLevelPreviewProvider {
 public:
  virtual ~IDailyChallengeLevelPreviewProvider() = default;
  virtual engine::PictureRequest GetCalendarDayLevelPreview(base::DateTime date) = 0;
  virtual engine::PictureRequest GetWinScreenLevelPreview(base::DateTime date) = 0;
};

struct NotificationData {
  std::uint32_t Id = 0;  // the same seven ids are used every time
  std::string Title;
  std::string Body;
  std::string LargeIcon;
  base::DateTime TimeToShow;  // local time
};

// The game implements this interface to schedule the reminders. The game raises NotificationsRequest when it
// needs new reminders.
class IDailyChallengeNotificationAdapter {
 public:
  virtual ~IDailyChallengeNotificationAdapter() = default;
  base::Signal<> NotificationsRequest;
  virtual void AddNotifications(const std::vector<NotificationData>& notifications) = 0;
};

// The settings and services that the game passes to the daily challenge. They must outlive
// DailyChallengeContext.
struct DailyChallengeInitializationData {
  engine::Engine& Engine;
  DailyChallengeSettings Settings;
  core::IDataProvider& DataProvider;
  const core::ApplicationFolders& Folders;
  IDailyChallengeAppStateSender& AppStateSender;
  IDailyChallengeNotificationAdapter& NotificationAdapter;
  ui::LocalizationController& Localization;
  ui::ILocalizationListener& LocalizationListener;
  ui::ThemeManager& Themes;
  ui::PlaybackController& Playback;
  platform::VardAppController& VardAppController;
  const content::IApplication& Application;
  const platform::IVardAbController& VardAbController;
  awards::AwardsManager& AwardsManager;
  ui::DeviceOrientationsManager& Orientations;
  base::DayOfWeek FirstDayOfWeek = base::DayOfWeek::Sunday;
  IDailyChallengeLevelPreviewProvider* LevelPreviewProvider = nullptr;
};

}  // namespace daily
