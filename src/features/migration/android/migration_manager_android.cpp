#include "features/migration/android/migration_manager_android.h"

#include "base/terms/constants.h"
#include "base/terms/keys.h"
#include "base/time_utils.h"
#include "core/settings/global_settings.h"
#include "core/settings/profiles.h"
#include "engine/engine.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/daily/host/level_locker.h"
#include "features/migration/android/calendar_and_events.h"
#include "features/migration/android/cell_converters.h"
#include "features/migration/saves/calendar.h"
#include "features/migration/steps/exceptions.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/levels/level_provider.h"
#include "platform/services/vard_app_controller.h"
#include "ui/themes/game_theme_manager.h"

namespace migration {

namespace {
using Android = MigrationManagerAndroid;

// Converts milliseconds to seconds, and limits the result to the years 1 to 9999.
std::int64_t ToSeconds(std::int64_t milliseconds) {
  return std::clamp<std::int64_t>(milliseconds / 1000, -62'135'596'800, 253'402'300'799);
}

ExcludedLevelDTO ToExcludedLevel(const SudokuGameDTO& game) {
  namespace Convert = DbDataConvertersAndroid;
  return {game.id, game.levelId, Convert::GameMode(game.type), Convert::GameType(game.dcDate, game.seasonId),
          Convert::GameComplexity(game.complexity)};
}

StatisticDTO ToStatistic(const SudokuGameDTO& game) {
  return {game.id, static_cast<float>(game.time / 1000), game.score, game.mistakesCountAll};
}

void SkipLevelId(NextLevelIds& nextLevelIds, const ExcludedLevelDTO& level) {
  int& nextId = nextLevelIds[level.mode][level.difficulty];
  if (level.level_id < std::numeric_limits<int>::max()) nextId = std::max(nextId, level.level_id + 1);
}

ui::ThemeState ParseTheme(std::string_view text) {
  if (text == "DARK") return ui::ThemeState::Black;
  if (text == "SEPIA") return ui::ThemeState::Sepia;
  if (text == "COLOR") return ui::ThemeState::Color;
  return ui::ThemeState::White;
}

std::optional<base::DateTime> LoadStoredDate(const core::IDataProvider& store, std::string_view key) {
  return game::ParseTicks(store.GetValue<std::string>(key), base::DateKind::Unspecified);
}
}  // namespace

Android::MigrationManagerAndroid(Services services)
    : MigrationManager(std::move(services)),
      _preferences(_services.OldFolder, PrefUtils::PreferencesFileName) {}

void Android::OnNothingToImport() {
  _analytics.SendMigrationStartEvent(5);
  _analytics.SendMigrationEndEvent(5, false, "migration not needed");
  for (const auto key : {DailyChallengeMigrationState, LiveopsMigrationState})
    _services.Store.SetValue(key, 1);
}

void Android::AddWorkerStep(int stage, std::string name, void (Android::*importData)(), float progress) {
  Add(stage, std::move(name), Thread::Worker, [this, importData, progress] {
    (this->*importData)();
    _progress = progress;
  });
}

void Android::AddSteps() {
  using enum Thread;
  Add(5, "InitializeOldDataBase", Worker, [this] { _oldDatabase.Initialize(OldDatabasePath()); });
  Add(6, "InitializeNewDb", Worker, [this] {
    _dbDataProvider.Initialize();
    _completedCount = _oldDatabase.GetCompletedLevelsCount();
    RunAfterCommit([this] { _services.GameProfile.SetTotalFinishedLevels(_completedCount); });
  });
  Add(6, "ShowWindow", Main, [this] { ShowWindowIfManyLevels(_completedCount); });
  AddWorkerStep(7, "MigrateStartedLevels", &Android::MigrateStartedLevels, 0.3f);
  AddWorkerStep(8, "MigrateCompletedLevels", &Android::MigrateCompletedLevels, 0.6f);
  AddWorkerStep(9, "MigrateDcLevels", &Android::MigrateDcLevels, 0.7f);
  AddWorkerStep(10, "MigrateMedals", &Android::MigrateMedals, 0.8f);
  AddMultiFrameStep(11, "MigrateSavedProgress",
                    [this](const Action& onDone) { MigrateSavedProgressFrom(0, onDone); });
  AddWorkerStep(12, "ReadTutorials", &Android::ImportTutorials, 0.9f);
  Add(12, "Commit", Worker, [this] {
    _calendar = MigrateOldDailyData(_dbDataProvider);
    _dbDataProvider.Commit();
    _progress = 1;
  });
  Add(12, "MigratePrefs", Main, [this] {
    if (!HasAppliedImportedData()) MigratePrefs();
  });
  Add(NoStage, "MigrateLiveOps", Main, [this] {
    if (!HasAppliedImportedData()) MigrateLiveOps();
  });
  AddCalendarAndMedalSteps(14, [this](auto& calendar) { ImportCalendar(calendar); });
  AddClosingSteps(13);
}

float Android::Progress() const {
  const auto getWrittenFraction = [](int writtenRows, int totalRows) {
    return 0.3f * static_cast<float>(writtenRows) / static_cast<float>(totalRows);
  };
  if (const int totalRows = _completedRows)
    return std::max<float>(_progress,
                           0.3f + getWrittenFraction(_dbDataProvider.CompletedLevelsMigrated, totalRows));
  if (const int totalRows = _startedRows)
    return std::max<float>(_progress,
                           0.1f + getWrittenFraction(_dbDataProvider.StartedLevelsMigrated, totalRows));
  return _progress;
}

std::string Android::GetErrorText(const std::exception& failure) const {
  const auto* databaseError = dynamic_cast<const MigrationDbException*>(&failure);
  return databaseError ? databaseError->query : failure.what();
}

void Android::ReportFailure() {
  std::error_code error;
  const auto available = std::filesystem::space(_services.Database.FilePath().parent_path(), error).available;
  platform::MigrationsAnalytics::SendMigrationFailEvent(1, _services.Engine.GetDevice().model,
                                                        base::ModuleConstants::Version,
                                                        error ? 0 : static_cast<std::int64_t>(available));
}

// --- levels

std::optional<base::DateTime> Android::ParseDay(const SudokuGameDTO& game) {
  const auto day = ParseOldDate(*game.dcDate, '-');
  if (!day)
    _mainThreadActions.Add(
        [text = *game.dcDate] { platform::MigrationsAnalytics::SendDcMigrationFailEvent(text); });
  return day;
}

void Android::UpdateNextLevelIds(std::string_view key, NextLevelIds nextLevelIds) {
  if (nextLevelIds.empty()) return;
  RunAfterCommit([this, key, nextLevelIds = std::move(nextLevelIds)] {
    auto storedIds = _services.Store.GetValue<NextLevelIds>(key);
    for (const auto& [mode, idsByDifficulty] : nextLevelIds)
      for (const auto& [difficulty, nextId] : idsByDifficulty)
        storedIds[mode][difficulty] = std::max(storedIds[mode][difficulty], nextId);
    _services.Store.SetValue(key, storedIds);
  });
}

void Android::MigrateStartedLevels() {
  std::vector<StartedLevelDTO> rows;
  for (const SudokuGameDTO* game : _oldDatabase.GetStartedLevels())
    rows.push_back({ToExcludedLevel(*game), ToSeconds(game->lastPlayed)});
  _dbDataProvider.Clear();
  _startedRows = static_cast<int>(rows.size());
  _dbDataProvider.SetStartedLevels(rows);
}

void Android::MigrateCompletedLevels() {
  std::vector<CompletedLevelDTO> rows;
  std::vector<StatisticDTO> statistics;
  NextLevelIds nextLevelIds;
  std::map<base::LevelDifficulty, int> winsByDifficulty;
  for (const SudokuGameDTO* game : _oldDatabase.GetCompletedLevels()) {
    if (game->seasonId >= 1) {
      SkipLevelId(nextLevelIds, ToExcludedLevel(*game));
      continue;
    }
    rows.push_back({game->id, ToSeconds(game->lastPlayed)});
    statistics.push_back(ToStatistic(*game));
    ++winsByDifficulty[ToExcludedLevel(*game).difficulty];
  }
  using enum base::LevelDifficulty;
  // Wins with these difficulties don't unlock other difficulties.
  for (const auto difficulty : {Fast, Giant, Undefined}) winsByDifficulty.erase(difficulty);
  _completedRows = static_cast<int>(rows.size());
  _dbDataProvider.SetCompletedLevels(rows);
  _dbDataProvider.SetStatistics(statistics, false);
  UpdateNextLevelIds(base::KeyValueConsts::LiveOpsLevelUsedKey, std::move(nextLevelIds));
  RunAfterCommit([this, winsByDifficulty = std::move(winsByDifficulty)] {
    _services.GameProfile.SetTotalFinishedMainLevels(_completedRows);
    for (const auto& [difficulty, count] : winsByDifficulty) UpdateUnlockedDifficulties(difficulty, count);
  });
}

void Android::MigrateDcLevels() {
  using Locker = daily::SudokuDcLevelLocker;
  std::vector<DCCompletedLevelDTO> rows;
  std::vector<StatisticDTO> statistics;
  NextLevelIds nextLevelIds;
  Locker::LockedLevels lockedLevels;
  for (const SudokuGameDTO* game : _oldDatabase.GetDCLevels()) {
    if (game->state == "COMPLETED") {
      const auto day = ParseDay(*game);
      const std::int64_t winTime = ToSeconds(game->lastPlayed);
      rows.push_back({game->id, winTime, day ? LocalMidnight(*day) : winTime});
      statistics.push_back(ToStatistic(*game));
    }
    const ExcludedLevelDTO level = ToExcludedLevel(*game);
    lockedLevels[ParseOldDate(*game->dcDate, '-').value_or(base::DateTime())] = {level.mode, level.difficulty,
                                                                                 level.level_id};
    SkipLevelId(nextLevelIds, level);
  }
  _dbDataProvider.SetDCCompletedLevels(rows);
  _dbDataProvider.SetStatistics(statistics, true);
  UpdateNextLevelIds(base::KeyValueConsts::DcLevelUsedKey, std::move(nextLevelIds));
  RunAfterCommit([this, lockedLevels = std::move(lockedLevels), count = static_cast<int>(rows.size())] {
    Locker::LockedLevels allLockedLevels = lockedLevels;
    // For days without an imported puzzle, keep the puzzles that this game has already chosen.
    allLockedLevels.merge(_services.Store.GetValue<Locker::LockedLevels>(Locker::SaveKey));
    Locker::SetMigrated(_services.Store, allLockedLevels);
    _services.GameProfile.SetTotalFinishedDcLevels(count);
  });
}

void Android::MigrateMedals() {
  for (const AchievementDTO& medal : _oldDatabase.GetAchievements()) {
    if (const auto day = ParseOldDate(medal.date, '.'))
      _medals.push_back({LocalMidnight(*day), medal.seasonId, medal.medal});
    else if (!medal.date.empty())
      ReportSkipped("Skipped the medal " + medal.medal + ", because its date is invalid: " + medal.date);
  }
  _dbDataProvider.SetMedals(_medals);
}

void Android::MigrateSavedProgressFrom(std::size_t firstIndex, const Action& onDone) {
  const auto games = _oldDatabase.GetLevelsInProgress();
  const std::size_t count = std::min(GamesPerFrame, games.size() - firstIndex);
  MigrateSavedProgress(std::span(games).subspan(firstIndex, count));
  if (firstIndex + count < games.size())
    return Queue().ContinueInNextFrame([=, this] { MigrateSavedProgressFrom(firstIndex + count, onDone); });
  _progress = 0.85f;
  onDone();
}

void Android::MigrateSavedProgress(std::span<const SudokuGameDTO* const> oldGames) {
  const int notesModeGameId = _preferences.GetInt("LAST_EDIT_NOTE_GAME_ID", -1);
  std::vector<ExcludedLevelDTO> levels;
  std::map<base::GameType, std::vector<SavedProgressDTO>> games;
  for (const SudokuGameDTO* game : oldGames) {
    SavedProgressDTO row;
    try {
      row = ConvertSavedGame(*game, game->id == notesModeGameId, _services.Levels.DailyChallenge);
    } catch (const MigrationException& failure) {
      ReportSkipped("Skipped game " + std::to_string(game->id) + ": " + failure.what());
      continue;
    }
    const base::GameType type = levels.emplace_back(ToExcludedLevel(*game)).game_type;
    const auto day = type == base::GameType::DailyChallenge ? ParseDay(*game) : std::nullopt;
    row.id = game->id;
    row.date = std::to_string(day ? LocalMidnight(*day) : ToSeconds(game->lastPlayed));
    row.event_id = game->seasonId;
    row.level_id = game->levelId;
    games[type].push_back(std::move(row));
  }
  _dbDataProvider.SetExcludedLevels(levels);
  _dbDataProvider.SetSavedProgress(games[base::GameType::Default]);
  _dbDataProvider.SetDCSavedProgresses(games[base::GameType::DailyChallenge]);
  _dbDataProvider.SetLiveopsSavedProgresses(games[base::GameType::LiveOps]);
}

// --- settings, events and calendar

void Android::ImportTutorials() {
  RunAfterCommit(
      [this, classic = _oldDatabase.ClassicTutorialShown(), killer = _oldDatabase.KillerTutorialShown()] {
        CompleteTutorial(base::GameMode::Classic, classic);
        CompleteTutorial(base::GameMode::Killer, killer);
      });
}

void Android::MigratePrefs() {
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
  for (const auto key : {DailyChallengeMigrationState, LiveopsMigrationState})
    _services.Store.SetValue(key, 0);
  if (const auto installDate = LoadStoredDate(_services.Store, "APP_INSTALL_DATE")) {
    _services.Store.SetValue(base::KeyValueConsts::InstallDateKey, *installDate);
    // UserProfile only reads the stored date when it is first created, so also update its own copy.
    _services.UserProfile.SetInstallDate(*installDate);
  }
  MigrateTheme();
  for (const auto& [key, item] : Switches) {
    const bool isOn = _services.Settings.GetValue(item);
    if (_preferences.GetBoolean(key, isOn) != isOn) _services.Settings.SetValue(item, !isOn);
  }
  ApplyChanges();
}

void Android::MigrateTheme() {
  const PrefUtils gameData(_services.OldFolder, PrefUtils::PreferenceDataFileName);
  if (const std::int64_t changedTime = gameData.GetLong("theme_changed_time", 0))
    _services.Store.SetValue("themeSelectorPopupClose",
                             base::TimestampToDateTime(ToSeconds(changedTime), base::DateKind::Utc));
  const std::string theme = gameData.GetString("color_theme");
  if (theme.empty()) return;
  _services.Themes.SetTheme(ParseTheme(theme));
  _services.Themes.SetSyncThemeSwitchValue(false);
}

// If the event data is damaged, the import continues without it.
void Android::MigrateLiveOps() {
  constexpr int Stage = 15;
  _analytics.SendMigrationStartEvent(Stage);
  try {
    if (!MigrateOldLiveOpsData(_preferences, _medals, _services.App.InstallDate(), _services.Store))
      return _analytics.SendMigrationEndEvent(Stage, true, "liveops migration not needed");
    _services.Store.SetValue(LiveopsMigrationState, 1);
    _analytics.SendMigrationEndEvent(Stage, true);
  } catch (const std::exception& failure) {
    _analytics.SendMigrationEndEvent(Stage, false, failure.what());
  }
}

void Android::ImportCalendar(daily::DailyChallengeController& controller) {
  const daily::DailyChallengeSettings& settings = controller.Context().Settings;
  core::IDataProvider& store = _services.Store;
  _calendar.IsTutorialShown = !_preferences.GetBoolean("SHOW_WELCOME_TO_DC_POPUP", true);
  SetCalendarDates(_calendar, settings,
                   LoadStoredDate(store, "DC_FIRST_OPEN").value_or(_services.App.InstallDate()),
                   store.GetValue("DC_MOUNTS_OFFSET", settings.MonthBeforeInstallDate));
  controller.SetCommonDailyChallengeDataAfterMigration(std::move(_calendar));
}

}  // namespace migration
