#include "features/migration/ios/migration_manager_ios.h"

#include "base/terms/keys.h"
#include "base/text.h"
#include "base/time_utils.h"
#include "core/settings/global_settings.h"
#include "core/settings/profiles.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/migration/ios/old_values.h"
#include "features/migration/saves/calendar.h"
#include "platform/services/vard_app_controller.h"
#include "ui/themes/game_theme_manager.h"

namespace migration {

void MigrationManagerIos::WhenNothingToImport() {
  if (_services.Store.GetValue(MainMigrationState, 0) == 1) return;
  _services.Store.SetValue(MainMigrationState, 1);
  _services.Store.SetValue(FoundNothingState, 1);
  game::IosLevelsPackResolver(_services.LevelsFile).UseLevelPack(game::LevelsPack::DefaultExtreme);
  platform::MigrationsAnalytics::SendMigrationSkipped();
}

void MigrationManagerIos::AddSteps() {
  using enum Thread;
  Add(5, "InitializeReferences", Main, [this] { ExtremeDb.DisabledForMigration = true; });
  Add(6, "InitializeOldDataBase", Worker, [this] { _old.Initialize(OldDatabase()); });
  Add(7, "GetCompletedLevelsCount", Main, [this] {
    _completedCount = _old.GetCompletedLevelsCount();
    AfterCommit([this] { _services.GameProfile.SetTotalFinishedLevels(_completedCount); });
    ShowWindowFor(_completedCount);
  });
  Add(8, "InitializeNewDb", Worker, [this] {
    _dbDataProvider.Initialize();
    _dbDataProvider.Clear();
  });
  Add(9, "GetOldTables", Worker, [this] { GetOldTables(); });
  Add(
      10, "MigrateStandardSavedProgress", Main, [this] { MigrateStandardSavedProgress(); },
      /*isOptional*/ true);
  Add(11, "MigrateCompletedLevels", Worker, [this] { MigrateCompletedLevels(); });
  AddFrameStepped(12, "MigrateDcSavedProgress",
                  [this](const Action& onDone) { MigrateDcSaveLevels(0, onDone); });
  Add(13, "MigrateCompletedDCLevels", Worker, [this] { MigrateCompletedDCLevels(); });
  Add(14, "MigrateExcludedLevels", Worker, [this] { MigrateExcludedLevels(); });
  Add(15, "MigrateStartedLevels", Worker, [this] { MigrateStartedLevels(); });
  Add(16, "MigratePrefs", Main, [this] { AfterCommit([this] { MigratePrefs(); }); });
  Add(17, "MigrateLiveops", Main, [this] { MigrateLiveops(); });
  Add(18, "MigrateCups", Worker, [this] { MigrateCups(); });
  Add(19, "MigrateTrends", Main,
      [this] { AfterCommit([this] { MigrateTrends(_settingsOld, _services.Store); }); });
  Add(20, "Commit", Worker, [this] { _dbDataProvider.Commit(); });
  Add(21, "Finalize", Main, [this] {
    if (!HasHandedOver()) ApplyChanges();
  });
  AddHandOverSteps(22, [this](auto& calendar) { HandOverCalendar(calendar); });
  AddClosingSteps(NoStage);
}

std::string MigrationManagerIos::IssueOf(const std::exception& failure) const {
  return platform::MigrationsAnalytics::FormatException(failure);
}

void MigrationManagerIos::GetOldTables() {
  _startedOld = _old.GetStartedLevels();
  _completedOld = _old.GetCompletedLevels();
  _dcLevelsOld = _old.GetDCLevels();
  _dcMonthsDto = _old.GetDcMonths();
  _settingsOld = _old.GetSettings();
  _seasonalOld = _old.GetSeasonalSettings();
  _seasonalAwardsOld = _old.GetSeasonalAwards();
  _installTime = _old.GetInstallDate();
  std::ranges::reverse(_startedOld);
  std::ranges::reverse(_dcLevelsOld);
  for (auto& [type, games] : _completedOld) std::ranges::reverse(games);
  const auto days =
      std::erase_if(_dcLevelsOld, [](const auto& old) { return !TryMakeDate(old.year, old.month, old.day); });
  const auto months =
      std::erase_if(_dcMonthsDto, [](const auto& old) { return !TryMakeDate(old.year, old.month, 1); });
  if (days + months > 0) ReportSkipped("Skipped days or months with an invalid date");
}

void MigrationManagerIos::MigratePrefs() {
  const SettingsDTO& old = _settingsOld;
  core::IDataProvider& store = _services.Store;
  store.SetValue(DailyChallengeMigrationState, 0);
  store.SetValue(base::KeyValueConsts::AwardsMigrationState, 0);
  for (const base::LevelDifficulty difficulty : OldIosDifficulties)
    if (const auto wins = old.TryGet("simple_levels_wins_" + base::ToLower(base::NameOf(difficulty))))
      UpdateUnlockedDifficulties(difficulty, *wins);
  if (const auto theme = old.TryGet("active_color_theme"))
    _services.Themes.SetTheme(static_cast<ui::ThemeState>(*theme >= 1 && *theme <= 3 ? *theme : 0));
  if (const auto sync = old.TryGet("dark_mode_sync_2")) _services.Themes.SetSyncThemeSwitchValue(*sync == 1);
  if (_installTime != 0) _services.UserProfile.SetInstallDate(base::TimestampToDateTime(_installTime, true));
  MigrateSwitches();
  _services.SettingsFile.SetIsZendeskMyTicketsButtonActive(1);
  _migratedDcData.IsTutorialShown = old.TryGet("dc_tutorial_calendar") == 1;
  if (old.TryGet("help_at_start_2") == 1) CompleteTutorial(base::GameMode::Classic, true);
  if (old.TryGet("help_at_start_killer_showed") == 1) CompleteTutorial(base::GameMode::Killer, true);
  if (const auto attempt = old.TryGet("level_attempt")) _services.UserProfile.SetLevelAttempt(*attempt);
}

void MigrationManagerIos::MigrateSwitches() {
  using enum base::SettingsItemType;
  struct Switch {
    std::string_view key;
    base::SettingsItemType item;
    int on = 1;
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
  for (const Switch& each : Switches)
    if (const auto value = _settingsOld.TryGet(each.key))
      _services.Settings.SetValue(each.item, *value == each.on);
}

void MigrationManagerIos::MigrateLiveops() {
  const base::DateTime installed =
      _installTime != 0 ? base::TimestampToDateTime(_installTime, true) : core::LocalNow().ToDateTime();
  const OldSeasons seasons = OldSeasons::Read(_seasonalOld, _seasonalAwardsOld, installed);
  _seasonalAwardsOld = seasons.Awards;
  AfterCommit([this, seasons] { seasons.Store(_services.Store); });
}

void MigrationManagerIos::MigrateCups() {
  std::vector<CupDTO> cups;
  for (const DcMonthDTO& old : _dcMonthsDto) {
    if (old.data.find('0') != std::string::npos) continue;
    cups.push_back({std::to_string(LocalMidnight(base::DateTime(old.year, old.month, 1)))});
    auto& month = GetOrAddMonthData(_migratedDcData, old.year, old.month);
    month.IsAwardReceived = month.IsCompletedMonth = true;
  }
  _dbDataProvider.SetCups(cups);
  for (const SeasonalAwardDTO& award : _seasonalAwardsOld)
    _medals.push_back({award.tl, award.season_id, award.theme + "_" + std::to_string(award.type)});
  _dbDataProvider.SetMedals(_medals);
}

void MigrationManagerIos::HandOverCalendar(daily::DailyChallengeController& controller) {
  const daily::DailyChallengeSettings& settings = controller.Context().Settings;
  SetCalendarDates(_migratedDcData, settings, _services.App.InstallDate(), settings.MonthBeforeInstallDate);
  controller.SetCommonDailyChallengeDataAfterMigration(std::move(_migratedDcData));
}

}  // namespace migration
