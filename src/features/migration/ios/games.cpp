/*
 * Turns the won, started and unfinished levels of the old iOS database, plus the progress files of
 * the unfinished ones, into rows of the new save database. Saved games go first and record their
 * levels in _levelInProgress and _savedLevel. The steps for won levels then take matching rows out
 * of _old.Started, and the last step writes what is left there. The steps run on different threads
 * but share these lists and the id counter without locks, so they must run one at a time, in the
 * order of their numbers.
 */
#include "features/migration/ios/games.h"

#include <ranges>
#include <set>
#include <utility>

#include "base/terms/game_modes.h"
#include "base/text.h"
#include "features/migration/ios/save_files.h"
#include "features/migration/saves/old_dates.h"
#include "features/migration/saves/saved_game.h"
#include "features/migration/steps/exceptions.h"
#include "game/levels/selection/level_provider.h"

namespace migration {

namespace {
using base::GameType;
using DbDataConvertersIos::GameDifficulty;
constexpr base::GameMode CurrentMode = base::GameModeHelper::CurrentGameMode;

// The row has no id yet. AddRowsOfWonLevel() fills it in, because there the started, completed and
// statistics rows need a common one.
ExcludedLevelDTO MakeLevelRow(GameType type, int levelId, int oldDifficulty) {
  return {std::nullopt, levelId, CurrentMode, type, GameDifficulty(oldDifficulty)};
}

// Finds a level by its id. If it no longer exists, returns a level of the same difficulty as a placeholder.
// RestorePuzzle() later replaces the placeholder's puzzle with the one from the player's file.
std::optional<game::LevelConfig> FindConfigForSavedPuzzle(game::ILevelProvider& levels,
                                                          const ExcludedLevelDTO& level) {
  const auto findById = [&](int id) {
    return levels.TryGetLevelData(level.mode, {.id = id, .difficulty = level.difficulty});
  };
  if (auto sameLevel = findById(level.level_id)) return sameLevel;
  auto placeholder = findById(levels.GetFirstLevelId(level.mode, level.difficulty));
  // The saved game keeps the id of the level that the player opened, although the rest of this
  // config comes from another level.
  if (placeholder) placeholder->LevelId = level.level_id;
  return placeholder;
}

// Searches from the end, and leaves the list unchanged if no element matches.
template <class T, class Predicate>
bool RemoveLast(std::vector<T>& list, Predicate matches) {
  const auto found = std::find_if(list.rbegin(), list.rend(), matches);
  if (found == list.rend()) return false;
  // base() of a reverse iterator points one element past the match. In {A, B, A, C}, the search
  // for A stops at index 2, base() is index 3, and std::prev() goes back to index 2.
  list.erase(std::prev(found.base()));
  return true;
}
}  // namespace

// The order matters. Step 12 comes before 13 because the calendar keeps the level that was added
// first for a day. Step 14 empties _old.Completed, so 11 and 13 must have read it. Step 15 empties
// _old.Started, which 14 still needs.
void IosGames::AddSteps(ImportSteps& steps) {
  using enum ImportSteps::Thread;
  constexpr bool isOptional = true;
  steps.Add(
      10, "MigrateStandardSavedProgress", Main, [this] { MigrateStandardSavedProgress(); }, isOptional);
  steps.Add(11, "MigrateCompletedLevels", Worker, [this] { MigrateCompletedLevels(); });
  steps.AddBatches(12, "MigrateDcSavedProgress", [this, &steps] {
    const bool hasMore = MigrateDcSaveLevels();
    constexpr auto BatchSize = static_cast<float>(ImportSteps::GamesPerBatch);
    // If a batch is 10 games and there are 40 daily levels, this adds 0.25. The divisor can't be
    // zero here, because a full batch means that the list had levels.
    if (hasMore) steps.AddProgress(BatchSize / static_cast<float>(_old.Daily.size()));
    return hasMore;
  });
  steps.Add(13, "MigrateCompletedDCLevels", Worker, [this] { MigrateCompletedDCLevels(); });
  steps.Add(14, "MigrateExcludedLevels", Worker, [this] { MigrateExcludedLevels(); });
  steps.Add(15, "MigrateStartedLevels", Worker, [this] { MigrateStartedLevels(); });
}

// --- saved games

// Reads a saved level, and stores its puzzle in `config`. Returns std::nullopt if the file is missing or
// invalid, or if the player has already lost the level.
std::optional<serialization::LevelSaveData> IosGames::TryGetLevelData(GameType type, base::DateTime day,
                                                                      game::LevelConfig& config,
                                                                      const GameCounters& counters) const {
  const base::Path file = _services.OldFolder / GetProgressFileName(type, day);
  // With a limit of 3, a game with 2 mistakes can go on, and one with 3 is lost.
  const bool isLost = counters.mistakesTowardsLimit >= config.MaxMistakesCount;
  if (!base::FileExists(file) || isLost) return std::nullopt;
  // A file that can't be read becomes empty bytes, so a parse failure is then reported with size
  // 0.
  const base::Bytes bytes = base::ReadFile(file).value_or(base::Bytes());
  const auto progress = GameProgressDTO::FromBytes(bytes);
  if (!progress) {
    _services.ReportSkipped(base::Format("Can't parse progress. Size: {0} A path: {1}",
                                         static_cast<int>(bytes.size()), file.string()));
    return std::nullopt;
  }
  const auto puzzle = RestorePuzzle(*progress, config);
  if (!puzzle) {
    _services.ReportSkipped("Can't reconstruct the puzzle of a saved game. Path: " + file.string());
    return std::nullopt;
  }
  // The caller's config changes only once the puzzle is restored. ToLevelData() below and the
  // caller's SerializeSavedGame() must both work with this puzzle, not with the one that was found
  // by id.
  config = *puzzle;
  serialization::LevelSaveData saveData = ToLevelData(*progress, config);
  saveData.Statistics.Score = counters.score;
  saveData.Statistics.Mistakes = counters.mistakesTowardsLimit;
  saveData.Statistics.AllMistakes = counters.allMistakes;
  saveData.HintsCount = counters.hintsLeft;
  auto& analytics = saveData.Analytics;
  // A missing setting is std::nullopt, which doesn't equal 1, so the hints then count as ordinary
  // ones. HintClicks gets the same number in both cases.
  const bool usesSmartHints = _old.Settings.TryGet("bSmartHints") == 1;
  if (usesSmartHints)
    analytics.HintsSmartUsed = counters.usedHints;
  else
    analytics.HintsUsed = counters.usedHints;
  analytics.HintClicks = counters.usedHints;
  analytics.Undos = counters.undos;
  analytics.Attempts = 1;
  saveData.LocalSettings.ErrorsLimit = counters.hasMistakesLimit;
  return saveData;
}

// A missing mode counts as the current mode, and a missing level id becomes 0, which means that
// there is no saved game. Once there is a level id, a missing difficulty is an error, because the
// level is looked up by both.
std::optional<ExcludedLevelDTO> IosGames::FindStandardLevelInProgress() const {
  const int currentMode = static_cast<int>(CurrentMode);
  const int playedMode = _old.Settings.TryGet("start_game_mode_last").value_or(currentMode);
  const int playedLevelId = _old.Settings.TryGet("playing_level").value_or(0);
  const bool hasSavedGame = playedMode == currentMode && playedLevelId != 0;
  if (!hasSavedGame) return std::nullopt;
  const auto difficulty = _old.Settings.TryGet("difficulty");
  if (!difficulty)
    throw MigrationException(base::Format("no saved {0} difficulty", base::NameOf(CurrentMode)));
  return MakeLevelRow(GameType::Default, playedLevelId, *difficulty);
}

void IosGames::MigrateStandardSavedProgress() {
  const auto level = FindStandardLevelInProgress();
  if (!level) return;
  auto config = FindConfigForSavedPuzzle(_services.Levels.Default, *level);
  if (!config) {
    // Recorded before throwing, so that MigrateStartedLevels() still leaves out this level's row
    // although its saved game isn't imported.
    _levelInProgress.push_back(*level);
    throw MigrationException(
        base::Format("Can't find config for {0} level: {1}", base::NameOf(CurrentMode), level->level_id));
  }
  const GameCounters counters = ReadStandardGameCounters();
  // TryGetLevelData() checks this too, but its empty result doesn't tell a lost level from a
  // missing file. A lost level must return before it gets into _levelInProgress, otherwise
  // MigrateStartedLevels() would drop its row.
  const bool isLost = counters.mistakesTowardsLimit >= config->MaxMistakesCount;
  if (isLost) return;
  _levelInProgress.push_back(*level);
  const base::DateTime noDay;
  const auto saveData = TryGetLevelData(GameType::Default, noDay, *config, counters);
  if (!saveData) return;
  _services.Database.SetSavedProgress(SerializeSavedGame(*config, *saveData, GameType::Default), *level);
  // Set only after the saved game is stored. If this line isn't reached, MigrateExcludedLevels()
  // can still add the level from its started row.
  _savedLevel = level;
}

// Missing settings give one hint, zero for the other counts, and a mistakes limit, since a missing
// game_over_need_to_wait_restart reads as 0.
IosGames::GameCounters IosGames::ReadStandardGameCounters() const {
  const auto getSetting = [this](std::string_view key, int defaultValue = 0) {
    return _old.Settings.TryGet(key).value_or(defaultValue);
  };
  constexpr int DefaultHints = 1;
  return {.score = getSetting("score"),
          .mistakesTowardsLimit = getSetting("game_over_mistakes"),
          .allMistakes = getSetting("game_over_global_mistakes_count"),
          .hintsLeft = getSetting("tips_counter", DefaultHints),
          .usedHints = getSetting("tips_used_counter"),
          .undos = getSetting("undos_used_counter"),
          .hasMistakesLimit = getSetting("game_over_need_to_wait_restart") == 0};
}

// Each daily level has its own counters in its row, while the standard game's counters are in the
// settings.
IosGames::GameCounters IosGames::ReadDailyGameCounters(const DcLevelDTO& oldLevel) {
  return {.score = 0,  // the old database doesn't contain it
          .mistakesTowardsLimit = oldLevel.mistakes,
          .allMistakes = oldLevel.mistakes_global,
          .hintsLeft = oldLevel.tips_counter,
          .usedHints = oldLevel.tips_used_counter,
          .undos = oldLevel.undos_used_counter,
          .hasMistakesLimit = oldLevel.wait_restart == 0};
}

// Each call goes on from _nextDailyLevel and writes one batch. Only restored games fill the batch;
// completed, lost and unreadable ones are passed over. If the last game fills a batch exactly, one
// more call writes an empty list and returns false.
bool IosGames::MigrateDcSaveLevels() {
  constexpr std::size_t maxCount = ImportSteps::GamesPerBatch;
  std::vector<SavedProgressDTO> savedGames;
  for (; _nextDailyLevel < _old.Daily.size() && savedGames.size() < maxCount; ++_nextDailyLevel) {
    const DcLevelDTO& oldLevel = _old.Daily[_nextDailyLevel];
    // Initialize() gives 101 percent to rows from before this column existed, so they are skipped
    // as well.
    const bool isCompleted = oldLevel.percentage >= 100;
    if (isCompleted) continue;
    if (auto savedGame = TryMigrateDailyGame(oldLevel)) savedGames.push_back(*std::move(savedGame));
  }
  _services.Database.SetDCSavedProgresses(savedGames);
  return savedGames.size() == maxCount;
}

// Only a MigrationException skips a single level. Other exceptions leave the batch before it is
// written.
std::optional<SavedProgressDTO> IosGames::TryMigrateDailyGame(const DcLevelDTO& oldLevel) {
  try {
    return MigrateDcLevelProgress(oldLevel);
  } catch (const MigrationException& failure) {
    _services.ReportSkipped(failure.what());
    return std::nullopt;
  }
}

std::optional<SavedProgressDTO> IosGames::MigrateDcLevelProgress(const DcLevelDTO& oldLevel) {
  const ExcludedLevelDTO level = MakeLevelRow(GameType::DailyChallenge, oldLevel.lid, oldLevel.difficulty);
  auto config = FindConfigForSavedPuzzle(_services.Levels.DailyChallenge, level);
  if (!config) throw MigrationException(base::Format("Can't find config for DC level: {0}", oldLevel.lid));
  const base::DateTime day = ToDate(oldLevel);
  const auto saveData =
      TryGetLevelData(GameType::DailyChallenge, day, *config, ReadDailyGameCounters(oldLevel));
  if (!saveData) return std::nullopt;
  SavedProgressDTO savedGame = SerializeSavedGame(*config, *saveData, GameType::DailyChallenge);
  savedGame.date = std::to_string(GetLocalMidnight(day));
  // Reached only for a game that could be restored. Levels come in the order of _old.Daily, so if
  // two restored games share a day, the calendar keeps the one whose row was read last from the
  // old table.
  _services.Calendar.AddUnfinishedDay(oldLevel, saveData->Cells);
  _levelInProgress.push_back(level);
  return savedGame;
}

// --- finished levels

// Adds a won level to both lists, and removes its row from _old.Started. Returns the id of the new rows.
int IosGames::AddRowsOfWonLevel(const CompletedGameDTO& wonGame, std::vector<StartedLevelDTO>& startedLevels,
                                std::vector<StatisticDTO>& statistics) {
  const auto isStartOfWonGame = [&](const StartedGameDTO& startedGame) {
    return startedGame.lid == wonGame.lid && startedGame.difficulty == wonGame.difficulty &&
           startedGame.type == wonGame.type;
  };
  // _old.Started begins with the newest rows, so the last match is the oldest start. A level that
  // was started twice and won once keeps its newer start.
  RemoveLast(_old.Started, isStartOfWonGame);
  // The counter runs on through the steps for ordinary wins, daily wins and started levels, so
  // rows from different steps never get the same id.
  const int id = _nextStartedId++;
  const GameType type = DbDataConvertersIos::GameType(wonGame.type);
  const std::int64_t winTime = wonGame.tl;
  // The old win has no start time of its own, so the started row gets the time of the win.
  startedLevels.push_back({MakeLevelRow(type, wonGame.lid, wonGame.difficulty), winTime});
  startedLevels.back().id = id;
  statistics.push_back({.id = id,
                        .time_played = static_cast<float>(wonGame.gametime),
                        .score = wonGame.score,
                        .mistakes = wonGame.mistakes});
  return id;
}

void IosGames::MigrateCompletedLevels() {
  std::vector<StartedLevelDTO> startedLevels;
  std::vector<CompletedLevelDTO> completedLevels;
  std::vector<StatisticDTO> statistics;
  const auto& newestGamesFirst = _old.Completed[GameType::Default];
  // Going from the oldest win to the newest makes the ids grow in the order of the wins.
  for (const CompletedGameDTO& game : std::views::reverse(newestGamesFirst)) {
    // Skipping a win of another mode doesn't touch _old.Started, so MigrateStartedLevels() can
    // still write its start with that mode.
    if (game.mode != static_cast<int>(CurrentMode)) continue;
    const std::int64_t winTime = game.tl;
    completedLevels.push_back({AddRowsOfWonLevel(game, startedLevels, statistics), winTime});
  }
  _services.Database.SetStartedLevels(startedLevels);
  _services.Database.SetCompletedLevels(completedLevels);
  constexpr bool areDailyChallenges = false;
  _services.Database.SetStatistics(statistics, areDailyChallenges);
  _levelWins = static_cast<int>(completedLevels.size());
}

void IosGames::MigrateCompletedDCLevels() {
  // The key is the level id with the old difficulty code, because a won game is matched to its
  // days by both.
  std::map<std::pair<int, int>, std::vector<base::DateTime>> daysOfLevel;
  for (const DcLevelDTO& oldLevel : _old.Daily)
    daysOfLevel[{oldLevel.lid, oldLevel.difficulty}].push_back(ToDate(oldLevel));
  std::set<base::DateTime> usedDays;
  std::vector<StartedLevelDTO> startedLevels;
  std::vector<DCCompletedLevelDTO> completedLevels;
  std::vector<StatisticDTO> statistics;
  for (const CompletedGameDTO& game : _old.Completed[GameType::DailyChallenge]) {
    // A won game is stored with its level, but without the day of the challenge. Several days may have the
    // same level, so prefer a day without a win.
    const auto& days = daysOfLevel[{game.lid, game.difficulty}];
    // Without a daily row for this level there is no day to store the win under. The win isn't
    // counted in _dailyWins either.
    if (days.empty()) continue;
    const auto unusedDay =
        std::ranges::find_if(days, [&](base::DateTime day) { return !usedDays.contains(day); });
    // If a level belongs to days A and B and was won three times, the wins get A, B and then A
    // again.
    const base::DateTime day = unusedDay == days.end() ? days.front() : *unusedDay;
    // A level with a single day gets that day whether it is marked or not.
    if (days.size() > 1) usedDays.insert(day);
    completedLevels.push_back(
        {AddRowsOfWonLevel(game, startedLevels, statistics), game.tl, GetLocalMidnight(day)});
  }
  _services.Calendar.AddPlayedDays(_old.Daily, _old.Months);
  _services.Database.SetStartedLevels(startedLevels);
  _services.Database.SetDCCompletedLevels(completedLevels);
  constexpr bool areDailyChallenges = true;
  _services.Database.SetStatistics(statistics, areDailyChallenges);
  _dailyWins = static_cast<int>(completedLevels.size());
}

void IosGames::MigrateExcludedLevels() {
  // This is the last step that reads the wins, so the list is moved out of _old and freed when the
  // step ends.
  CompletedGamesDTO completedGames = std::exchange(_old.Completed, {});
  std::vector<ExcludedLevelDTO> playedLevels;
  for (const CompletedGameDTO& game : completedGames[GameType::Default])
    playedLevels.push_back(MakeLevelRow(GameType::Default, game.lid, game.difficulty));
  for (const StartedGameDTO& game : _old.Started) {
    const ExcludedLevelDTO level = MakeLevelRow(GameType::Default, game.lid, game.difficulty);
    const bool isOrdinaryLevel = game.type == DbDataConvertersIos::OldDefaultGameType;
    // Both rows come from MakeLevelRow() without an id, so they can be equal. If no saved game was
    // stored, _savedLevel is empty and equals no row.
    const bool wasStoredWithSavedGame = level == _savedLevel;
    if (isOrdinaryLevel && !wasStoredWithSavedGame) playedLevels.push_back(level);
  }
  _services.Database.SetExcludedLevels(playedLevels);
}

// Skips levels still in progress, because the game stores them when they end.
void IosGames::MigrateStartedLevels() {
  std::vector<StartedLevelDTO> rows;
  for (const StartedGameDTO& game : std::exchange(_old.Started, {})) {
    // Built here and not by MakeLevelRow(), which would replace the game's own mode with the
    // current one.
    const ExcludedLevelDTO level{.id = _nextStartedId++,
                                 .level_id = game.lid,
                                 .mode = static_cast<base::GameMode>(game.mode),
                                 .game_type = DbDataConvertersIos::GameType(game.type),
                                 .difficulty = GameDifficulty(game.difficulty)};
    const std::int64_t startTime = game.tl;
    rows.push_back({level, startTime});
  }
  // Each level in progress takes away at most one row, so further starts of the same level stay in
  // the list.
  for (const ExcludedLevelDTO& levelInProgress : _levelInProgress) {
    const auto willBeStoredWhenItEnds = [&](const StartedLevelDTO& row) {
      return row.level_id == levelInProgress.level_id && row.game_type == levelInProgress.game_type &&
             row.difficulty == levelInProgress.difficulty;
    };
    RemoveLast(rows, willBeStoredWhenItEnds);
  }
  _services.Database.SetStartedLevels(rows);
}

}  // namespace migration
