// Calculates statistics from the levels in the database. This is the base class of the statistics for
// ordinary levels and for daily challenges, which use different tables.
#pragma once

#include <string>
#include <string_view>

#include "core/saves/db_provider.h"
#include "features/statistics/rules/statistics_data.h"

namespace statistics {

class DatabaseStatisticsProvider : public IStatisticsProvider, public IStatisticsDataProvider {
 public:
  // Deletes the statistics, but keeps saved games.
  void ClearStatistics(base::GameMode mode, base::LevelDifficulty difficulty) final;
  bool IsCommonStatisticsExists(base::GameMode mode, base::LevelDifficulty difficulty,
                                const DateRange& range) const final;
  std::optional<StatisticsData> GetData(base::GameMode mode, base::LevelDifficulty difficulty,
                                        const DateRange& range) const override;

 protected:
  // The tables of one game type. Each part replaces the placeholder of the same name in the SQL statements,
  // for example "{winsTable}". The conditions can use the parameters @game_type, @mode and @difficulty.
  struct SqlParts {
    std::string_view levelCondition;   // for the rows of started_levels
    std::string_view winsTable;        // the won levels
    std::string_view resultsTable;     // the times, scores and mistakes of the won levels
    std::string_view savedGamesTable;  // can be a join of several tables
    std::string_view savedGamesCondition;
  };

  // Runs several statements with the same parameters in one transaction.
  class Query {
   public:
    Query(core::DbCommand& command, base::GameType gameType, base::GameMode mode,
          base::LevelDifficulty difficulty, const DateRange& range);
    // The statement can use @game_type, @mode, @difficulty, @from and @to. The last two are in Unix seconds.
    std::vector<core::DbRow> Run(const std::string& sql) const;
    // The statement must return one row with the column `games`.
    int Count(const std::string& sql) const;

   private:
    core::DbCommand& _command;
    base::GameType _gameType;
    base::GameMode _mode;
    base::LevelDifficulty _difficulty;
    std::int64_t _fromTimestamp;
    std::int64_t _toTimestamp;
  };

  DatabaseStatisticsProvider(core::DbProvider& database, base::GameType gameType, SqlParts sqlParts)
      : _database(database), _gameType(gameType), _sqlParts(sqlParts) {}
  core::DbProvider& Database() const { return _database; }

 private:
  std::string BuildSql(std::string_view pattern) const;
  int CountSavedGames(const Query& query) const;
  static void AddWinFigures(const core::DbRow& wins, StatisticsData& data);

  core::DbProvider& _database;
  base::GameType _gameType;
  SqlParts _sqlParts;
};

}  // namespace statistics
