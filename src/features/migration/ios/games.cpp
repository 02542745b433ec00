#include <set>

#include "base/terms/game_modes.h"
#include "base/terms/keys.h"
#include "base/text.h"
#include "core/settings/profiles.h"
#include "features/migration/ios/migration_manager_ios.h"
#include "features/migration/ios/save_files.h"
#include "features/migration/saves/calendar.h"
#include "features/migration/saves/saved_game.h"
#include "features/migration/steps/exceptions.h"
#include "game/levels/level_provider.h"

namespace migration {

namespace {
using Ios = MigrationManagerIos;
using base::GameType;
using DbDataConvertersIos::GameDifficulty;
constexpr base::GameMode CurrentMode = base::GameModeHelper::CurrentGameMode;

base::DateTime DateOf(const DcLevelDTO& old) {
  return {old.year, old.month, old.day};
}

ExcludedLevelDTO IosLevel(GameType type, int levelId, int oldDifficulty) {
  return {std::nullopt, levelId, CurrentMode, type, GameDifficulty(oldDifficulty)};
}

// Finds a level by its id. If the game has no such level, returns another one of the same difficulty and
// gives it this id. Its puzzle doesn't matter, because it is later replaced with the one in the player's
// file.
std::optional<game::LevelConfig> FindLevel(game::ILevelProvider& levels, const ExcludedLevelDTO& level) {
  const auto find = [&](int id) {
    return levels.TryGetLevelData(level.mode, {.id = id, .difficulty = level.difficulty});
  };
  if (auto own = find(level.level_id)) return own;
  auto other = find(levels.GetFirstLevelId(level.mode, level.difficulty));
  if (other) other->LevelId = level.level_id;
  return other;
}
}  // namespace

// --- saved games

// Reads a saved level, and replaces the puzzle in `config` with the one in the file. Returns std::nullopt if
// the file is missing or invalid, or if the player has already lost the level.
std::optional<serialization::LevelSaveData> Ios::TryGetLevelData(GameType type, base::DateTime day,
                                                                 game::LevelConfig& config,
                                                                 const GameCounters& counters) {
  const base::Path file = _services.OldFolder / GetProgressFileName(type, day);
  if (!base::FileExists(file) || counters.mistakes >= config.MaxMistakesCount) return std::nullopt;
  const base::Bytes bytes = base::ReadFile(file).value_or(base::Bytes());
  const auto progress = GameProgressDTO::FromBytes(bytes);
  if (!progress) {
    ReportSkipped(base::Format("Can't parse progress. Size: {0} A path: {1}", static_cast<int>(bytes.size()),
                               file.string()));
    return std::nullopt;
  }
  const auto puzzle = FindPuzzle(*progress, config);
  if (!puzzle) {
    ReportSkipped("Can't reconstruct the puzzle of a saved game. Path: " + file.string());
    return std::nullopt;
  }
  config = *puzzle;
  serialization::LevelSaveData state = ToLevelData(*progress, config);
  state.Statistics.Score = counters.score;
  state.Statistics.Mistakes = counters.mistakes;
  state.Statistics.AllMistakes = counters.allMistakes;
  state.HintsCount = counters.hints;
  auto& analytics = state.Analytics;
  (_settingsOld.TryGet("bSmartHints") == 1 ? analytics.HintsSmartUsed : analytics.HintsUsed) =
      counters.usedTips;
  analytics.HintClicks = counters.usedTips;
  analytics.Undos = counters.undos;
  analytics.Attempts = 1;
  state.LocalSettings.ErrorsLimit = counters.hasLimit;
  return state;
}

void Ios::MigrateStandardSavedProgress() {
  const auto value = [this](std::string_view key, int byDefault = 0) {
    return _settingsOld.TryGet(key).value_or(byDefault);
  };
  const int mode = static_cast<int>(CurrentMode), levelId = value("playing_level");
  if (value("start_game_mode_last", mode) != mode || levelId == 0) return;
  const std::string modeName(base::NameOf(CurrentMode));
  const auto difficulty = _settingsOld.TryGet("difficulty");
  if (!difficulty) throw MigrationException(base::Format("no saved {0} difficulty", modeName));
  const ExcludedLevelDTO level = IosLevel(GameType::Default, levelId, *difficulty);
  _levelInProgress.push_back(level);
  auto config = FindLevel(_services.Levels.Default, level);
  if (!config)
    throw MigrationException(base::Format("Can't find config for {0} level: {1}", modeName, levelId));

  const GameCounters counters{value("score"),
                              value("game_over_mistakes"),
                              value("game_over_global_mistakes_count"),
                              value("tips_counter", 1),
                              value("tips_used_counter"),
                              value("undos_used_counter"),
                              value("game_over_need_to_wait_restart") == 0};
  if (counters.mistakes >= config->MaxMistakesCount) _levelInProgress.pop_back();
  const auto state = TryGetLevelData(GameType::Default, {}, *config, counters);
  if (!state) return;
  _dbDataProvider.SetSavedProgress(EncodeGame(*config, *state, GameType::Default), level);
  _savedLevel = level;
}

void Ios::MigrateDcSaveLevels(std::size_t next, const Action& onDone) {
  std::vector<SavedProgressDTO> games;
  for (; next < _dcLevelsOld.size() && games.size() < GamesPerFrame; ++next) {
    if (_dcLevelsOld[next].percentage > 99) continue;
    try {
      if (auto game = MigrateDcLevelProgress(_dcLevelsOld[next])) games.push_back(*std::move(game));
    } catch (const MigrationException& failure) {
      ReportSkipped(failure.what());
    }
  }
  _dbDataProvider.SetDCSavedProgresses(games);
  if (games.size() < GamesPerFrame) return onDone();
  Queue().SetStepProgress(Queue().StepProgress() +
                          static_cast<float>(GamesPerFrame) / static_cast<float>(_dcLevelsOld.size()));
  Queue().GoOnNextFrame([this, next, onDone] { MigrateDcSaveLevels(next, onDone); });
}

std::optional<SavedProgressDTO> Ios::MigrateDcLevelProgress(const DcLevelDTO& old) {
  const ExcludedLevelDTO level = IosLevel(GameType::DailyChallenge, old.lid, old.difficulty);
  auto config = FindLevel(_services.Levels.DailyChallenge, level);
  if (!config) throw MigrationException(base::Format("Can't find config for DC level: {0}", old.lid));
  const auto state = TryGetLevelData(GameType::DailyChallenge, DateOf(old), *config,
                                     {0, old.mistakes, old.mistakes_global, old.tips_counter,
                                      old.tips_used_counter, old.undos_used_counter, old.wait_restart == 0});
  if (!state) return std::nullopt;
  SavedProgressDTO game = EncodeGame(*config, *state, GameType::DailyChallenge);
  game.date = std::to_string(LocalMidnight(DateOf(old)));
  FillDcFromLevelData(_migratedDcData, DateOf(old), state->Cells);
  AddedLockedLevelsDC(old);
  _levelInProgress.push_back(level);
  return game;
}

void Ios::AddedLockedLevelsDC(const DcLevelDTO& old) {
  const base::LevelDifficulty difficulty = GameDifficulty(old.difficulty);
  if (!_lockedLevels.try_emplace(DateOf(old), daily::DcLockedLevelInfo{CurrentMode, difficulty, old.lid})
           .second)
    return;
  int& next = _levelUsedInfo[CurrentMode][difficulty];
  if (old.lid < std::numeric_limits<int>::max()) next = std::max(next, old.lid + 1);
}

// --- finished levels

// Adds a won level to `started` and `statistics`. Returns the id that the two new rows share.
int Ios::AddWin(const CompletedGameDTO& game, std::vector<StartedLevelDTO>& started,
                std::vector<StatisticDTO>& statistics) {
  RemoveLast(_startedOld, [&](const StartedGameDTO& old) {
    return old.lid == game.lid && old.difficulty == game.difficulty && old.type == game.type;
  });
  started.push_back({IosLevel(DbDataConvertersIos::GameType(game.type), game.lid, game.difficulty), game.tl});
  started.back().id = _nextStartedId;
  statistics.push_back({_nextStartedId, static_cast<float>(game.gametime), game.score, game.mistakes});
  return _nextStartedId++;
}

void Ios::MigrateCompletedLevels() {
  std::vector<StartedLevelDTO> started;
  std::vector<CompletedLevelDTO> completed;
  std::vector<StatisticDTO> statistics;
  const auto& games = _completedOld[GameType::Default];
  for (auto game = games.rbegin(); game != games.rend(); ++game)
    if (game->mode == static_cast<int>(CurrentMode))
      completed.push_back({AddWin(*game, started, statistics), game->tl});
  _dbDataProvider.SetStartedLevels(started);
  _dbDataProvider.SetCompletedLevels(completed);
  _dbDataProvider.SetStatistics(statistics, false);
  AfterCommit([this, count = static_cast<int>(completed.size())] {
    _services.GameProfile.SetTotalFinishedMainLevels(count);
  });
}

void Ios::MigrateCompletedDCLevels() {
  std::map<std::pair<int, int>, std::vector<base::DateTime>> daysOfLevel;
  for (const DcLevelDTO& old : _dcLevelsOld) daysOfLevel[{old.lid, old.difficulty}].push_back(DateOf(old));
  std::set<base::DateTime> used;
  std::vector<StartedLevelDTO> started;
  std::vector<DCCompletedLevelDTO> completed;
  std::vector<StatisticDTO> statistics;
  for (const CompletedGameDTO& game : _completedOld[GameType::DailyChallenge]) {
    // The old database doesn't say on which day a daily challenge was won, only which level it was. Several
    // days may have had the same level, so assign the wins to different days if possible.
    const auto& days = daysOfLevel[{game.lid, game.difficulty}];
    if (days.empty()) continue;
    const auto free = std::ranges::find_if(days, [&](base::DateTime day) { return !used.contains(day); });
    const base::DateTime day = free == days.end() ? days.front() : *free;
    if (days.size() > 1) used.insert(day);
    completed.push_back({AddWin(game, started, statistics), game.tl, LocalMidnight(day)});
  }
  MigrateCalendar();
  _dbDataProvider.SetStartedLevels(started);
  _dbDataProvider.SetDCCompletedLevels(completed);
  _dbDataProvider.SetStatistics(statistics, true);
  AfterCommit([this, count = static_cast<int>(completed.size())] {
    _levelUsedInfo.try_emplace(CurrentMode);
    _services.Store.SetValue(base::KeyValueConsts::DcLevelUsedKey, _levelUsedInfo);
    daily::SudokuDcLevelLocker::SetMigrated(_services.Store, _lockedLevels);
    _services.GameProfile.SetTotalFinishedDcLevels(count);
  });
}

void Ios::MigrateCalendar() {
  for (const DcLevelDTO& old : _dcLevelsOld) {
    const auto month = std::ranges::find_if(_dcMonthsDto, [&](const DcMonthDTO& each) {
      return each.year == old.year && each.month == old.month;
    });
    if (month != _dcMonthsDto.end() && month->days >= old.day && std::ssize(month->data) >= old.day &&
        month->data[static_cast<std::size_t>(old.day - 1)] == '1')
      FillDcFromLevelProgress(_migratedDcData, DateOf(old), 1);
    AddedLockedLevelsDC(old);
  }
}

void Ios::MigrateExcludedLevels() {
  std::vector<ExcludedLevelDTO> rows;
  for (const CompletedGameDTO& game : _completedOld[GameType::Default])
    rows.push_back(IosLevel(GameType::Default, game.lid, game.difficulty));
  for (const StartedGameDTO& game : _startedOld) {
    const ExcludedLevelDTO level = IosLevel(GameType::Default, game.lid, game.difficulty);
    if (game.type == DbDataConvertersIos::OldDefaultGameType && level != _savedLevel) rows.push_back(level);
  }
  _completedOld.clear();
  _dbDataProvider.SetExcludedLevels(rows);
}

// Imports started levels, except those that are still in progress. Levels in progress get their row when they
// end.
void Ios::MigrateStartedLevels() {
  std::vector<StartedLevelDTO> rows;
  for (const StartedGameDTO& game : std::exchange(_startedOld, {}))
    rows.push_back({{_nextStartedId++, game.lid, static_cast<base::GameMode>(game.mode),
                     DbDataConvertersIos::GameType(game.type), GameDifficulty(game.difficulty)},
                    game.tl});
  for (const ExcludedLevelDTO& level : _levelInProgress)
    RemoveLast(rows, [&](const StartedLevelDTO& row) {
      return row.level_id == level.level_id && row.game_type == level.game_type &&
             row.difficulty == level.difficulty;
    });
  _dbDataProvider.SetStartedLevels(rows);
}

}  // namespace migration
