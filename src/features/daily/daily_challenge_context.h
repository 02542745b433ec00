// The services of the daily challenge. They are created in the order of their declaration. Screens get them
// with DailyChallengeContext::Get().
#pragma once

#include "features/daily/packages/cups.h"
#include "features/daily/rules/app_state_sender.h"
#include "features/daily/rules/calendar_data_controller.h"
#include "features/daily/rules/notification_controller.h"
#include "features/daily/screens/sound_controller.h"

namespace platform {
class VardAppController;
}
namespace ui {
class DeviceOrientationsManager;
class ILocalizationListener;
class ThemeManager;
}  // namespace ui

namespace daily {

class DailyChallengeController;

// The settings and services that the game passes to the daily challenge. The services must outlive the
// controller.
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
  base::DayOfWeek FirstDayOfWeek = base::DayOfWeek::Sunday;
  // If this is null, the calendar never locks the screen orientation.
  ui::DeviceOrientationsManager* Orientations = nullptr;
  IDailyChallengeLevelPreviewProvider* LevelPreviewProvider = nullptr;
};

struct DailyChallengeContext {
  DailyChallengeContext(DailyChallengeController& controller, DailyChallengeInitializationData game);
  static DailyChallengeContext& Get();

  // Returns `loading` if the package of the month is needed but isn't downloaded yet.
  LoadingState StateOfMonth(std::string_view monthKey) const;

  DailyChallengeController& Controller;
  DailyChallengeInitializationData Game;
  DailyChallengeSettings& Settings = Game.Settings;
  IDailyChallengeAppStateSender& AppStateSender = Game.AppStateSender;

  DailyChallengeDataController Progress{Settings, Game.DataProvider};
  // Created before `Awards`, so that it is notified of changed progress first.
  DailyChallengeCalendarDataController Calendar{Progress, Game.FirstDayOfWeek};
  DailyChallengeCacheManager Cache{Game.DataProvider, Game.Folders, Progress};
  DailyChallengeBackendApi Backend{{Game.Engine, Settings, Game.Application, Game.VardAbController}};
  DailyChallengeResourceManager Resources{
      {Game.Engine, Settings, Game.DataProvider, Progress, Cache, Backend}};
  DailyChallengeAwardsManager Awards{Game.AwardsManager, Progress, Resources};
  DailyChallengeCupsProvider Cups{Resources, Game.AwardsManager};
  DailyChallengeSoundController Sounds{AppStateSender, Settings.Sounds, Game.Playback};
  DailyChallengeNotificationController Notifications{Game.NotificationAdapter, Game.Localization};

  // The session number when the banner was last reported to analytics, and whether its package was downloaded
  // then.
  std::optional<std::pair<int, bool>> ReportedBanner;
};

}  // namespace daily
