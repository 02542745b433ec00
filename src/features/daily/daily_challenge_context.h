// The services of the daily challenge, in the order in which they are made. Its screens and its banner find
// them here.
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

// What the game hands over; all of it outlives the controller.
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
  ui::DeviceOrientationsManager* Orientations = nullptr;  // none: the screen's rotation is left alone
  IDailyChallengeLevelPreviewProvider* LevelPreviewProvider = nullptr;
};

struct DailyChallengeContext {
  DailyChallengeContext(DailyChallengeController& controller, DailyChallengeInitializationData game);
  static DailyChallengeContext& Get();  // of the running game

  LoadingState StateOfMonth(std::string_view monthKey) const;  // a day of it can start unless `loading`

  DailyChallengeController& Controller;
  DailyChallengeInitializationData Game;
  DailyChallengeSettings& Settings = Game.Settings;
  IDailyChallengeAppStateSender& AppStateSender = Game.AppStateSender;

  DailyChallengeDataController Progress{Settings, Game.DataProvider};
  // It hears of a change before the awards do.
  DailyChallengeCalendarDataController Calendar{Progress, Game.FirstDayOfWeek};
  DailyChallengeCacheManager Cache{Game.DataProvider, Game.Folders, Progress};
  DailyChallengeBackendApi Backend{{Game.Engine, Settings, Game.Application, Game.VardAbController}};
  DailyChallengeResourceManager Resources{
      {Game.Engine, Settings, Game.DataProvider, Progress, Cache, Backend}};
  DailyChallengeAwardsManager Awards{Game.AwardsManager, Progress, Resources};
  DailyChallengeCupsProvider Cups{Resources, Game.AwardsManager};
  DailyChallengeSoundController Sounds{AppStateSender, Settings.Sounds, Game.Playback};
  DailyChallengeNotificationController Notifications{Game.NotificationAdapter, Game.Localization};

  // The session in which a banner was last reported, and whether its package was there.
  std::optional<std::pair<int, bool>> ReportedBanner;
};

}  // namespace daily
