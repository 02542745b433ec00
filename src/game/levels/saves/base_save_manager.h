// Runs the database transactions of the classes that save levels. Database errors are reported, but not
// thrown. Functions that read data then return an empty result.
#pragma once

#include "core/saves/db_provider.h"
#include "game/core/level/level_config.h"

namespace game {

// Adds a row to the table and returns its id. Each value is named after its column, for example "@score".
std::int64_t InsertRow(core::DbCommand& command, std::string_view table, core::DbCommand::Parameters values);

class BaseSaveManager {
 public:
  explicit BaseSaveManager(core::DbProvider& database) : _database(database) {}

 protected:
  // Runs `function` in a transaction. If it fails, reports the error and returns an empty result.
  template <class Function>
  auto RunInTransaction(std::string_view operationName, Function function) const
      -> std::invoke_result_t<Function&, core::DbCommand&> {
    try {
      return _database.DoTransactionCommand(std::move(function), operationName);
    } catch (const std::exception& failure) {
      ReportDatabaseError(operationName, failure.what());
      return std::invoke_result_t<Function&, core::DbCommand&>();
    }
  }
  const base::Path& DatabaseFile() const { return _database.FilePath(); }
  // Returns the time of the game's clock. Don't use the database's clock, because it may differ.
  static std::int64_t Now();
  // Returns the id of the new row.
  static std::int64_t InsertStartedLevel(core::DbCommand& command, const LevelConfig& config,
                                         base::GameType gameType);

 private:
  static void ReportDatabaseError(std::string_view operationName, std::string_view failure);

  core::DbProvider& _database;
};

}  // namespace game
