/*
 * Copies the old app's settings into the services of the new app. MigratePrefs is the entry point
 * and passes the same settings and services to one helper per topic. They share a rule: a setting
 * that is missing or isn't a number is skipped, so the new app keeps the value it has.
 */
#include "features/migration/ios/settings.h"

#include "base/terms/keys.h"
#include "base/text.h"
#include "base/time_utils.h"
#include "core/saves/data_provider.h"
#include "core/settings/global_settings.h"
#include "core/settings/profiles.h"
#include "features/migration/saves/calendar.h"
#include "ui/themes/game_theme_manager.h"

namespace migration {

namespace {
// Old themes 1 to 3 keep their number as a ThemeState. A number outside this range, such as 7,
// becomes 0 instead of being cast as it is.
ui::ThemeState ConvertTheme(int oldTheme) {
  const bool isKnown = oldTheme >= 1 && oldTheme <= 3;
  return static_cast<ui::ThemeState>(isKnown ? oldTheme : 0);
}

void MigrateUnlockedDifficulties(const SettingsDTO& oldSettings, const ImportServices& services) {
  for (const base::LevelDifficulty difficulty : OldIosDifficulties) {
    // The old app counted wins per difficulty, under a key that ends in the difficulty's name in
    // lower case.
    const std::string key = "simple_levels_wins_" + base::ToLower(base::NameOf(difficulty));
    if (const auto wins = oldSettings.TryGet(key)) UpdateUnlockedDifficulties(services, difficulty, *wins);
  }
}

void MigrateTheme(const SettingsDTO& oldSettings, const ImportServices& services) {
  if (const auto theme = oldSettings.TryGet("active_color_theme"))
    services.Themes.SetTheme(ConvertTheme(*theme));
  if (const auto followsSystem = oldSettings.TryGet("dark_mode_sync_2"))
    services.Themes.SetSyncThemeSwitchValue(*followsSystem == 1);
}

void MigrateSwitches(const SettingsDTO& oldSettings, const ImportServices& services) {
  using enum base::SettingsItemType;
  struct Switch {
    std::string_view key;
    base::SettingsItemType item;
    // The old value that switches the new item on; any other number switches it off.
    // allowIdleTimerDisabled has the opposite meaning of ScreenAutoLock, so it uses 0: an old 1
    // turns the auto lock off.
    int enabledValue = 1;
  };
  constexpr Switch Switches[]{{"bSounds", Sound},
                              {"bTimer", Timer},
                              {"bScore", Score},
                              {"allowIdleTimerDisabled", ScreenAutoLock, 0},
                              {"bNumberFirst", NumberFirstInput},
                              {"bGameOver", MistakesLimit},
                              {"bShowConflicts", HighlightDuplicates},
                              {"bHighlightAreas", HighlightAreas},
                              {"bAutoRemoveNotes", AutoRemoveNotes},
                              {"bHighlightIdenticalNumbers", HighlightIdenticalNumbers},
                              {"bHideNumbers", DisableUsedNumbers},
                              {"bAutoCheck", AutoCheckMistakes},
                              {"bSmartHints", SmartHint}};
  for (const Switch& setting : Switches)
    if (const auto value = oldSettings.TryGet(setting.key))
      services.Settings.SetValue(setting.item, *value == setting.enabledValue);
}

void MigrateTutorials(const SettingsDTO& oldSettings, const ImportServices& services) {
  const auto isEnabled = [&](std::string_view key) { return oldSettings.TryGet(key) == 1; };
  // Tutorials are only marked as shown here, not as unseen. An absent or different value leaves
  // the current mark alone.
  if (isEnabled("help_at_start_2")) SetTutorialShown(services, base::GameMode::Classic, true);
  if (isEnabled("help_at_start_killer_showed")) SetTutorialShown(services, base::GameMode::Killer, true);
}
}  // namespace

void MigratePrefs(const SettingsDTO& oldSettings, std::int64_t installTime, const ImportServices& services) {
  core::IDataProvider& store = services.Store;
  // Later steps migrate the calendar and the awards.
  constexpr int NotMigratedYet = 0;
  store.SetValue(DailyChallengeMigrationState, NotMigratedYet);
  store.SetValue(base::KeyValueConsts::AwardsMigrationState, NotMigratedYet);
  MigrateUnlockedDifficulties(oldSettings, services);
  MigrateTheme(oldSettings, services);
  // 0 stands for an unknown date; converting it would record 1970 as the install date.
  if (installTime != 0)
    services.UserProfile.SetInstallDate(base::TimestampToDateTime(installTime, base::DateKind::Utc));
  MigrateSwitches(oldSettings, services);
  constexpr int IsActive = 1;
  services.SettingsFile.SetIsZendeskMyTicketsButtonActive(IsActive);
  MigrateTutorials(oldSettings, services);
  if (const auto attempt = oldSettings.TryGet("level_attempt"))
    services.UserProfile.SetLevelAttempt(*attempt);
}

}  // namespace migration
