#include <ranges>
#include <set>
#include <utility>

#include "base/terms/game_modes.h"
#include "base/terms/keys.h"
#include "base/text.h"
#include "core/settings/profiles.h"
#include "features/migration/ios/migration_manager_ios.h"
#include "features/migration/ios/save_files.h"
#include "features/migration/saves/calendar.h"
#include "features/migration/saves/saved_game.h"
#include "features/migration/steps/exceptions.h"
#include "game/levels/selection/level_provider.h"

namespace migration {

namespace {
using base::GameType;
using DbDataConvertersIos::GameDifficulty;
constexpr base::GameMode CurrentMode = base::GameModeHelper::CurrentGameMode;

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
  if (placeholder) placeholder->LevelId = level.level_id;
  return placeholder;
}

template <class T, class Predicate>
bool RemoveLast(std::vector<T>& list, Predicate matches) {
  const auto found = std::find_if(list.rbegin(), list.rend(), matches);
  if (found == list.rend()) return false;
  list.erase(std::prev(found.base()));
  return true;
}
}  // namespace

// --- saved games

// Reads a saved level, and stores its puzzle in `config`. Returns std::nullopt if the file is missing or
// invalid, or if the player has already lost the level.
std::optional<serialization::LevelSaveData> MigrationManagerIos::TryGetLevelData(
    GameType type, base::DateTime day, game::LevelConfig& config, const GameCounters& counters) {
  const base::Path file = _services.OldFolder / GetProgressFileName(type, day);
  const bool isLost = counters.mistakesTowardsLimit >= config.MaxMistakesCount;
  if (!base::FileExists(file) || isLost) return std::nullopt;
  const base::Bytes bytes = base::ReadFile(file).value_or(base::Bytes());
  const auto progress = GameProgressDTO::FromBytes(bytes);
  if (!progress) {
    ReportSkipped(base::Format("Can't parse progress. Size: {0} A path: {1}", static_cast<int>(bytes.size()),
                               file.string()));
    return std::nullopt;
  }
  const auto puzzle = RestorePuzzle(*progress, config);
  if (!puzzle) {
    ReportSkipped("Can't reconstruct the puzzle of a saved game. Path: " + file.string());
    return std::nullopt;
  }
  config = *puzzle;
  serialization::LevelSaveData saveData = ToLevelData(*progress, config);
  saveData.Statistics.Score = counters.score;
  saveData.Statistics.Mistakes = counters.mistakesTowardsLimit;
  saveData.Statistics.AllMistakes = counters.allMistakes;
  saveData.HintsCount = counters.hintsLeft;
  auto& analytics = saveData.Analytics;
  const bool usesSmartHints = _oldSettings.TryGet("bSmartHints") == 1;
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

std::optional<ExcludedLevelDTO> MigrationManagerIos::FindStandardLevelInProgress() const {
  const int currentMode = static_cast<int>(CurrentMode);
  const int playedMode = _oldSettings.TryGet("start_game_mode_last").value_or(currentMode);
  const int playedLevelId = _oldSettings.TryGet("playing_level").value_or(0);
  const bool hasSavedGame = playedMode == currentMode && playedLevelId != 0;
  if (!hasSavedGame) return std::nullopt;
  const auto difficulty = _oldSettings.TryGet("difficulty");
  if (!difficulty)
    throw MigrationException(base::Format("no saved {0} difficulty", base::NameOf(CurrentMode)));
  return MakeLevelRow(GameType::Default, playedLevelId, *difficulty);
}

void MigrationManagerIos::MigrateStandardSavedProgress() {
  const auto level = FindStandardLevelInProgress();
  if (!level) return;
  auto config = FindConfigForSavedPuzzle(_services.Levels.Default, *level);
  if (!config) {
    _levelInProgress.push_back(*level);
    throw MigrationException(
        base::Format("Can't find config for {0} level: {1}", base::NameOf(CurrentMode), level->level_id));
  }
  const GameCounters counters = ReadStandardGameCounters();
  const bool isLost = counters.mistakesTowardsLimit >= config->MaxMistakesCount;
  if (isLost) return;
  _levelInProgress.push_back(*level);
  const base::DateTime noDay;
  const auto saveData = TryGetLevelData(GameType::Default, noDay, *config, counters);
  if (!saveData) return;
  _dbDataProvider.SetSavedProgress(SerializeSavedGame(*config, *saveData, GameType::Default), *level);
  _savedLevel = level;
}

MigrationManagerIos::GameCounters MigrationManagerIos::ReadStandardGameCounters() const {
  const auto getSetting = [this](std::string_view key, int defaultValue = 0) {
    return _oldSettings.TryGet(key).value_or(defaultValue);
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

MigrationManagerIos::GameCounters MigrationManagerIos::ReadDailyGameCounters(const DcLevelDTO& oldLevel) {
  return {.score = 0,  // the old database doesn't contain it
          .mistakesTowardsLimit = oldLevel.mistakes,
          .allMistakes = oldLevel.mistakes_global,
          .hintsLeft = oldLevel.tips_counter,
          .usedHints = oldLevel.tips_used_counter,
          .undos = oldLevel.undos_used_counter,
          .hasMistakesLimit = oldLevel.wait_restart == 0};
}

void MigrationManagerIos::MigrateDcSaveLevels(std::size_t nextIndex, const Action& onDone) {
  std::vector<SavedProgressDTO> savedGames;
  for (; nextIndex < _oldDailyLevels.size() && savedGames.size() < GamesPerFrame; ++nextIndex) {
    const DcLevelDTO& oldLevel = _oldDailyLevels[nextIndex];
    const bool isCompleted = oldLevel.percentage >= 100;
    if (isCompleted) continue;
    if (auto savedGame = TryMigrateDailyGame(oldLevel)) savedGames.push_back(*std::move(savedGame));
  }
  _dbDataProvider.SetDCSavedProgresses(savedGames);
  const bool isLastBatch = savedGames.size() < GamesPerFrame;
  if (isLastBatch) return onDone();
  const float batchProgress = static_cast<float>(GamesPerFrame) / static_cast<float>(_oldDailyLevels.size());
  Queue().SetStepProgress(Queue().StepProgress() + batchProgress);
  Queue().ContinueInNextFrame([this, nextIndex, onDone] { MigrateDcSaveLevels(nextIndex, onDone); });
}

std::optional<SavedProgressDTO> MigrationManagerIos::TryMigrateDailyGame(const DcLevelDTO& oldLevel) {
  try {
    return MigrateDcLevelProgress(oldLevel);
  } catch (const MigrationException& failure) {
    ReportSkipped(failure.what());
    return std::nullopt;
  }
}

std::optional<SavedProgressDTO> MigrationManagerIos::MigrateDcLevelProgress(const DcLevelDTO& oldLevel) {
  const ExcludedLevelDTO level = MakeLevelRow(GameType::DailyChallenge, oldLevel.lid, oldLevel.difficulty);
  auto config = FindConfigForSavedPuzzle(_services.Levels.DailyChallenge, level);
  if (!config) throw MigrationException(base::Format("Can't find config for DC level: {0}", oldLevel.lid));
  const base::DateTime day = ToDate(oldLevel);
  const auto saveData =
      TryGetLevelData(GameType::DailyChallenge, day, *config, ReadDailyGameCounters(oldLevel));
  if (!saveData) return std::nullopt;
  SavedProgressDTO savedGame = SerializeSavedGame(*config, *saveData, GameType::DailyChallenge);
  savedGame.date = std::to_string(GetLocalMidnight(day));
  _calendar.AddUnfinishedDay(oldLevel, saveData->Cells);
  _levelInProgress.push_back(level);
  return savedGame;
}

// --- finished levels

// Adds a won level to both lists, and removes its row from _oldStartedGames. Returns the id of the new rows.
int MigrationManagerIos::AddRowsOfWonLevel(const CompletedGameDTO& wonGame,
                                           std::vector<StartedLevelDTO>& startedLevels,
                                           std::vector<StatisticDTO>& statistics) {
  const auto isStartOfWonGame = [&](const StartedGameDTO& startedGame) {
    return startedGame.lid == wonGame.lid && startedGame.difficulty == wonGame.difficulty &&
           startedGame.type == wonGame.type;
  };
  RemoveLast(_oldStartedGames, isStartOfWonGame);
  const int id = _nextStartedId++;
  const GameType type = DbDataConvertersIos::GameType(wonGame.type);
  const std::int64_t winTime = wonGame.tl;
  startedLevels.push_back({MakeLevelRow(type, wonGame.lid, wonGame.difficulty), winTime});
  startedLevels.back().id = id;
  statistics.push_back({.id = id,
                        .time_played = static_cast<float>(wonGame.gametime),
                        .score = wonGame.score,
                        .mistakes = wonGame.mistakes});
  return id;
}

void MigrationManagerIos::MigrateCompletedLevels() {
  std::vector<StartedLevelDTO> startedLevels;
  std::vector<CompletedLevelDTO> completedLevels;
  std::vector<StatisticDTO> statistics;
  const auto& newestGamesFirst = _oldCompletedGames[GameType::Default];
  for (const CompletedGameDTO& game : std::views::reverse(newestGamesFirst)) {
    if (game.mode != static_cast<int>(CurrentMode)) continue;
    const std::int64_t winTime = game.tl;
    completedLevels.push_back({AddRowsOfWonLevel(game, startedLevels, statistics), winTime});
  }
  _dbDataProvider.SetStartedLevels(startedLevels);
  _dbDataProvider.SetCompletedLevels(completedLevels);
  constexpr bool areDailyChallenges = false;
  _dbDataProvider.SetStatistics(statistics, areDailyChallenges);
  RunAfterCommit([this, count = static_cast<int>(completedLevels.size())] {
    _services.GameProfile.SetTotalFinishedMainLevels(count);
  });
}

void MigrationManagerIos::MigrateCompletedDCLevels() {
  std::map<std::pair<int, int>, std::vector<base::DateTime>> daysOfLevel;
  for (const DcLevelDTO& oldLevel : _oldDailyLevels)
    daysOfLevel[{oldLevel.lid, oldLevel.difficulty}].push_back(ToDate(oldLevel));
  std::set<base::DateTime> usedDays;
  std::vector<StartedLevelDTO> startedLevels;
  std::vector<DCCompletedLevelDTO> completedLevels;
  std::vector<StatisticDTO> statistics;
  for (const CompletedGameDTO& game : _oldCompletedGames[GameType::DailyChallenge]) {
    // A won game is stored with its level, but without the day of the challenge. Several days may have the
    // same level, so prefer a day without a win.
    const auto& days = daysOfLevel[{game.lid, game.difficulty}];
    if (days.empty()) continue;
    const auto unusedDay =
        std::ranges::find_if(days, [&](base::DateTime day) { return !usedDays.contains(day); });
    const base::DateTime day = unusedDay == days.end() ? days.front() : *unusedDay;
    if (days.size() > 1) usedDays.insert(day);
    completedLevels.push_back(
        {AddRowsOfWonLevel(game, startedLevels, statistics), game.tl, GetLocalMidnight(day)});
  }
  _calendar.AddPlayedDays(_oldDailyLevels, _oldMonths);
  _dbDataProvider.SetStartedLevels(startedLevels);
  _dbDataProvider.SetDCCompletedLevels(completedLevels);
  constexpr bool areDailyChallenges = true;
  _dbDataProvider.SetStatistics(statistics, areDailyChallenges);
  RunAfterCommit([this, count = static_cast<int>(completedLevels.size())] {
    _services.Store.SetValue(base::KeyValueConsts::DcLevelUsedKey, _calendar.NextIds());
    daily::SudokuDcLevelLocker::SetMigrated(_services.Store, _calendar.LevelsByDay());
    _services.GameProfile.SetTotalFinishedDcLevels(count);
  });
}

void MigrationManagerIos::MigrateExcludedLevels() {
  CompletedGamesDTO completedGames = std::exchange(_oldCompletedGames, {});
  std::vector<ExcludedLevelDTO> playedLevels;
  for (const CompletedGameDTO& game : completedGames[GameType::Default])
    playedLevels.push_back(MakeLevelRow(GameType::Default, game.lid, game.difficulty));
  for (const StartedGameDTO& game : _oldStartedGames) {
    const ExcludedLevelDTO level = MakeLevelRow(GameType::Default, game.lid, game.difficulty);
    const bool isOrdinaryLevel = game.type == DbDataConvertersIos::OldDefaultGameType;
    const bool wasStoredWithSavedGame = level == _savedLevel;
    if (isOrdinaryLevel && !wasStoredWithSavedGame) playedLevels.push_back(level);
  }
  _dbDataProvider.SetExcludedLevels(playedLevels);
}

// Imports the levels that were started. Skips those still in progress, because the game stores them when they
// end.
void MigrationManagerIos::MigrateStartedLevels() {
  std::vector<StartedLevelDTO> rows;
  for (const StartedGameDTO& game : std::exchange(_oldStartedGames, {})) {
    const ExcludedLevelDTO level{.id = _nextStartedId++,
                                 .level_id = game.lid,
                                 .mode = static_cast<base::GameMode>(game.mode),
                                 .game_type = DbDataConvertersIos::GameType(game.type),
                                 .difficulty = GameDifficulty(game.difficulty)};
    const std::int64_t startTime = game.tl;
    rows.push_back({level, startTime});
  }
  for (const ExcludedLevelDTO& levelInProgress : _levelInProgress) {
    const auto willBeStoredWhenItEnds = [&](const StartedLevelDTO& row) {
      return row.level_id == levelInProgress.level_id && row.game_type == levelInProgress.game_type &&
             row.difficulty == levelInProgress.difficulty;
    };
    RemoveLast(rows, willBeStoredWhenItEnds);
  }
  _dbDataProvider.SetStartedLevels(rows);
}

}  // namespace migration
