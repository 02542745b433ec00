#include "features/migration/ios/migration_manager_ios.h"

#include "base/terms/keys.h"
#include "base/time_utils.h"
#include "core/settings/profiles.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/migration/ios/seasons.h"
#include "features/migration/ios/settings.h"
#include "features/migration/ios/trends.h"
#include "features/migration/saves/calendar.h"
#include "features/migration/saves/old_dates.h"
#include "platform/services/vard_app_controller.h"

namespace migration {

void MigrationManagerIos::OnNothingToImport() {
  if (_services.Store.GetValue(MainMigrationState, 0) == 1) return;
  _services.Store.SetValue(MainMigrationState, 1);
  _services.Store.SetValue(FoundNothingState, 1);
  game::IosLevelsPackResolver(_services.LevelsFile).UseLevelPack(game::LevelsPack::DefaultExtreme);
  MigrationsAnalytics::SendMigrationSkipped();
}

void MigrationManagerIos::AddSteps() {
  using enum ImportSteps::Thread;
  _steps.Add(5, "InitializeReferences", Main, [this] { ExtremeDb.DisabledForMigration = true; });
  _steps.Add(6, "InitializeOldDataBase", Worker, [this] { _oldDatabase.Initialize(OldDatabasePath()); });
  _steps.Add(7, "GetCompletedLevelsCount", Main, [this] {
    _completedCount = _oldDatabase.GetCompletedLevelsCount();
    RunAfterCommit([this] { _services.GameProfile.SetTotalFinishedLevels(_completedCount); });
    ShowWindowIfManyLevels(_completedCount);
  });
  _steps.Add(8, "InitializeNewDb", Worker, [this] {
    _dbDataProvider.Initialize();
    _dbDataProvider.BeginImport();
    _dbDataProvider.Clear();
  });
  _steps.Add(9, "GetOldTables", Worker, [this] { GetOldTables(); });
  _steps.Add(
      10, "MigrateStandardSavedProgress", Main, [this] { _games->MigrateStandardSavedProgress(); },
      /*isOptional*/ true);
  _steps.Add(11, "MigrateCompletedLevels", Worker, [this] {
    const int wins = _games->MigrateCompletedLevels();
    RunAfterCommit([this, wins] { _services.GameProfile.SetTotalFinishedMainLevels(wins); });
  });
  _steps.AddBatches(12, "MigrateDcSavedProgress", [this] { return MigrateDcSavedProgress(); });
  _steps.Add(13, "MigrateCompletedDCLevels", Worker, [this] {
    const int wins = _games->MigrateCompletedDCLevels();
    RunAfterCommit([this, wins] {
      _services.Store.SetValue(base::KeyValueConsts::DcLevelUsedKey, _calendar.NextIds());
      daily::SudokuDcLevelLocker::SetMigrated(_services.Store, _calendar.LevelsByDay());
      _services.GameProfile.SetTotalFinishedDcLevels(wins);
    });
  });
  _steps.Add(14, "MigrateExcludedLevels", Worker, [this] { _games->MigrateExcludedLevels(); });
  _steps.Add(15, "MigrateStartedLevels", Worker, [this] { _games->MigrateStartedLevels(); });
  _steps.Add(16, "MigratePrefs", Main,
             [this] { RunAfterCommit([this] { MigratePrefs(_oldSettings, _installTime, _services); }); });
  _steps.Add(17, "MigrateLiveops", Main, [this] { MigrateLiveops(); });
  _steps.Add(18, "MigrateCups", Worker, [this] {
    _dbDataProvider.SetCups(_calendar.AddCups(_oldMonths));
    MigrateMedals();
  });
  _steps.Add(19, "MigrateTrends", Main,
             [this] { RunAfterCommit([this] { MigrateTrends(_oldSettings, _services.Store); }); });
  _steps.Add(20, "Commit", Worker, [this] { _dbDataProvider.Commit(); });
  _steps.Add(21, "Finalize", Main, [this] {
    if (!HasAppliedImportedData()) ApplyChanges();
  });
  AddCalendarAndMedalSteps(22, [this](auto& calendar) { ImportCalendar(calendar); });
  AddClosingSteps(ImportSteps::NoStage);
}

void MigrationManagerIos::GetOldTables() {
  _oldSettings = _oldDatabase.GetSettings();
  _oldSeasonalSettings = _oldDatabase.GetSeasonalSettings();
  _oldSeasonalAwards = _oldDatabase.GetSeasonalAwards();
  _installTime = _oldDatabase.GetInstallDate();
  _oldMonths = _oldDatabase.GetDcMonths();
  IosGames::OldLevels levels{.Started = _oldDatabase.GetStartedLevels(),
                             .Completed = _oldDatabase.GetCompletedLevels(),
                             .Daily = _oldDatabase.GetDCLevels()};
  const auto invalidDays = std::erase_if(
      levels.Daily, [](const DcLevelDTO& level) { return !TryMakeDate(level.year, level.month, level.day); });
  const auto invalidMonths = std::erase_if(
      _oldMonths, [](const DcMonthDTO& month) { return !TryMakeDate(month.year, month.month, 1); });
  if (invalidDays + invalidMonths > 0) ReportSkipped("Skipped days or months with an invalid date");
  _games.emplace(
      std::move(levels), _oldMonths, _oldSettings,
      IosGames::Services{.OldFolder = _services.OldFolder,
                         .Levels = _services.Levels,
                         .Database = _dbDataProvider,
                         .Calendar = _calendar,
                         .ReportSkipped = [this](const auto& message) { ReportSkipped(message); }});
}

bool MigrationManagerIos::MigrateDcSavedProgress() {
  const bool hasMore = _games->MigrateDcSaveLevels(GamesPerFrame);
  if (!hasMore) return false;
  const float batchProgress =
      static_cast<float>(GamesPerFrame) / static_cast<float>(_games->DailyLevelsCount());
  _steps.AddProgress(batchProgress);
  return true;
}

void MigrationManagerIos::MigrateLiveops() {
  const base::DateTime installDate = _installTime != 0
                                         ? base::TimestampToDateTime(_installTime, base::DateKind::Utc)
                                         : core::LocalNow().ToDateTime();
  const OldSeasons seasons = OldSeasons::Read(_oldSeasonalSettings, _oldSeasonalAwards, installDate);
  _oldSeasonalAwards = seasons.Awards;
  RunAfterCommit([this, seasons] { seasons.Store(_services.Store); });
}

void MigrationManagerIos::MigrateMedals() {
  for (const SeasonalAwardDTO& award : _oldSeasonalAwards)
    _medals.push_back({award.tl, award.season_id, award.theme + "_" + std::to_string(award.type)});
  _dbDataProvider.SetMedals(_medals);
}

void MigrationManagerIos::ImportCalendar(daily::DailyChallengeController& controller) {
  const daily::DailyChallengeSettings& settings = daily::DailyChallengeContext::Get().Settings;
  _calendar.Days.IsTutorialShown = _oldSettings.TryGet("dc_tutorial_calendar") == 1;
  SetCalendarDates(_calendar.Days, settings, _services.App.InstallDate(), settings.MonthBeforeInstallDate);
  controller.SetCommonDailyChallengeDataAfterMigration(std::move(_calendar.Days));
}

}  // namespace migration
