#include "features/migration/android/migration_manager_android.h"

#include "base/terms/constants.h"
#include "base/terms/keys.h"
#include "base/time_utils.h"
#include "core/settings/global_settings.h"
#include "core/settings/profiles.h"
#include "engine/engine.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/daily/host/level_locker.h"
#include "features/migration/android/cell_converters.h"
#include "features/migration/android/follow_ups.h"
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
std::int64_t SecondsOf(std::int64_t milliseconds) {
  return std::clamp<std::int64_t>(milliseconds / 1000, -62'135'596'800, 253'402'300'799);
}

ExcludedLevelDTO LevelOf(const SudokuGameDTO& game) {
  namespace Convert = DbDataConvertersAndroid;
  return {game.id, game.levelId, Convert::GameMode(game.type), Convert::GameType(game.dcDate, game.seasonId),
          Convert::GameComplexity(game.complexity)};
}

StatisticDTO StatisticOf(const SudokuGameDTO& game) {
  return {game.id, static_cast<float>(game.time / 1000), game.score, game.mistakesCountAll};
}

void MarkAsUsed(LevelsUsed& used, const ExcludedLevelDTO& level) {
  int& next = used[level.mode][level.difficulty];
  if (level.level_id < std::numeric_limits<int>::max()) next = std::max(next, level.level_id + 1);
}

std::optional<base::DateTime> StoredTicks(const core::IDataProvider& store, std::string_view key) {
  return game::ParseTicks(store.GetValue<std::string>(key), base::DateKind::Unspecified);
}
}  // namespace

Android::MigrationManagerAndroid(Services services)
    : MigrationManager(std::move(services)),
      _preferences(_services.OldFolder, PrefUtils::PreferencesFileName) {}

void Android::WhenNothingToImport() {
  _analytics.SendMigrationStartEvent(5);
  _analytics.SendMigrationEndEvent(5, false, "migration not needed");
  for (const auto key : {DailyChallengeMigrationState, LiveopsMigrationState})
    _services.Store.SetValue(key, 1);
}

void Android::AddWork(int stage, std::string name, void (Android::*work)(), float progress) {
  Add(stage, std::move(name), Thread::Worker, [this, work, progress] {
    (this->*work)();
    _progress = progress;
  });
}

void Android::AddSteps() {
  using enum Thread;
  Add(5, "InitializeOldDataBase", Worker, [this] { _old.Initialize(OldDatabase()); });
  Add(6, "InitializeNewDb", Worker, [this] {
    _dbDataProvider.Initialize();
    _completedCount = _old.GetCompletedLevelsCount();
    AfterCommit([this] { _services.GameProfile.SetTotalFinishedLevels(_completedCount); });
  });
  Add(6, "ShowWindow", Main, [this] { ShowWindowFor(_completedCount); });
  AddWork(7, "MigrateStartedLevels", &Android::MigrateStartedLevels, 0.3f);
  AddWork(8, "MigrateCompletedLevels", &Android::MigrateCompletedLevels, 0.6f);
  AddWork(9, "MigrateDcLevels", &Android::MigrateDcLevels, 0.7f);
  AddWork(10, "MigrateMedals", &Android::MigrateMedals, 0.8f);
  AddFrameStepped(11, "MigrateSavedProgress",
                  [this](const Action& onDone) { MigrateSavedProgressFrom(0, onDone); });
  AddWork(12, "ReadTutorials", &Android::ReadTutorials, 0.9f);
  Add(12, "Commit", Worker, [this] {
    _calendar = MigrateOldDailyData(_dbDataProvider);
    _dbDataProvider.Commit();
    _progress = 1;
  });
  Add(12, "MigratePrefs", Main, [this] {
    if (!HasHandedOver()) MigratePrefs();
  });
  Add(NoStage, "MigrateLiveOps", Main, [this] {
    if (!HasHandedOver()) MigrateLiveOps();
  });
  AddHandOverSteps(14, [this](auto& calendar) { HandOverCalendar(calendar); });
  AddClosingSteps(13);
}

float Android::Progress() const {
  const auto writtenPart = [](int written, int rows) {
    return 0.3f * static_cast<float>(written) / static_cast<float>(rows);
  };
  if (const int rows = _completedRows)
    return std::max<float>(_progress, 0.3f + writtenPart(_dbDataProvider.CompletedLevelsMigrated, rows));
  if (const int rows = _startedRows)
    return std::max<float>(_progress, 0.1f + writtenPart(_dbDataProvider.StartedLevelsMigrated, rows));
  return _progress;
}

