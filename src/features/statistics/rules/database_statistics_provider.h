// The figures that ordinary games and daily challenges have in common, from the tables of either.
#pragma once

#include <string>
#include <string_view>

#include "core/saves/db_provider.h"
#include "features/statistics/rules/statistics_data.h"

namespace statistics {

class DatabaseStatisticsProvider : public IStatisticsProvider, public IStatisticsDataProvider {
 public:
  // Games in progress stay.
  void ClearStatistics(base::GameMode mode, base::LevelDifficulty difficulty) final;
  bool IsCommonStatisticsExists(base::GameMode mode, base::LevelDifficulty difficulty,
                                const DateRange& range) const final;
  std::optional<StatisticsData> GetData(base::GameMode mode, base::LevelDifficulty difficulty,
                                        const DateRange& range) const final;

 protected:
  // Pieces of SQL. The conditions may name @mode and @difficulty.
  struct Tables {
    std::string_view isOfKind;    // a condition on a row of started_levels
    std::string_view completed;   // the table of wins
    std::string_view results;     // that of their times, scores and mistakes
    std::string_view inProgress;  // what to select saved games from, with its own condition
  };

  // One question within a transaction.
  class Query {
   public:
    Query(core::DbCommand& command, base::GameMode mode, base::LevelDifficulty difficulty,
          const DateRange& range);
    // The statement may name @mode, @difficulty, and @from and @to, which are Unix seconds.
    std::vector<core::DbRow> Select(const std::string& sql) const;
    int Count(const std::string& sql) const;  // of a statement whose one row has the column `games`
    bool IsOfAllTime() const;

   private:
    core::DbCommand& _command;
    base::GameMode _mode;
    base::LevelDifficulty _difficulty;
    std::int64_t _from;
    std::int64_t _to;
  };

  DatabaseStatisticsProvider(core::DbProvider& database, Tables tables)
      : _database(database), _tables(tables) {}
  virtual void AddOwnFigures(const Query& /*query*/, StatisticsData& /*data*/) const {}
  core::DbProvider& Database() const { return _database; }

 private:
  // With {0} to {3} filled by the pieces of Tables.
  std::string Sql(std::string_view pattern) const;
  int CountInProgress(const Query& query) const;
  static void AddWins(const core::DbRow& wins, StatisticsData& data);

  core::DbProvider& _database;
  Tables _tables;
};

}  // namespace statistics
