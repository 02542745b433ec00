/*
 * Builds SQL from shared patterns and turns the resulting rows into StatisticsData. A subclass
 * supplies its tables and conditions as SqlParts, BuildSql puts them into a pattern, and Query
 * runs the result with the parameters of one page and period. GetData, IsCommonStatisticsExists
 * and ClearStatistics each do their statements inside one transaction, so the figures of one call
 * belong together. Win streaks are calculated in C++ from a string of outcomes, the other win
 * figures by SQLite.
 */
#include "features/statistics/rules/database_statistics_provider.h"

#include <algorithm>
#include <limits>

#include "base/text.h"
#include "base/time_utils.h"

namespace statistics {

using base::GameMode;
using base::LevelDifficulty;
using core::DbCommand;

namespace {
constexpr std::string_view DatabaseSender = "StatisticsProvider";

// EXISTS yields 0 or 1 and can stop at the first matching row. The alias `games` lets Query::Count
// read the result like a real count.
constexpr std::string_view AnyEndedSql =
    "SELECT EXISTS (SELECT 1 FROM started_levels "
    "WHERE {levelCondition} AND time_unix >= @from AND time_unix < @to) AS games";
// A saved game has not ended, so it is counted apart from the outcomes and added to them in
// GetData.
constexpr std::string_view InProgressSql =
    "SELECT COUNT(*) AS games FROM {savedGamesTable} "
    "WHERE {savedGamesCondition} AND time_unix >= @from AND time_unix < @to";
// Ignore playing times of 0, which mean that the time is unknown.
constexpr std::string_view WinFigures =
    "COUNT(won.id) AS games, SUM(mistakes = 0) AS flawless, MAX(score) AS best_score, "
    "AVG(score) AS average_score, MIN(nullif(time_played, 0)) AS best_time, "
    "AVG(nullif(time_played, 0)) AS average_time";
// CROSS JOIN makes SQLite read the tables in this order, which is faster.
constexpr std::string_view WinsSql =
    "SELECT {winFigures} FROM {winsTable} AS won "
    "CROSS JOIN started_levels USING (id) LEFT JOIN {resultsTable} USING (id) "
    "WHERE {levelCondition} AND won.time_unix >= @from AND won.time_unix < @to";
// Returns one string with a letter for each level that has ended, newest first: 'w' for a win, 'l' for a
// loss. This is much faster than one row per level.
constexpr std::string_view OutcomesSql =
    "SELECT group_concat(outcome, '') AS outcomes FROM ("
    "SELECT iif(won.id IS NULL, 'l', 'w') AS outcome "
    "FROM started_levels AS game LEFT JOIN {winsTable} AS won USING (id) "
    "WHERE {levelCondition} AND game.time_unix >= @from AND game.time_unix < @to "
    "ORDER BY game.time_unix DESC, game.id DESC)";
// Used for "All time" instead of WinsSql and OutcomesSql. A single statement is faster, because both would
// read every level.
constexpr std::string_view AllTimeSql =
    "SELECT {winFigures}, group_concat(iif(won.id IS NULL, 'l', 'w'), '') AS outcomes FROM ("
    "SELECT won.id AS id, mistakes, score, time_played "
    "FROM started_levels AS game LEFT JOIN {winsTable} AS won USING (id) "
    "LEFT JOIN {resultsTable} AS result ON result.id = won.id "
    "WHERE {levelCondition} ORDER BY game.time_unix DESC, game.id DESC) AS won";
// Keep this order, because the first two statements need the rows that the last one deletes.
constexpr std::string_view ClearingSql[] = {
    "DELETE FROM {resultsTable} WHERE id IN (SELECT id FROM started_levels WHERE {levelCondition})",
    "DELETE FROM {winsTable} WHERE id IN (SELECT id FROM started_levels WHERE {levelCondition})",
    "DELETE FROM started_levels WHERE {levelCondition}",
};

// Walks once through the letters and resets the running streak at each loss. For "wwlwww" the
// current streak is 2, the wins before the first 'l', and the best streak is 3. An empty string
// gives 0 for both.
void AddWinStreaks(std::string_view outcomesNewestFirst, StatisticsData& data) {
  constexpr char Win = 'w';
  constexpr char Loss = 'l';
  int bestStreak = 0;
  int streak = 0;
  for (const char outcome : outcomesNewestFirst) {
    streak = outcome == Win ? streak + 1 : 0;
    bestStreak = std::max(bestStreak, streak);
  }
  // Without a loss, find returns npos, so the minimum falls back to the length: "www" gives a
  // current streak of 3.
  const std::size_t winsSinceLastLoss = std::min(outcomesNewestFirst.find(Loss), outcomesNewestFirst.size());
  data.CurrentWinStreak = static_cast<int>(winsSinceLastLoss);
  data.BestWinStreak = bestStreak;
}
}  // namespace

// A missing limit becomes the smallest or largest 64-bit value, so the same `>= @from AND < @to`
// conditions also work for open periods. The object keeps a reference to the command and must not
// outlive the transaction callback that received it.
DatabaseStatisticsProvider::Query::Query(DbCommand& command, base::GameType gameType, GameMode mode,
                                         LevelDifficulty difficulty, const DateRange& range)
    : _command(command),
      _gameType(gameType),
      _mode(mode),
      _difficulty(difficulty),
      _fromTimestamp(range.From ? base::ToUnixTimestamp(*range.From)
                                : std::numeric_limits<std::int64_t>::min()),
      _toTimestamp(range.To ? base::ToUnixTimestamp(*range.To) : std::numeric_limits<std::int64_t>::max()) {}

// SQLite rejects parameters that don't occur in the statement, so the unused table `asked` contains all of
// them.
std::vector<core::DbRow> DatabaseStatisticsProvider::Query::Run(const std::string& sql) const {
  // SQLite accepts a WITH clause before DELETE as well as SELECT, so the clearing statements can
  // run through here too. The prefix has to name each parameter bound below: AllTimeSql, for
  // example, uses neither @from nor @to itself.
  return _command.Select("WITH asked AS (VALUES (@game_type, @mode, @difficulty, @from, @to)) " + sql,
                         {{"@game_type", _gameType},
                          {"@mode", _mode},
                          {"@difficulty", _difficulty},
                          {"@from", _fromTimestamp},
                          {"@to", _toTimestamp}});
}

// COUNT without GROUP BY and SELECT EXISTS return one row even when nothing matches, so at(0)
// finds a row for them. A statement that can return no rows would make it throw std::out_of_range.
int DatabaseStatisticsProvider::Query::Count(const std::string& sql) const {
  return static_cast<int>(Run(sql).at(0).Integer("games"));
}

// Replaces the placeholders one after another, so a later replacement also sees text inserted by
// an earlier one. The parts become SQL source and are not bound as values, so they have to be
// constant fragments; anything variable belongs in the parameters of Query.
std::string DatabaseStatisticsProvider::BuildSql(std::string_view pattern) const {
  const std::pair<std::string_view, std::string_view> replacements[]{
      {"{winFigures}", WinFigures},
      {"{levelCondition}", _sqlParts.levelCondition},
      {"{winsTable}", _sqlParts.winsTable},
      {"{resultsTable}", _sqlParts.resultsTable},
      {"{savedGamesTable}", _sqlParts.savedGamesTable},
      {"{savedGamesCondition}", _sqlParts.savedGamesCondition}};
  std::string sql(pattern);
  for (const auto& [placeholder, text] : replacements) sql = base::Replace(std::move(sql), placeholder, text);
  return sql;
}

int DatabaseStatisticsProvider::CountSavedGames(const Query& query) const {
  return query.Count(BuildSql(InProgressSql));
}

// Expects a row with the columns of WinFigures. COUNT(won.id) skips NULL, so the lost levels that
// AllTimeSql also reads don't count as wins.
void DatabaseStatisticsProvider::AddWinFigures(const core::DbRow& wins, StatisticsData& data) {
  data.GamesWon = static_cast<int>(wins.Integer("games"));
  data.WinsWithNoMistakes = static_cast<int>(wins.Integer("flawless"));
  // MAX over no scores is NULL. Returning here leaves scores and times at std::nullopt, which the
  // page shows as a dash, not as 0.
  if (wins.IsNull("best_score")) return;
  data.BestScore = static_cast<int>(wins.Integer("best_score"));
  data.AverageScore = base::RoundToInt(static_cast<float>(wins.Real("average_score")));
  // The best time is NULL if the playing time of every win is unknown. The scores set above stay.
  if (wins.IsNull("best_time")) return;
  data.BestTime = static_cast<float>(wins.Real("best_time"));
  data.AverageTime = static_cast<float>(wins.Real("average_time"));
}

std::optional<StatisticsData> DatabaseStatisticsProvider::GetData(GameMode mode, LevelDifficulty difficulty,
                                                                  const DateRange& range) const {
  // Only a range with neither limit equals DateRange(). AllTimeSql has no time condition, so it
  // must not be used for a range with even one limit.
  const bool coversAllTime = range == DateRange();
  const auto readData = [&](DbCommand& command) -> std::optional<StatisticsData> {
    const Query query(command, _gameType, mode, difficulty, range);
    const core::DbRow levels = query.Run(BuildSql(coversAllTime ? AllTimeSql : OutcomesSql)).at(0);
    const std::string outcomes = levels.Text("outcomes");  // one letter for each ended level
    const int endedLevels = static_cast<int>(outcomes.size());
    // For example, the outcomes "wlw" and one saved game make 4 started games. In the all-time
    // case that gives 2 wins and a win rate of 0.5.
    StatisticsData data{.LevelDifficulty = difficulty, .GamesStarted = endedLevels + CountSavedGames(query)};
    // Besides reporting that there is nothing to show, this prevents a division by zero in the win
    // rate below.
    if (data.GamesStarted == 0) return std::nullopt;
    // The all-time row already contains the win figures, so only a limited period needs a second
    // statement.
    const core::DbRow wins = coversAllTime ? levels : query.Run(BuildSql(WinsSql)).at(0);
    AddWinFigures(wins, data);
    data.WinRate = static_cast<float>(static_cast<double>(data.GamesWon) / data.GamesStarted);
    AddWinStreaks(outcomes, data);
    return data;
  };
  return _database.DoTransactionCommand(readData, DatabaseSender);
}

// Uses the same conditions as the started games in GetData, but doesn't read every level. The
// saved games are only counted if no level has ended.
bool DatabaseStatisticsProvider::IsCommonStatisticsExists(GameMode mode, LevelDifficulty difficulty,
                                                          const DateRange& range) const {
  const auto readData = [&](DbCommand& command) {
    const Query query(command, _gameType, mode, difficulty, range);
    return query.Count(BuildSql(AnyEndedSql)) > 0 || CountSavedGames(query) > 0;
  };
  return _database.DoTransactionCommand(readData, DatabaseSender);
}

// Deletes for all time, since the clearing patterns have no time condition. If one of the
// statements throws, the exception also skips the Vacuum call.
void DatabaseStatisticsProvider::ClearStatistics(GameMode mode, LevelDifficulty difficulty) {
  const auto clearTables = [&](DbCommand& command) {
    const Query query(command, _gameType, mode, difficulty, {});
    for (const std::string_view pattern : ClearingSql) query.Run(BuildSql(pattern));
  };
  _database.DoTransactionCommand(clearTables, DatabaseSender);
  // SQLite can't run VACUUM inside a transaction, so this has to follow the deletion and not be
  // part of it.
  _database.Vacuum();
}

}  // namespace statistics
