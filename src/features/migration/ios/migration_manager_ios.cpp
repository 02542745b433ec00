/*
 * Plans the import from the old iOS app. The first steps open the old database and read its tables
 * into _old, then _games and the steps after it fill the new database. Settings, counters, season
 * data and trends are written only after the commit, and the daily challenge controller receives
 * the calendar last. The steps hand data to each other through _old and _calendar, so their
 * numbers are also the order in which they must run.
 */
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

// Uses _services because the parameter has already been moved from. _games refers to _old,
// _calendar and the base class's _dbDataProvider, so these must live as long as it does.
MigrationManagerIos::MigrationManagerIos(ImportServices services)
    : MigrationManager(std::move(services), MigrationsAnalytics::FormatException),
      _games(_old, {.OldFolder = _services.OldFolder,
                    .Levels = _services.Levels,
                    .Database = _dbDataProvider,
                    .Calendar = _calendar,
                    .ReportSkipped = [this](const auto& message) { ReportSkipped(message); }}) {}

// The old database file decides first: while it exists, the import is needed whatever the stored
// state says. Without it, the first call stores that nothing was found and selects the level pack,
// and later calls stop at the state check.
bool MigrationManagerIos::IsMigrationNeeded() {
  if (base::FileExists(OldDatabasePath())) {
    ExtremeDb.DisabledForMigration = true;
    return true;
  }
  if (_services.Store.GetValue(MainMigrationState, 0) == 1) return false;
  _services.Store.SetValue(MainMigrationState, 1);
  _services.Store.SetValue(FoundNothingState, 1);
  game::IosLevelsPackResolver(_services.LevelsFile).UseLevelPack(game::LevelsPack::DefaultExtreme);
  MigrationsAnalytics::SendMigrationSkipped();
  return false;
}

void MigrationManagerIos::AddSteps() {
  using enum ImportSteps::Thread;
  _steps.Add(5, "InitializeReferences", Main, [] {});  // only sends the events of its stage
  _steps.Add(6, "InitializeOldDataBase", Worker, [this] { _oldDatabase.Initialize(OldDatabasePath()); });
  _steps.Add(7, "GetCompletedLevelsCount", Main, [this] {
    _completedCount = _oldDatabase.GetCompletedLevelsCount();
    ShowWindowIfManyLevels(_completedCount, [this] { return _steps.Progress(); });
  });
  // BeginImport() belongs with Commit() in step 20. The levels, cups and medals are written
  // between the two.
  _steps.Add(8, "InitializeNewDb", Worker, [this] {
    _dbDataProvider.Initialize();
    _dbDataProvider.BeginImport();
    _dbDataProvider.Clear();
  });
  _steps.Add(9, "GetOldTables", Worker, [this] { GetOldTables(); });
  _games.AddSteps(_steps);
  // These values go to the store and the profile, not to the new database, so they wait until its
  // rows are committed.
  _steps.Add(16, "MigratePrefs", Main, [this] {
    RunAfterCommit([this] {
      StoreLevelCounters();
      MigratePrefs(_old.Settings, _old.InstallTime, _services);
    });
  });
  // Must run before step 18, because it replaces the awards from which MigrateMedals() makes the
  // medals.
  _steps.Add(17, "MigrateLiveops", Main, [this] { MigrateLiveops(); });
  _steps.Add(18, "MigrateCups", Worker, [this] {
    _dbDataProvider.SetCups(_calendar.AddCups(_old.Months));
    MigrateMedals();
  });
  _steps.Add(19, "MigrateTrends", Main,
             [this] { RunAfterCommit([this] { MigrateTrends(_old.Settings, _services.Store); }); });
  _steps.Add(20, "Commit", Worker, [this] { _dbDataProvider.Commit(); });
  _steps.Add(21, "Finalize", Main, [this] {
    if (!HasAppliedImportedData()) ApplyChanges();
  });
  AddLastSteps({.Calendar = 22, .Closing = ImportSteps::NoStage},
               [this](auto& calendar) { ImportCalendar(calendar); });
}