std::string Android::IssueOf(const std::exception& failure) const {
  const auto* ofDatabase = dynamic_cast<const MigrationDbException*>(&failure);
  return ofDatabase ? ofDatabase->query : failure.what();
}

void Android::ReportFailure() {
  std::error_code error;
  const auto available = std::filesystem::space(_services.Database.FilePath().parent_path(), error).available;
  platform::MigrationsAnalytics::SendMigrationFailEvent(1, _services.Engine.GetDevice().model,
                                                        base::ModuleConstants::Version,
                                                        error ? 0 : static_cast<std::int64_t>(available));
}

// --- levels

std::optional<base::DateTime> Android::DayOf(const SudokuGameDTO& game) {
  const auto day = ParseOldDate(*game.dcDate, '-');
  if (!day)
    _mainThreadActions.Add(
        [text = *game.dcDate] { platform::MigrationsAnalytics::SendDcMigrationFailEvent(text); });
  return day;
}

void Android::RaiseLevelsUsed(std::string_view key, LevelsUsed used) {
  if (used.empty()) return;
  AfterCommit([this, key, used = std::move(used)] {
    auto stored = _services.Store.GetValue<LevelsUsed>(key);
    for (const auto& [mode, ids] : used)
      for (const auto& [difficulty, next] : ids)
        stored[mode][difficulty] = std::max(stored[mode][difficulty], next);
    _services.Store.SetValue(key, stored);
  });
}

void Android::MigrateStartedLevels() {
  std::vector<StartedLevelDTO> rows;
  for (const SudokuGameDTO* game : _old.GetStartedLevels())
    rows.push_back({LevelOf(*game), SecondsOf(game->lastPlayed)});
  _dbDataProvider.Clear();
  _startedRows = static_cast<int>(rows.size());
  _dbDataProvider.SetStartedLevels(rows);
}

void Android::MigrateCompletedLevels() {
  std::vector<CompletedLevelDTO> rows;
  std::vector<StatisticDTO> statistics;
  LevelsUsed used;
  std::map<base::LevelDifficulty, int> wins;
  for (const SudokuGameDTO* game : _old.GetCompletedLevels()) {
    if (game->seasonId >= 1) {
      MarkAsUsed(used, LevelOf(*game));
      continue;
    }
    rows.push_back({game->id, SecondsOf(game->lastPlayed)});
    statistics.push_back(StatisticOf(*game));
    ++wins[LevelOf(*game).difficulty];
  }
  using enum base::LevelDifficulty;
  // Wins with these difficulties don't unlock other difficulties.
  for (const auto difficulty : {Fast, Giant, Undefined}) wins.erase(difficulty);
  _completedRows = static_cast<int>(rows.size());
  _dbDataProvider.SetCompletedLevels(rows);
  _dbDataProvider.SetStatistics(statistics, false);
  RaiseLevelsUsed(base::KeyValueConsts::LiveOpsLevelUsedKey, std::move(used));
  AfterCommit([this, wins = std::move(wins)] {
    _services.GameProfile.SetTotalFinishedMainLevels(_completedRows);
    for (const auto& [difficulty, count] : wins) UpdateUnlockedDifficulties(difficulty, count);
  });
}

void Android::MigrateDcLevels() {
  using Locker = daily::SudokuDcLevelLocker;
  std::vector<DCCompletedLevelDTO> rows;
  std::vector<StatisticDTO> statistics;
  LevelsUsed used;
  Locker::Table locks;
  for (const SudokuGameDTO* game : _old.GetDCLevels()) {
    if (game->state == "COMPLETED") {
      const auto day = DayOf(*game);
      const std::int64_t won = SecondsOf(game->lastPlayed);
      rows.push_back({game->id, won, day ? LocalMidnight(*day) : won});
      statistics.push_back(StatisticOf(*game));
    }
    const ExcludedLevelDTO level = LevelOf(*game);
    locks[ParseOldDate(*game->dcDate, '-').value_or(base::DateTime())] = {level.mode, level.difficulty,
                                                                          level.level_id};
    MarkAsUsed(used, level);
  }
  _dbDataProvider.SetDCCompletedLevels(rows);
  _dbDataProvider.SetStatistics(statistics, true);
  RaiseLevelsUsed(base::KeyValueConsts::DcLevelUsedKey, std::move(used));
  AfterCommit([this, locks = std::move(locks), count = static_cast<int>(rows.size())] {
    Locker::Table all = locks;
    // For days without an imported puzzle, keep the puzzles that this game has already chosen.
    all.merge(_services.Store.GetValue<Locker::Table>(Locker::SaveKey));
    Locker::SetMigrated(_services.Store, all);
    _services.GameProfile.SetTotalFinishedDcLevels(count);
  });
}

