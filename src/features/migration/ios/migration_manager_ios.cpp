#include "features/migration/ios/migration_manager_ios.h"

#include "base/terms/keys.h"
#include "base/text.h"
#include "base/time_utils.h"
#include "core/settings/global_settings.h"
#include "core/settings/profiles.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/migration/ios/seasons.h"
#include "features/migration/ios/trends.h"
#include "features/migration/saves/calendar.h"
#include "platform/services/vard_app_controller.h"
#include "ui/themes/game_theme_manager.h"

namespace migration {

namespace {

ui::ThemeState ConvertTheme(int oldTheme) {
  const bool isKnown = oldTheme >= 1 && oldTheme <= 3;
  return static_cast<ui::ThemeState>(isKnown ? oldTheme : 0);
}

}  // namespace

void MigrationManagerIos::OnNothingToImport() {
  if (_services.Store.GetValue(MainMigrationState, 0) == 1) return;
  _services.Store.SetValue(MainMigrationState, 1);
  _services.Store.SetValue(FoundNothingState, 1);
  game::IosLevelsPackResolver(_services.LevelsFile).UseLevelPack(game::LevelsPack::DefaultExtreme);
  MigrationsAnalytics::SendMigrationSkipped();
}

void MigrationManagerIos::AddSteps() {
  using enum Thread;
  AddStep(5, "InitializeReferences", Main, [this] { ExtremeDb.DisabledForMigration = true; });
  AddStep(6, "InitializeOldDataBase", Worker, [this] { _oldDatabase.Initialize(OldDatabasePath()); });
  AddStep(7, "GetCompletedLevelsCount", Main, [this] {
    _completedCount = _oldDatabase.GetCompletedLevelsCount();
    RunAfterCommit([this] { _services.GameProfile.SetTotalFinishedLevels(_completedCount); });
    ShowWindowIfManyLevels(_completedCount);
  });
  AddStep(8, "InitializeNewDb", Worker, [this] {
    _dbDataProvider.Initialize();
    _dbDataProvider.BeginImport();
    _dbDataProvider.Clear();
  });
  AddStep(9, "GetOldTables", Worker, [this] { GetOldTables(); });
  AddStep(
      10, "MigrateStandardSavedProgress", Main, [this] { MigrateStandardSavedProgress(); },
      /*isOptional*/ true);
  AddStep(11, "MigrateCompletedLevels", Worker, [this] { MigrateCompletedLevels(); });
  AddMultiFrameStep(12, "MigrateDcSavedProgress",
                    [this](const Action& onDone) { MigrateDcSaveLevels(0, onDone); });
  AddStep(13, "MigrateCompletedDCLevels", Worker, [this] { MigrateCompletedDCLevels(); });
  AddStep(14, "MigrateExcludedLevels", Worker, [this] { MigrateExcludedLevels(); });
  AddStep(15, "MigrateStartedLevels", Worker, [this] { MigrateStartedLevels(); });
  AddStep(16, "MigratePrefs", Main, [this] { RunAfterCommit([this] { MigratePrefs(); }); });
  AddStep(17, "MigrateLiveops", Main, [this] { MigrateLiveops(); });
  AddStep(18, "MigrateCups", Worker, [this] {
    MigrateCups();
    MigrateMedals();
  });
  AddStep(19, "MigrateTrends", Main,
          [this] { RunAfterCommit([this] { MigrateTrends(_oldSettings, _services.Store); }); });
  AddStep(20, "Commit", Worker, [this] { _dbDataProvider.Commit(); });
  AddStep(21, "Finalize", Main, [this] {
    if (!HasAppliedImportedData()) ApplyChanges();
  });
  AddCalendarAndMedalSteps(22, [this](auto& calendar) { ImportCalendar(calendar); });
  AddClosingSteps(NoStage);
}

std::string MigrationManagerIos::GetErrorText(const std::exception& failure) const {
  return MigrationsAnalytics::FormatException(failure);
}

void MigrationManagerIos::GetOldTables() {
  _oldStartedGames = _oldDatabase.GetStartedLevels();
  _oldCompletedGames = _oldDatabase.GetCompletedLevels();
  _oldDailyLevels = _oldDatabase.GetDCLevels();
  _oldMonths = _oldDatabase.GetDcMonths();
  _oldSettings = _oldDatabase.GetSettings();
  _oldSeasonalSettings = _oldDatabase.GetSeasonalSettings();
  _oldSeasonalAwards = _oldDatabase.GetSeasonalAwards();
  _installTime = _oldDatabase.GetInstallDate();
  const auto putNewestFirst = [](auto& rows) { std::ranges::reverse(rows); };
  putNewestFirst(_oldStartedGames);
  putNewestFirst(_oldDailyLevels);
  for (auto& [type, games] : _oldCompletedGames) putNewestFirst(games);
  RemoveInvalidDates();
}

void MigrationManagerIos::RemoveInvalidDates() {
  const auto invalidDays = std::erase_if(_oldDailyLevels, [](const DcLevelDTO& level) {
    return !TryMakeDate(level.year, level.month, level.day);
  });
  const auto invalidMonths = std::erase_if(
      _oldMonths, [](const DcMonthDTO& month) { return !TryMakeDate(month.year, month.month, 1); });
  if (invalidDays + invalidMonths > 0) ReportSkipped("Skipped days or months with an invalid date");
}

void MigrationManagerIos::MigratePrefs() {
  core::IDataProvider& store = _services.Store;
  // Later steps migrate the calendar and the awards.
  constexpr int NotMigratedYet = 0;
  store.SetValue(DailyChallengeMigrationState, NotMigratedYet);
  store.SetValue(base::KeyValueConsts::AwardsMigrationState, NotMigratedYet);
  MigrateUnlockedDifficulties();
  MigrateTheme();
  if (_installTime != 0)
    _services.UserProfile.SetInstallDate(base::TimestampToDateTime(_installTime, base::DateKind::Utc));
  MigrateSwitches();
  constexpr int IsActive = 1;
  _services.SettingsFile.SetIsZendeskMyTicketsButtonActive(IsActive);
  MigrateTutorials();
  if (const auto attempt = _oldSettings.TryGet("level_attempt"))
    _services.UserProfile.SetLevelAttempt(*attempt);
}

void MigrationManagerIos::MigrateUnlockedDifficulties() {
  for (const base::LevelDifficulty difficulty : OldIosDifficulties) {
    const std::string key = "simple_levels_wins_" + base::ToLower(base::NameOf(difficulty));
    if (const auto wins = _oldSettings.TryGet(key)) UpdateUnlockedDifficulties(difficulty, *wins);
  }
}

void MigrationManagerIos::MigrateTheme() {
  if (const auto theme = _oldSettings.TryGet("active_color_theme"))
    _services.Themes.SetTheme(ConvertTheme(*theme));
  if (const auto followsSystem = _oldSettings.TryGet("dark_mode_sync_2"))
    _services.Themes.SetSyncThemeSwitchValue(*followsSystem == 1);
}

void MigrationManagerIos::MigrateTutorials() {
  const auto isEnabled = [this](std::string_view key) { return _oldSettings.TryGet(key) == 1; };
  _calendar.Days.IsTutorialShown = isEnabled("dc_tutorial_calendar");
  if (isEnabled("help_at_start_2")) SetTutorialShown(base::GameMode::Classic, true);
  if (isEnabled("help_at_start_killer_showed")) SetTutorialShown(base::GameMode::Killer, true);
}

void MigrationManagerIos::MigrateSwitches() {
  using enum base::SettingsItemType;
  struct Switch {
    std::string_view key;
    base::SettingsItemType item;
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
    if (const auto value = _oldSettings.TryGet(setting.key))
      _services.Settings.SetValue(setting.item, *value == setting.enabledValue);
}

void MigrationManagerIos::MigrateLiveops() {
  const base::DateTime installDate = _installTime != 0
                                         ? base::TimestampToDateTime(_installTime, base::DateKind::Utc)
                                         : core::LocalNow().ToDateTime();
  const OldSeasons seasons = OldSeasons::Read(_oldSeasonalSettings, _oldSeasonalAwards, installDate);
  _oldSeasonalAwards = seasons.Awards;
  RunAfterCommit([this, seasons] { seasons.Store(_services.Store); });
}

void MigrationManagerIos::MigrateCups() {
  _dbDataProvider.SetCups(_calendar.AddCups(_oldMonths));
}

void MigrationManagerIos::MigrateMedals() {
  for (const SeasonalAwardDTO& award : _oldSeasonalAwards)
    _medals.push_back({award.tl, award.season_id, award.theme + "_" + std::to_string(award.type)});
  _dbDataProvider.SetMedals(_medals);
}

void MigrationManagerIos::ImportCalendar(daily::DailyChallengeController& controller) {
  const daily::DailyChallengeSettings& settings = daily::DailyChallengeContext::Get().Settings;
  SetCalendarDates(_calendar.Days, settings, _services.App.InstallDate(), settings.MonthBeforeInstallDate);
  controller.SetCommonDailyChallengeDataAfterMigration(std::move(_calendar.Days));
}

}  // namespace migration