void MigrationManagerIos::GetOldTables() {
  _old = {.Settings = _oldDatabase.GetSettings(),
          .SeasonalSettings = _oldDatabase.GetSeasonalSettings(),
          .SeasonalAwards = _oldDatabase.GetSeasonalAwards(),
          .InstallTime = _oldDatabase.GetInstallDate(),
          .Months = _oldDatabase.GetDcMonths(),
          .Started = _oldDatabase.GetStartedLevels(),
          .Completed = _oldDatabase.GetCompletedLevels(),
          .Daily = _oldDatabase.GetDCLevels()};
  // From here on the lists begin with the row that was read last. IosGames relies on this when it
  // pairs wins with starts and chooses days.
  std::ranges::reverse(_old.Started);
  std::ranges::reverse(_old.Daily);
  for (auto& [type, games] : _old.Completed) std::ranges::reverse(games);
  // Later steps make a date from each remaining row, so impossible ones, such as day 31 in a month
  // of 30 days, have to go first. A month row has no day and is tested with day 1.
  const auto invalidDays = std::erase_if(
      _old.Daily, [](const DcLevelDTO& level) { return !TryMakeDate(level.year, level.month, level.day); });
  const auto invalidMonths = std::erase_if(
      _old.Months, [](const DcMonthDTO& month) { return !TryMakeDate(month.year, month.month, 1); });
  if (invalidDays + invalidMonths > 0) ReportSkipped("Skipped days or months with an invalid date");
}

// _completedCount includes every row of the old table, while the other two numbers count imported
// wins, so the total can be larger than their sum.
void MigrationManagerIos::StoreLevelCounters() {
  _services.GameProfile.SetTotalFinishedLevels(_completedCount);
  _services.GameProfile.SetTotalFinishedMainLevels(_games.LevelWins());
  _services.Store.SetValue(base::KeyValueConsts::DcLevelUsedKey, _calendar.NextIds());
  daily::SudokuDcLevelLocker::SetMigrated(_services.Store, _calendar.LevelsByDay());
  _services.GameProfile.SetTotalFinishedDcLevels(_games.DailyWins());
}

void MigrationManagerIos::MigrateLiveops() {
  // An install time of 0 counts as unknown, and the current local time takes its place.
  const base::DateTime installDate = _old.InstallTime != 0
                                         ? base::TimestampToDateTime(_old.InstallTime, base::DateKind::Utc)
                                         : core::LocalNow().ToDateTime();
  const OldSeasons seasons = OldSeasons::Read(_old.SeasonalSettings, _old.SeasonalAwards, installDate);
  _old.SeasonalAwards = seasons.Awards;
  // The lambda holds its own copy of the seasons, because it may run after this method has
  // returned.
  RunAfterCommit([this, seasons] { seasons.Store(_services.Store); });
}

void MigrationManagerIos::MigrateMedals() {
  // An award with the theme "spring" and type 2 becomes the medal "spring_2".
  for (const SeasonalAwardDTO& award : _old.SeasonalAwards)
    _medals.push_back({award.tl, award.season_id, award.theme + "_" + std::to_string(award.type)});
  _dbDataProvider.SetMedals(_medals);
}

void MigrationManagerIos::ImportCalendar(daily::DailyChallengeController& controller) {
  const daily::DailyChallengeSettings& settings = daily::DailyChallengeContext::Get().Settings;
  _calendar.Days.IsTutorialShown = _old.Settings.TryGet("dc_tutorial_calendar") == 1;
  SetCalendarDates(_calendar.Days, settings, _services.App.InstallDate(), settings.MonthBeforeInstallDate);
  // This moves the days out of _calendar, so whatever fills them, including AddCups() in step 18,
  // must have run before.
  controller.SetCommonDailyChallengeDataAfterMigration(std::move(_calendar.Days));
}

}  // namespace migration