void Android::MigrateMedals() {
  for (const AchievementDTO& medal : _old.GetAchievements()) {
    if (const auto day = ParseOldDate(medal.date, '.'))
      _medals.push_back({LocalMidnight(*day), medal.seasonId, medal.medal});
    else if (!medal.date.empty())
      ReportSkipped("Skipped the medal " + medal.medal + ", because its date is invalid: " + medal.date);
  }
  _dbDataProvider.SetMedals(_medals);
}

void Android::MigrateSavedProgressFrom(std::size_t first, const Action& onDone) {
  const auto games = _old.GetLevelsInProgress();
  const std::size_t count = std::min(GamesPerFrame, games.size() - first);
  MigrateSavedProgress(std::span(games).subspan(first, count));
  if (first + count < games.size())
    return Queue().GoOnNextFrame([=, this] { MigrateSavedProgressFrom(first + count, onDone); });
  _progress = 0.85f;
  onDone();
}

void Android::MigrateSavedProgress(std::span<const SudokuGameDTO* const> old) {
  const int inNotesMode = _preferences.GetInt("LAST_EDIT_NOTE_GAME_ID", -1);
  std::vector<ExcludedLevelDTO> levels;
  std::map<base::GameType, std::vector<SavedProgressDTO>> games;
  for (const SudokuGameDTO* game : old) {
    SavedProgressDTO row;
    try {
      row = ConvertSavedGame(*game, game->id == inNotesMode, _services.Levels.DailyChallenge);
    } catch (const MigrationException& failure) {
      ReportSkipped("Skipped game " + std::to_string(game->id) + ": " + failure.what());
      continue;
    }
    const base::GameType type = levels.emplace_back(LevelOf(*game)).game_type;
    const auto day = type == base::GameType::DailyChallenge ? DayOf(*game) : std::nullopt;
    row.id = game->id;
    row.date = std::to_string(day ? LocalMidnight(*day) : SecondsOf(game->lastPlayed));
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

void Android::ReadTutorials() {
  AfterCommit([this, classic = _old.ClassicTutorialShown(), killer = _old.KillerTutorialShown()] {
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
  if (const auto installed = StoredTicks(_services.Store, "APP_INSTALL_DATE")) {
    _services.Store.SetValue(base::KeyValueConsts::InstallDateKey, *installed);
    // UserProfile only reads the stored date when it is first created, so also update its own copy.
    _services.UserProfile.SetInstallDate(*installed);
  }
  MigrateTheme();
  for (const auto& [key, item] : Switches) {
    const bool isOn = _services.Settings.GetValue(item);
    if (_preferences.GetBoolean(key, isOn) != isOn) _services.Settings.SetValue(item, !isOn);
  }
  ApplyChanges();
}

void Android::MigrateTheme() {
  using enum ui::ThemeState;
  const PrefUtils data(_services.OldFolder, PrefUtils::PreferenceDataFileName);
  if (const std::int64_t changed = data.GetLong("theme_changed_time", 0))
    _services.Store.SetValue("themeSelectorPopupClose", base::TimestampToDateTime(SecondsOf(changed), true));
  const std::string theme = data.GetString("color_theme");
  if (theme.empty()) return;
  _services.Themes.SetTheme(theme == "DARK"    ? Black
                            : theme == "SEPIA" ? Sepia
                            : theme == "COLOR" ? Color
                                               : White);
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

void Android::HandOverCalendar(daily::DailyChallengeController& controller) {
  const daily::DailyChallengeSettings& settings = controller.Context().Settings;
  core::IDataProvider& store = _services.Store;
  _calendar.IsTutorialShown = !_preferences.GetBoolean("SHOW_WELCOME_TO_DC_POPUP", true);
  SetCalendarDates(_calendar, settings,
                   StoredTicks(store, "DC_FIRST_OPEN").value_or(_services.App.InstallDate()),
                   store.GetValue("DC_MOUNTS_OFFSET", settings.MonthBeforeInstallDate));
  controller.SetCommonDailyChallengeDataAfterMigration(std::move(_calendar));
}

}  // namespace migration
