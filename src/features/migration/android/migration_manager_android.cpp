/*
 * Runs the import from the old Android app as a chain of steps. AddSteps sets the order: worker
 * steps read the old database, convert its games and write them to the new one between BeginImport
 * and Commit, and later main-thread steps apply preferences, events and the calendar. Profile and
 * store changes that come from the old database are queued with RunAfterCommit. Steps pass data on
 * through members: _medals goes to the events, _calendar to the calendar controller, and the level
 * counts to GetProgress.
 */
#include "features/migration/android/migration_manager_android.h"

#include "base/terms/constants.h"
#include "base/terms/keys.h"
#include "base/time_utils.h"
#include "core/settings/profiles.h"
#include "engine/engine.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/migration/android/calendar.h"
#include "features/migration/android/cell_converters.h"
#include "features/migration/android/levels.h"
#include "features/migration/android/seasons.h"
#include "features/migration/android/settings.h"
#include "features/migration/saves/calendar.h"
#include "features/migration/saves/old_dates.h"
#include "features/migration/steps/exceptions.h"
#include "game/levels/selection/level_provider.h"
#include "platform/services/vard_app_controller.h"

namespace migration {

namespace {
// Returns the progress of the whole import after `writtenRows` rows of a table have been written.
// `progressAtFirstRow` is the progress before the first of them.
float GetWritingProgress(float progressAtFirstRow, int writtenRows, int totalRows) {
  // With a start of 0.3, 150 of 300 rows give 0.3 + 0.3 * 0.5 = 0.45. totalRows must not be 0,
  // which GetProgress checks.
  constexpr float ProgressOfAllRows = 0.3f;
  return progressAtFirstRow +
         ProgressOfAllRows * static_cast<float>(writtenRows) / static_cast<float>(totalRows);
}

std::string GetErrorText(const std::exception& failure) {
  const auto* databaseError = dynamic_cast<const MigrationDbException*>(&failure);
  return databaseError ? databaseError->query : failure.what();
}
}  // namespace

// The base class is built first and takes over the services, so _preferences has to read _services
// and not the moved-from parameter.
MigrationManagerAndroid::MigrationManagerAndroid(ImportServices services)
    : MigrationManager(std::move(services), GetErrorText),
      _preferences(_services.OldFolder, PrefUtils::PreferencesFileName) {}

bool MigrationManagerAndroid::IsMigrationNeeded() {
  // Without the old database file the import is skipped. The code then reports a start and an end
  // event and sets both states to 1, the value that MigrateLiveOps stores after a real import.
  if (base::FileExists(OldDatabasePath())) return true;
  constexpr int StageOfFirstStep = 5, Migrated = 1;
  constexpr bool hasSucceeded = false;
  MigrationsAnalytics& analytics = _steps.Analytics();
  analytics.SendMigrationStartEvent(StageOfFirstStep);
  analytics.SendMigrationEndEvent(StageOfFirstStep, hasSucceeded, "migration not needed");
  for (const auto key : {DailyChallengeMigrationState, LiveopsMigrationState})
    _services.Store.SetValue(key, Migrated);
  return false;
}

void MigrationManagerAndroid::AddWorkerStep(int stage, std::string name, float progress, Action importData) {
  _steps.Add(stage, std::move(name), ImportSteps::Thread::Worker,
             [this, progress, importData = std::move(importData)] {
               // The progress moves after the import has returned, so a step that throws leaves it
               // unchanged.
               importData();
               _progress = progress;
             });
}

void MigrationManagerAndroid::AddSteps() {
  using enum ImportSteps::Thread;
  _steps.Add(5, "InitializeOldDataBase", Worker, [this] { _oldDatabase.Initialize(OldDatabasePath()); });
  _steps.Add(6, "InitializeNewDb", Worker, [this] {
    _dbDataProvider.Initialize();
    // Counted here because the next step, on the main thread, needs the number to decide about the
    // window.
    _winsInOldDatabase = _oldDatabase.GetCompletedLevelsCount();
    RunAfterCommit([this] { _services.GameProfile.SetTotalFinishedLevels(_winsInOldDatabase); });
  });
  _steps.Add(6, "ShowWindow", Main,
             [this] { ShowWindowIfManyLevels(_winsInOldDatabase, [this] { return GetProgress(); }); });
  AddWorkerStep(7, "MigrateStartedLevels", 0.3f, [this] {
    // The existing rows are cleared after BeginImport, so clearing and refilling both belong to
    // the import that Commit ends.
    _dbDataProvider.BeginImport();
    _dbDataProvider.Clear();
    MigrateStartedLevels();
  });
  AddWorkerStep(8, "MigrateCompletedLevels", 0.6f, [this] { MigrateCompletedLevels(); });
  AddWorkerStep(9, "MigrateDcLevels", 0.7f, [this] { MigrateDailyChallenges(); });
  AddWorkerStep(10, "MigrateMedals", 0.8f, [this] { MigrateMedals(); });
  _steps.AddBatches(11, "MigrateSavedProgress", [this] { return MigrateNextSavedGames(); });
  AddWorkerStep(12, "ReadTutorials", 0.9f, [this] { ImportTutorials(); });
  AddWorkerStep(12, "Commit", 1, [this] {
    // The calendar is built from the rows written above and adds cups to the database, so it has
    // to run before Commit.
    _calendar = MigrateOldDailyData(_dbDataProvider);
    _dbDataProvider.Commit();
  });
  _steps.Add(12, "MigratePrefs", Main, [this] {
    if (HasAppliedImportedData()) return;
    MigratePrefs(_preferences, _services);
    ApplyChanges();
  });
  _steps.Add(ImportSteps::NoStage, "MigrateLiveOps", Main, [this] {
    if (!HasAppliedImportedData()) MigrateLiveOps();
  });
  AddLastSteps({.Calendar = 14, .Closing = 13}, [this](auto& calendar) { ImportCalendar(calendar); });
}

float MigrationManagerAndroid::GetProgress() const {
  constexpr float ProgressBeforeStartedLevels = 0.1f, ProgressBeforeCompletedLevels = 0.3f;
  // Both counts are copied once, so that the check and the division use the same value even if the
  // worker sets it in between.
  const int completedLevels = _completedLevelsCount, startedLevels = _startedLevelsCount;
  float writingProgress = 0;
  // Completed levels are checked first because the count of started levels stays above 0 after its
  // step.
  if (completedLevels > 0)
    writingProgress = GetWritingProgress(ProgressBeforeCompletedLevels,
                                         _dbDataProvider.CompletedLevelsMigrated, completedLevels);
  else if (startedLevels > 0)
    writingProgress =
        GetWritingProgress(ProgressBeforeStartedLevels, _dbDataProvider.StartedLevelsMigrated, startedLevels);
  // After the last completed level the rows stay at 0.6, and the larger _progress of later steps
  // takes over, such as 0.7 after the daily challenges.
  return std::max<float>(_progress, writingProgress);
}

void MigrationManagerAndroid::ReportFailure() {
  std::error_code error;
  // With the error_code overload, a failed query reports 0 bytes instead of throwing while another
  // failure is being reported.
  const auto available = std::filesystem::space(_services.Database.FilePath().parent_path(), error).available;
  MigrationsAnalytics::SendMigrationFailEvent(1, _services.Engine.GetDevice().model,
                                              base::ModuleConstants::Version,
                                              error ? 0 : static_cast<std::int64_t>(available));
}

// --- levels

void MigrationManagerAndroid::ReportInvalidDay(const std::string& day) {
  // Copies the day, because the action runs after the step, when the caller's string may be gone.
  _steps.RunAfterStep([day] { MigrationsAnalytics::SendDcMigrationFailEvent(day); });
}

void MigrationManagerAndroid::SkipUsedLevels(std::string_view storageKey, NextLevelIds nextLevelIds) {
  if (nextLevelIds.empty()) return;
  // The key is captured as a view and must outlive the action; the callers pass constants.
  RunAfterCommit([this, storageKey, nextLevelIds = std::move(nextLevelIds)] {
    auto storedIds = _services.Store.GetValue<NextLevelIds>(storageKey);
    // The higher id wins, so stored progress isn't set back: stored 40 and imported 25 leave 40.
    for (const auto& [mode, idsByDifficulty] : nextLevelIds)
      for (const auto& [difficulty, nextId] : idsByDifficulty)
        storedIds[mode][difficulty] = std::max(storedIds[mode][difficulty], nextId);
    _services.Store.SetValue(storageKey, storedIds);
  });
}

void MigrationManagerAndroid::MigrateStartedLevels() {
  const std::vector<StartedLevelDTO> rows = ConvertStartedLevels(_oldDatabase.GetStartedLevels());
  // Set before the rows are written, because GetProgress divides by it during the writing.
  _startedLevelsCount = static_cast<int>(rows.size());
  _dbDataProvider.SetStartedLevels(rows);
}

void MigrationManagerAndroid::MigrateCompletedLevels() {
  WonLevels won = ConvertWonLevels(_oldDatabase.GetCompletedLevels());
  SkipUsedLevels(base::KeyValueConsts::LiveOpsLevelUsedKey, std::move(won.NextEventLevelIds));
  _completedLevelsCount = static_cast<int>(won.Rows.size());
  _dbDataProvider.SetCompletedLevels(won.Rows);
  constexpr bool areDailyChallenges = false;
  _dbDataProvider.SetStatistics(won.Statistics, areDailyChallenges);
  RunAfterCommit([this, winsByDifficulty = std::move(won.WinsByDifficulty)] {
    _services.GameProfile.SetTotalFinishedMainLevels(_completedLevelsCount);
    for (const auto& [difficulty, count] : winsByDifficulty)
      UpdateUnlockedDifficulties(_services, difficulty, count);
  });
}

void MigrationManagerAndroid::MigrateDailyChallenges() {
  DailyLevels levels = ConvertDailyLevels(_oldDatabase.GetDCLevels());
  SkipUsedLevels(base::KeyValueConsts::DcLevelUsedKey, std::move(levels.NextIds));
  for (const std::string& day : levels.InvalidDays) ReportInvalidDay(day);
  constexpr bool areDailyChallenges = true;
  _dbDataProvider.SetDCCompletedLevels(levels.Won);
  _dbDataProvider.SetStatistics(levels.Statistics, areDailyChallenges);
  RunAfterCommit(
      [this, levelsByDay = std::move(levels.LevelsByDay), wins = static_cast<int>(levels.Won.size())] {
        StoreLevelsByDay(levelsByDay);
        _services.GameProfile.SetTotalFinishedDcLevels(wins);
      });
}

// Taken by value, because merge adds to the map. On a day that has both, the imported puzzle stays
// and the stored one is dropped.
void MigrationManagerAndroid::StoreLevelsByDay(LevelsByDay levelsByDay) {
  using Locker = daily::SudokuDcLevelLocker;
  // Keep the puzzles of days that weren't imported.
  levelsByDay.merge(_services.Store.GetValue<LevelsByDay>(Locker::SaveKey));
  Locker::SetMigrated(_services.Store, levelsByDay);
}

void MigrationManagerAndroid::MigrateMedals() {
  // Medals without a date are left out silently; those with an unreadable date are reported. The
  // rest stay in _medals, which MigrateLiveOps uses later.
  for (const AchievementDTO& medal : _oldDatabase.GetAchievements()) {
    if (const auto day = ParseOldDate(medal.date, '.'))
      _medals.push_back({GetLocalMidnight(*day), medal.seasonId, medal.medal});
    else if (!medal.date.empty())
      ReportSkipped("Skipped the medal " + medal.medal + ", because its date is invalid: " + medal.date);
  }
  _dbDataProvider.SetMedals(_medals);
}

// Converts the next batch and returns whether more remain. If a batch held 2 games, 5 games would
// take three calls, returning true, true and false. _nextSavedGame carries the position between
// calls, so GetLevelsInProgress has to return the same list in the same order.
bool MigrationManagerAndroid::MigrateNextSavedGames() {
  const auto games = _oldDatabase.GetLevelsInProgress();
  const std::size_t batchSize = std::min(ImportSteps::GamesPerBatch, games.size() - _nextSavedGame);
  MigrateSavedProgress(std::span(games).subspan(_nextSavedGame, batchSize));
  _nextSavedGame += batchSize;
  const bool hasMore = _nextSavedGame < games.size();
  constexpr float ProgressAfterSavedGames = 0.85f;
  if (!hasMore) _progress = ProgressAfterSavedGames;
  return hasMore;
}

std::optional<SavedProgressDTO> MigrationManagerAndroid::TryConvertSavedGame(const SudokuGameDTO& game,
                                                                             bool isInNotesMode) {
  // A board that can't be read costs the player that one game. Other exceptions pass through to
  // the caller.
  try {
    return ConvertSavedGame(game, isInNotesMode, _services.Levels.DailyChallenge);
  } catch (const MigrationException& failure) {
    ReportSkipped("Skipped game " + std::to_string(game.id) + ": " + failure.what());
    return std::nullopt;
  }
}

void MigrationManagerAndroid::MigrateSavedProgress(std::span<const SudokuGameDTO* const> oldGames) {
  constexpr int NoGame = -1;
  const int notesModeGameId = _preferences.GetInt("LAST_EDIT_NOTE_GAME_ID", NoGame);
  std::vector<ExcludedLevelDTO> playedLevels;
  std::map<base::GameType, std::vector<SavedProgressDTO>> rowsByType;
  for (const SudokuGameDTO* game : oldGames) {
    const bool isInNotesMode = game->id == notesModeGameId;
    auto row = TryConvertSavedGame(*game, isInNotesMode);
    if (!row) continue;
    const ExcludedLevelDTO& level = playedLevels.emplace_back(ConvertLevel(*game));
    const base::GameType type = level.game_type;
    const bool isDaily = type == base::GameType::DailyChallenge;
    // dcDate is read for daily challenges alone. Other games, and challenges with an unreadable
    // day, are dated by when they were last played.
    const auto day = isDaily ? ParseOldDate(*game->dcDate, '-') : std::nullopt;
    if (isDaily && !day) ReportInvalidDay(*game->dcDate);
    row->id = game->id;
    row->date = std::to_string(day ? GetLocalMidnight(*day) : ToUnixSeconds(game->lastPlayed));
    row->event_id = game->seasonId;
    row->level_id = game->levelId;
    rowsByType[type].push_back(*std::move(row));
  }
  _dbDataProvider.SetExcludedLevels(playedLevels);
  _dbDataProvider.SetSavedProgress(rowsByType[base::GameType::Default]);
  _dbDataProvider.SetDCSavedProgresses(rowsByType[base::GameType::DailyChallenge]);
  _dbDataProvider.SetLiveopsSavedProgresses(rowsByType[base::GameType::LiveOps]);
}

// --- settings, events and calendar

void MigrationManagerAndroid::ImportTutorials() {
  // The flags are read now, while the worker step runs, and applied after the commit.
  RunAfterCommit(
      [this, classic = _oldDatabase.ClassicTutorialShown(), killer = _oldDatabase.KillerTutorialShown()] {
        SetTutorialShown(_services, base::GameMode::Classic, classic);
        SetTutorialShown(_services, base::GameMode::Killer, killer);
      });
}

// If the event data is damaged, the import continues without it.
void MigrationManagerAndroid::MigrateLiveOps() {
  constexpr int Stage = 15, Migrated = 1;
  constexpr bool Succeeded = true, Failed = false;
  MigrationsAnalytics& analytics = _steps.Analytics();
  analytics.SendMigrationStartEvent(Stage);
  try {
    const bool hasEventData =
        MigrateOldLiveOpsData(_preferences, _medals, _services.App.InstallDate(), _services.Store);
    if (!hasEventData)
      return analytics.SendMigrationEndEvent(Stage, Succeeded, "liveops migration not needed");
    // Stored after the hand-over has succeeded; damaged data or a player without events leaves the
    // state untouched.
    _services.Store.SetValue(LiveopsMigrationState, Migrated);
    analytics.SendMigrationEndEvent(Stage, Succeeded);
  } catch (const std::exception& failure) {
    analytics.SendMigrationEndEvent(Stage, Failed, failure.what());
  }
}

void MigrationManagerAndroid::ImportCalendar(daily::DailyChallengeController& controller) {
  const daily::DailyChallengeSettings& settings = daily::DailyChallengeContext::Get().Settings;
  core::IDataProvider& store = _services.Store;
  // The old flag says that the welcome popup is still due, so it is inverted. A missing flag means
  // the tutorial wasn't shown.
  _calendar.IsTutorialShown = !_preferences.GetBoolean("SHOW_WELCOME_TO_DC_POPUP", true);
  const base::DateTime firstOpenDate =
      LoadStoredDate(store, "DC_FIRST_OPEN").value_or(_services.App.InstallDate());
  const int monthsBeforeFirstOpen = store.GetValue("DC_MOUNTS_OFFSET", settings.MonthBeforeInstallDate);
  SetCalendarDates(_calendar, settings, firstOpenDate, monthsBeforeFirstOpen);
  // Moves the calendar away, so the tutorial flag and the dates must be set before this.
  controller.SetCommonDailyChallengeDataAfterMigration(std::move(_calendar));
}

}  // namespace migration
