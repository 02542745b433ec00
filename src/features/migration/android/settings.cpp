#include "features/migration/android/settings.h"

#include "base/terms/keys.h"
#include "base/time_utils.h"
#include "core/settings/global_settings.h"
#include "core/settings/profiles.h"
#include "features/migration/android/levels.h"
#include "features/migration/android/seasons.h"
#include "features/migration/saves/calendar.h"
#include "features/migration/saves/old_dates.h"
#include "ui/themes/game_theme_manager.h"

namespace migration {

namespace {
ui::ThemeState ParseTheme(std::string_view text) {
  if (text == "DARK") return ui::ThemeState::Black;
  if (text == "SEPIA") return ui::ThemeState::Sepia;
  if (text == "COLOR") return ui::ThemeState::Color;
  return ui::ThemeState::White;
}

void ImportTheme(const ImportServices& services) {
  constexpr std::string_view LastThemeChangeKey = "themeSelectorPopupClose";
  const PrefUtils gameData(services.OldFolder, PrefUtils::PreferenceDataFileName);
  const std::int64_t lastThemeChange = gameData.GetLong("theme_changed_time", 0);
  if (lastThemeChange != 0)
    services.Store.SetValue(LastThemeChangeKey,
                            base::TimestampToDateTime(ToUnixSeconds(lastThemeChange), base::DateKind::Utc));
  const std::string theme = gameData.GetString("color_theme");
  if (theme.empty()) return;
  services.Themes.SetTheme(ParseTheme(theme));
  services.Themes.SetSyncThemeSwitchValue(false);
}
}  // namespace

void MigratePrefs(const PrefUtils& preferences, const ImportServices& services) {
  using enum base::SettingsItemType;
  constexpr std::pair<const char*, base::SettingsItemType> Switches[]{
      {"sound", Sound},
      {"show_timer", Timer},
      {"show_score", Score},
      {"auto_lock", ScreenAutoLock},
      {"number_first_input", NumberFirstInput},
      {"mistakes_limit", MistakesLimit},
      {"highlight_duplicates", HighlightDuplicates},
      {"highlight_areas", HighlightAreas},
      {"auto_remove_notes", AutoRemoveNotes},
      {"highlight_identical", HighlightIdenticalNumbers},
      {"hide_used_numbers", DisableUsedNumbers},
      {"highlight_mistakes", AutoCheckMistakes}};
  // Later steps migrate the calendar and the events.
  constexpr int NotMigratedYet = 0;
  services.Store.SetValue(DailyChallengeMigrationState, NotMigratedYet);
  services.Store.SetValue(LiveopsMigrationState, NotMigratedYet);
  if (const auto installDate = LoadStoredDate(services.Store, "APP_INSTALL_DATE")) {
    services.Store.SetValue(base::KeyValueConsts::InstallDateKey, *installDate);
    // UserProfile doesn't read the stored date again, so update it there, too.
    services.UserProfile.SetInstallDate(*installDate);
  }
  ImportTheme(services);
  for (const auto& [oldKey, setting] : Switches) {
    const bool isOn = services.Settings.GetValue(setting);
    const bool wasOn = preferences.GetBoolean(oldKey, isOn);
    if (wasOn != isOn) services.Settings.SetValue(setting, wasOn);
  }
}

}  // namespace migration
