#include "features/migration/android/migration_manager_android.h"

#include "base/terms/constants.h"
#include "base/terms/keys.h"
#include "base/time_utils.h"
#include "core/settings/global_settings.h"
#include "core/settings/profiles.h"
#include "engine/engine.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/migration/android/calendar.h"
#include "features/migration/android/cell_converters.h"
#include "features/migration/android/seasons.h"
#include "features/migration/saves/calendar.h"
#include "features/migration/steps/exceptions.h"
#include "game/levels/selection/level_provider.h"
#include "platform/services/vard_app_controller.h"
#include "ui/themes/game_theme_manager.h"

namespace migration {

namespace {
// Converts milliseconds to seconds, and limits the result to the years 1 to 9999.
std::int64_t ToSeconds(std::int64_t milliseconds) {
  return std::clamp<std::int64_t>(milliseconds / 1000, -62'135'596'800, 253'402'300'799);
}

ExcludedLevelDTO ConvertLevel(const SudokuGameDTO& game) {
  namespace Convert = DbDataConvertersAndroid;
  return {game.id, game.levelId, Convert::GameMode(game.type), Convert::GameType(game.dcDate, game.seasonId),
          Convert::GameComplexity(game.complexity)};
}

StatisticDTO ConvertStatistic(const SudokuGameDTO& game) {
  return {game.id, static_cast<float>(game.time / 1000), game.score, game.mistakesCountAll};
}

bool IsEventLevel(const SudokuGameDTO& game) {
  return game.seasonId >= 1;
}

ui::ThemeState ParseTheme(std::string_view text) {
  if (text == "DARK") return ui::ThemeState::Black;
  if (text == "SEPIA") return ui::ThemeState::Sepia;
  if (text == "COLOR") return ui::ThemeState::Color;
  return ui::ThemeState::White;
}

std::optional<base::DateTime> LoadStoredDate(const core::IDataProvider& store, std::string_view key) {
  return base::ParseTicks(store.GetValue<std::string>(key), base::DateKind::Unspecified);
}

// Returns the progress of the whole import while it writes the rows of one table.
float GetWritingProgress(float progressAtFirstRow, int writtenRows, int totalRows) {
  constexpr float ProgressOfAllRows = 0.3f;
  return progressAtFirstRow +
         ProgressOfAllRows * static_cast<float>(writtenRows) / static_cast<float>(totalRows);
}
}  // namespace

MigrationManagerAndroid::MigrationManagerAndroid(Services services)
    : MigrationManager(std::move(services)),
      _preferences(_services.OldFolder, PrefUtils::PreferencesFileName) {}

void MigrationManagerAndroid::OnNothingToImport() {
  constexpr int StageOfFirstStep = 5, Migrated = 1;
  constexpr bool hasSucceeded = false;
  _analytics.SendMigrationStartEvent(StageOfFirstStep);
  _analytics.SendMigrationEndEvent(StageOfFirstStep, hasSucceeded, "migration not needed");
  for (const auto key : {DailyChallengeMigrationState, LiveopsMigrationState})
    _services.Store.SetValue(key, Migrated);
}

void MigrationManagerAndroid::AddWorkerStep(int stage, std::string name,
                                            void (MigrationManagerAndroid::*importData)(), float progress) {
  AddStep(stage, std::move(name), Thread::Worker, [this, importData, progress] {
    (this->*importData)();
    _progress = progress;
  });
}

void MigrationManagerAndroid::AddSteps() {
  using enum Thread;
  AddStep(5, "InitializeOldDataBase", Worker, [this] { _oldDatabase.Initialize(OldDatabasePath()); });
  AddStep(6, "InitializeNewDb", Worker, [this] {
    _dbDataProvider.Initialize();
    _winsInOldDatabase = _oldDatabase.GetCompletedLevelsCount();
    RunAfterCommit([this] { _services.GameProfile.SetTotalFinishedLevels(_winsInOldDatabase); });
  });
  AddStep(6, "ShowWindow", Main, [this] { ShowWindowIfManyLevels(_winsInOldDatabase); });
  AddStep(7, "MigrateStartedLevels", Worker, [this] {
    _dbDataProvider.BeginImport();
    _dbDataProvider.Clear();
    MigrateStartedLevels();
    _progress = 0.3f;
  });
  AddWorkerStep(8, "MigrateCompletedLevels", &MigrationManagerAndroid::MigrateCompletedLevels, 0.6f);
  AddWorkerStep(9, "MigrateDcLevels", &MigrationManagerAndroid::MigrateDailyChallenges, 0.7f);
  AddWorkerStep(10, "MigrateMedals", &MigrationManagerAndroid::MigrateMedals, 0.8f);
  AddMultiFrameStep(11, "MigrateSavedProgress",
                    [this](const Action& onDone) { MigrateSavedProgressInBatches(0, onDone); });
  AddWorkerStep(12, "ReadTutorials", &MigrationManagerAndroid::ImportTutorials, 0.9f);
  AddStep(12, "Commit", Worker, [this] {
    _calendar = MigrateOldDailyData(_dbDataProvider);
    _dbDataProvider.Commit();
    _progress = 1;
  });
  AddStep(12, "MigratePrefs", Main, [this] {
    if (HasAppliedImportedData()) return;
    MigratePrefs();
    ApplyChanges();
  });
  AddStep(NoStage, "MigrateLiveOps", Main, [this] {
    if (!HasAppliedImportedData()) MigrateLiveOps();
  });
  AddCalendarAndMedalSteps(14, [this](auto& calendar) { ImportCalendar(calendar); });
  AddClosingSteps(13);
}

float MigrationManagerAndroid::Progress() const {
  constexpr float ProgressBeforeStartedLevels = 0.1f, ProgressBeforeCompletedLevels = 0.3f;
  const int completedLevels = _completedLevelsCount, startedLevels = _startedLevelsCount;
  float writingProgress = 0;
  if (completedLevels > 0)
    writingProgress = GetWritingProgress(ProgressBeforeCompletedLevels,
                                         _dbDataProvider.CompletedLevelsMigrated, completedLevels);
  else if (startedLevels > 0)
    writingProgress =
        GetWritingProgress(ProgressBeforeStartedLevels, _dbDataProvider.StartedLevelsMigrated, startedLevels);
  return std::max<float>(_progress, writingProgress);
}

std::string MigrationManagerAndroid::GetErrorText(const std::exception& failure) const {
  const auto* databaseError = dynamic_cast<const MigrationDbException*>(&failure);
  return databaseError ? databaseError->query : failure.what();
}

void MigrationManagerAndroid::ReportFailure() {
  std::error_code error;
  const auto available = std::filesystem::space(_services.Database.FilePath().parent_path(), error).available;
  MigrationsAnalytics::SendMigrationFailEvent(1, _services.Engine.GetDevice().model,
                                              base::ModuleConstants::Version,
                                              error ? 0 : static_cast<std::int64_t>(available));
}

// --- levels

std::optional<base::DateTime> MigrationManagerAndroid::ParseDay(const SudokuGameDTO& game) {
  const auto day = ParseOldDate(*game.dcDate, '-');
  if (!day)
    _mainThreadActions.Add([text = *game.dcDate] { MigrationsAnalytics::SendDcMigrationFailEvent(text); });
  return day;
}

void MigrationManagerAndroid::SkipUsedLevels(std::string_view storageKey, NextLevelIds nextLevelIds) {
  if (nextLevelIds.empty()) return;
  RunAfterCommit([this, storageKey, nextLevelIds = std::move(nextLevelIds)] {
    auto storedIds = _services.Store.GetValue<NextLevelIds>(storageKey);
    for (const auto& [mode, idsByDifficulty] : nextLevelIds)
      for (const auto& [difficulty, nextId] : idsByDifficulty)
        storedIds[mode][difficulty] = std::max(storedIds[mode][difficulty], nextId);
    _services.Store.SetValue(storageKey, storedIds);
  });
}

void MigrationManagerAndroid::MigrateStartedLevels() {
  std::vector<StartedLevelDTO> rows;
  for (const SudokuGameDTO* game : _oldDatabase.GetStartedLevels())
    rows.push_back({ConvertLevel(*game), ToSeconds(game->lastPlayed)});
  _startedLevelsCount = static_cast<int>(rows.size());
  _dbDataProvider.SetStartedLevels(rows);
}

void MigrationManagerAndroid::MigrateCompletedLevels() {
  const auto games = _oldDatabase.GetCompletedLevels();
  MarkWonEventLevelsAsUsed(games);
  MigrateWonMainLevels(games);
}

void MigrationManagerAndroid::MarkWonEventLevelsAsUsed(std::span<const SudokuGameDTO* const> games) {
  NextLevelIds nextLevelIds;
  for (const SudokuGameDTO* game : games)
    if (IsEventLevel(*game)) MarkLevelAsUsed(nextLevelIds, ConvertLevel(*game));
  SkipUsedLevels(base::KeyValueConsts::LiveOpsLevelUsedKey, std::move(nextLevelIds));
}

void MigrationManagerAndroid::MigrateWonMainLevels(std::span<const SudokuGameDTO* const> games) {
  std::vector<CompletedLevelDTO> rows;
  std::vector<StatisticDTO> statistics;
  std::map<base::LevelDifficulty, int> winsByDifficulty;
  for (const SudokuGameDTO* game : games) {
    if (IsEventLevel(*game)) continue;
    rows.push_back({game->id, ToSeconds(game->lastPlayed)});
    statistics.push_back(ConvertStatistic(*game));
    ++winsByDifficulty[ConvertLevel(*game).difficulty];
  }
  using enum base::LevelDifficulty;
  constexpr std::array DifficultiesThatUnlockNothing{Fast, Giant, Undefined};
  for (const auto difficulty : DifficultiesThatUnlockNothing) winsByDifficulty.erase(difficulty);
  _completedLevelsCount = static_cast<int>(rows.size());
  _dbDataProvider.SetCompletedLevels(rows);
  constexpr bool areDailyChallenges = false;
  _dbDataProvider.SetStatistics(statistics, areDailyChallenges);
  RunAfterCommit([this, winsByDifficulty = std::move(winsByDifficulty)] {
    _services.GameProfile.SetTotalFinishedMainLevels(_completedLevelsCount);
    for (const auto& [difficulty, count] : winsByDifficulty) UpdateUnlockedDifficulties(difficulty, count);
  });
}

void MigrationManagerAndroid::MigrateDailyChallenges() {
  const auto games = _oldDatabase.GetDCLevels();
  MigrateLevelsByDay(games);
  MigrateWonDailyChallenges(games);
}

void MigrationManagerAndroid::MigrateLevelsByDay(std::span<const SudokuGameDTO* const> games) {
  NextLevelIds nextLevelIds;
  LevelsByDay levelsByDay;
  for (const SudokuGameDTO* game : games) {
    const ExcludedLevelDTO level = ConvertLevel(*game);
    const base::DateTime unknownDay;
    const base::DateTime day = ParseOldDate(*game->dcDate, '-').value_or(unknownDay);
    levelsByDay[day] = {level.mode, level.difficulty, level.level_id};
    MarkLevelAsUsed(nextLevelIds, level);
  }
  SkipUsedLevels(base::KeyValueConsts::DcLevelUsedKey, std::move(nextLevelIds));
  RunAfterCommit([this, levelsByDay = std::move(levelsByDay)] { StoreLevelsByDay(levelsByDay); });
}

void MigrationManagerAndroid::MigrateWonDailyChallenges(std::span<const SudokuGameDTO* const> games) {
  std::vector<DCCompletedLevelDTO> wonLevels;
  std::vector<StatisticDTO> statistics;
  for (const SudokuGameDTO* game : games) {
    const bool isWon = game->state == "COMPLETED";
    if (!isWon) continue;
    const auto day = ParseDay(*game);
    const std::int64_t winTime = ToSeconds(game->lastPlayed);
    wonLevels.push_back({game->id, winTime, day ? GetLocalMidnight(*day) : winTime});
    statistics.push_back(ConvertStatistic(*game));
  }
  constexpr bool areDailyChallenges = true;
  _dbDataProvider.SetDCCompletedLevels(wonLevels);
  _dbDataProvider.SetStatistics(statistics, areDailyChallenges);
  RunAfterCommit([this, winsCount = static_cast<int>(wonLevels.size())] {
    _services.GameProfile.SetTotalFinishedDcLevels(winsCount);
  });
}

void MigrationManagerAndroid::StoreLevelsByDay(LevelsByDay levelsByDay) {
  using Locker = daily::SudokuDcLevelLocker;
  // Keep the puzzles of days that weren't imported.
  levelsByDay.merge(_services.Store.GetValue<LevelsByDay>(Locker::SaveKey));
  Locker::SetMigrated(_services.Store, levelsByDay);
}

void MigrationManagerAndroid::MigrateMedals() {
  for (const AchievementDTO& medal : _oldDatabase.GetAchievements()) {
    if (const auto day = ParseOldDate(medal.date, '.'))
      _medals.push_back({GetLocalMidnight(*day), medal.seasonId, medal.medal});
    else if (!medal.date.empty())
      ReportSkipped("Skipped the medal " + medal.medal + ", because its date is invalid: " + medal.date);
  }
  _dbDataProvider.SetMedals(_medals);
}

void MigrationManagerAndroid::MigrateSavedProgressInBatches(std::size_t firstIndex, const Action& onDone) {
  const auto games = _oldDatabase.GetLevelsInProgress();
  const std::size_t batchSize = std::min(GamesPerFrame, games.size() - firstIndex);
  const std::size_t nextIndex = firstIndex + batchSize;
  MigrateSavedProgress(std::span(games).subspan(firstIndex, batchSize));
  if (nextIndex < games.size())
    return Queue().ContinueInNextFrame([=, this] { MigrateSavedProgressInBatches(nextIndex, onDone); });
  constexpr float ProgressAfterSavedGames = 0.85f;
  _progress = ProgressAfterSavedGames;
  onDone();
}

std::optional<SavedProgressDTO> MigrationManagerAndroid::TryConvertSavedGame(const SudokuGameDTO& game,
                                                                             bool isInNotesMode) {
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
    const auto day = type == base::GameType::DailyChallenge ? ParseDay(*game) : std::nullopt;
    row->id = game->id;
    row->date = std::to_string(day ? GetLocalMidnight(*day) : ToSeconds(game->lastPlayed));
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
  RunAfterCommit(
      [this, classic = _oldDatabase.ClassicTutorialShown(), killer = _oldDatabase.KillerTutorialShown()] {
        SetTutorialShown(base::GameMode::Classic, classic);
        SetTutorialShown(base::GameMode::Killer, killer);
      });
}

void MigrationManagerAndroid::MigratePrefs() {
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
  _services.Store.SetValue(DailyChallengeMigrationState, NotMigratedYet);
  _services.Store.SetValue(LiveopsMigrationState, NotMigratedYet);
  if (const auto installDate = LoadStoredDate(_services.Store, "APP_INSTALL_DATE")) {
    _services.Store.SetValue(base::KeyValueConsts::InstallDateKey, *installDate);
    // UserProfile doesn't read the stored date again, so update it there, too.
    _services.UserProfile.SetInstallDate(*installDate);
  }
  MigrateTheme();
  for (const auto& [oldKey, setting] : Switches) {
    const bool isOn = _services.Settings.GetValue(setting);
    const bool wasOn = _preferences.GetBoolean(oldKey, isOn);
    if (wasOn != isOn) _services.Settings.SetValue(setting, wasOn);
  }
}

void MigrationManagerAndroid::MigrateTheme() {
  constexpr std::string_view LastThemeChangeKey = "themeSelectorPopupClose";
  const PrefUtils gameData(_services.OldFolder, PrefUtils::PreferenceDataFileName);
  const std::int64_t lastThemeChange = gameData.GetLong("theme_changed_time", 0);
  if (lastThemeChange != 0)
    _services.Store.SetValue(LastThemeChangeKey,
                             base::TimestampToDateTime(ToSeconds(lastThemeChange), base::DateKind::Utc));
  const std::string theme = gameData.GetString("color_theme");
  if (theme.empty()) return;
  _services.Themes.SetTheme(ParseTheme(theme));
  _services.Themes.SetSyncThemeSwitchValue(false);
}

// If the event data is damaged, the import continues without it.
void MigrationManagerAndroid::MigrateLiveOps() {
  constexpr int Stage = 15, Migrated = 1;
  constexpr bool Succeeded = true, Failed = false;
  _analytics.SendMigrationStartEvent(Stage);
  try {
    const bool hasEventData =
        MigrateOldLiveOpsData(_preferences, _medals, _services.App.InstallDate(), _services.Store);
    if (!hasEventData)
      return _analytics.SendMigrationEndEvent(Stage, Succeeded, "liveops migration not needed");
    _services.Store.SetValue(LiveopsMigrationState, Migrated);
    _analytics.SendMigrationEndEvent(Stage, Succeeded);
  } catch (const std::exception& failure) {
    _analytics.SendMigrationEndEvent(Stage, Failed, failure.what());
  }
}

void MigrationManagerAndroid::ImportCalendar(daily::DailyChallengeController& controller) {
  const daily::DailyChallengeSettings& settings = daily::DailyChallengeContext::Get().Settings;
  core::IDataProvider& store = _services.Store;
  _calendar.IsTutorialShown = !_preferences.GetBoolean("SHOW_WELCOME_TO_DC_POPUP", true);
  const base::DateTime firstOpenDate =
      LoadStoredDate(store, "DC_FIRST_OPEN").value_or(_services.App.InstallDate());
  const int monthsBeforeFirstOpen = store.GetValue("DC_MOUNTS_OFFSET", settings.MonthBeforeInstallDate);
  SetCalendarDates(_calendar, settings, firstOpenDate, monthsBeforeFirstOpen);
  controller.SetCommonDailyChallengeDataAfterMigration(std::move(_calendar));
}

}  // namespace migration
