// The daily challenge's services, in the order in which they are created. Screens access them through
// DailyChallengeContext::Get().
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

// The settings and services that the game passes to the daily challenge. They must outlive
// DailyChallengeController.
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
  // Locks the screen orientation during animations. If null, the orientation is never locked.
  ui::DeviceOrientationsManager* Orientations = nullptr;
  IDailyChallengeLevelPreviewProvider* LevelPreviewProvider = nullptr;
};

struct DailyChallengeContext {
  DailyChallengeContext(DailyChallengeController& controller, DailyChallengeInitializationData game);
  static DailyChallengeContext& Get();

  // Returns `loading` if the month's package is needed but hasn't been downloaded yet.
  LoadingState PackageState(std::string_view monthKey) const;

  DailyChallengeController& Controller;
  DailyChallengeInitializationData Game;
  DailyChallengeSettings& Settings = Game.Settings;
  IDailyChallengeAppStateSender& AppStateSender = Game.AppStateSender;

  DailyChallengeDataController Progress{Settings, Game.DataProvider};
  // Must be declared before `Awards`, because signal handlers run in the order of subscription.
  DailyChallengeCalendarDataController Calendar{Progress, Game.FirstDayOfWeek};
  DailyChallengeCacheManager Cache{Game.DataProvider, Game.Folders, Progress};
  DailyChallengeBackendApi Backend{{Game.Engine, Settings, Game.Application, Game.VardAbController}};
  DailyChallengeResourceManager Resources{
      {Game.Engine, Settings, Game.DataProvider, Progress, Cache, Backend}};
  DailyChallengeAwardsManager Awards{Game.AwardsManager, Progress, Resources};
  DailyChallengeCupsProvider Cups{Resources, Game.AwardsManager};
  DailyChallengeSoundController Sounds{AppStateSender, Settings.Sounds, Game.Playback};
  DailyChallengeNotificationController Notifications{Game.NotificationAdapter, Game.Localization};

  // The session and package state for which the menu banner was last reported to analytics.
  std::optional<std::pair<int, bool>> LastReportedBannerState;
};

}  // namespace daily
