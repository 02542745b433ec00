/*
 * Converts lists of old games into database rows and side data, without touching a database
 * itself. ConvertLevel maps mode, type and difficulty, and the list functions build on it. Event
 * and daily levels are also marked as used in the next level ids.
 */
#include "features/migration/android/levels.h"

#include "features/migration/saves/old_dates.h"

namespace migration {

namespace {
StatisticDTO ConvertStatistic(const SudokuGameDTO& game) {
  return {game.id, static_cast<float>(game.time / 1000), game.score, game.mistakesCountAll};
}
}  // namespace

std::int64_t ToUnixSeconds(std::int64_t milliseconds) {
  // The division drops the milliseconds, so 1999 gives 1.
  return std::clamp<std::int64_t>(milliseconds / 1000, -62'135'596'800, 253'402'300'799);
}

ExcludedLevelDTO ConvertLevel(const SudokuGameDTO& game) {
  namespace Convert = DbDataConvertersAndroid;
  return {game.id, game.levelId, Convert::GameMode(game.type), Convert::GameType(game.dcDate, game.seasonId),
          Convert::GameComplexity(game.complexity)};
}

std::vector<StartedLevelDTO> ConvertStartedLevels(OldAndroidGames games) {
  std::vector<StartedLevelDTO> rows;
  for (const SudokuGameDTO* game : games)
    rows.push_back({ConvertLevel(*game), ToUnixSeconds(game->lastPlayed)});
  return rows;
}

WonLevels ConvertWonLevels(OldAndroidGames games) {
  WonLevels won;
  for (const SudokuGameDTO* game : games) {
    const ExcludedLevelDTO level = ConvertLevel(*game);
    const bool isEventLevel = game->seasonId >= 1;
    // Event levels mark their id as used and leave no row, statistic or win.
    if (isEventLevel) {
      MarkLevelAsUsed(won.NextEventLevelIds, level);
      continue;
    }
    won.Rows.push_back({game->id, ToUnixSeconds(game->lastPlayed)});
    won.Statistics.push_back(ConvertStatistic(*game));
    ++won.WinsByDifficulty[level.difficulty];
  }
  using enum base::LevelDifficulty;
  for (const auto difficultyThatUnlocksNothing : {Fast, Giant, Undefined})
    won.WinsByDifficulty.erase(difficultyThatUnlocksNothing);
  return won;
}

DailyLevels ConvertDailyLevels(OldAndroidGames games) {
  DailyLevels levels;
  for (const SudokuGameDTO* game : games) {
    const ExcludedLevelDTO level = ConvertLevel(*game);
    // Dereferencing dcDate requires that the list holds daily challenges alone.
    const auto day = ParseOldDate(*game->dcDate, '-');
    const base::DateTime unknownDay;
    levels.LevelsByDay[day.value_or(unknownDay)] = {level.mode, level.difficulty, level.level_id};
    MarkLevelAsUsed(levels.NextIds, level);
    const bool isWon = game->state == "COMPLETED";
    // Unfinished days have already kept their level and marked its id as used above; the rest is
    // for wins.
    if (!isWon) continue;
    if (!day) levels.InvalidDays.push_back(*game->dcDate);
    const std::int64_t winTime = ToUnixSeconds(game->lastPlayed);
    // A win with an unreadable day still counts and uses the time of the win as its day.
    levels.Won.push_back({game->id, winTime, day ? GetLocalMidnight(*day) : winTime});
    levels.Statistics.push_back(ConvertStatistic(*game));
  }
  return levels;
}

}  // namespace migration
