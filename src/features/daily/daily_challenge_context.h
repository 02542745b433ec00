// The daily challenge's services, in the order in which they are created. Screens access them through
// DailyChallengeContext::Get().
#pragma once

#include "features/daily/host.h"
#include "features/daily/packages/cup_awards.h"
#include "features/daily/packages/cups_provider.h"
#include "features/daily/rules/calendar_data_controller.h"
#include "features/daily/rules/notification_controller.h"
#include "features/daily/screens/sound_controller.h"

namespace daily {

struct DailyChallengeContext {
  explicit DailyChallengeContext(DailyChallengeInitializationData game) : Game(std::move(game)) {}
  static DailyChallengeContext& Get();

  // Returns `loading` if the month's package is needed but hasn't been downloaded yet.
  LoadingState PackageState(std::string_view monthKey) const;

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
