/*
 * Builds the inserts that the saving classes share, dates rows by the game's clock and sends
 * database failures to the error handler. The inserts run on the caller's command, so they belong
 * to the transaction that the caller has opened.
 */
#include "game/levels/saves/base_save_manager.h"

#include "base/runtime.h"
#include "base/text.h"
#include "base/time_utils.h"
#include "core/reports/error_handler.h"

namespace game {

std::int64_t InsertRow(core::DbCommand& command, std::string_view table, core::DbCommand::Parameters values) {
  std::string columns;
  std::string placeholders;
  for (const core::DbParameter& value : values) {
    // Chosen before anything is appended, so both lists get the same separator. "@id" and "@score"
    // give "id, score" and "@id, @score". Only the values are bound, while the table and the names
    // become SQL text.
    const std::string_view separator = columns.empty() ? "" : ", ";
    columns.append(separator).append(value.name + 1);  // without the "@"
    placeholders.append(separator).append(value.name);
  }
  command.Execute(base::Format("INSERT INTO {0} ({1}) VALUES ({2})", table, columns, placeholders), values);
  // Read directly after the insert, because another insert would change it.
  return command.LastInsertRowId();
}

std::int64_t BaseSaveManager::Now() {
  return base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow());
}

std::int64_t BaseSaveManager::InsertStartedLevel(core::DbCommand& command, const LevelConfig& config,
                                                 base::GameType gameType) {
  return InsertRow(command, "started_levels",
                   {{"@level_id", config.LevelId},
                    {"@difficulty", config.Difficulty},
                    {"@mode", config.Mode},
                    {"@game_type", gameType},
                    {"@time_unix", Now()}});
}

void BaseSaveManager::ReportDatabaseError(std::string_view operationName, std::string_view failure) {
  using core::HandleError;
  core::ErrorHandler::Send({HandleError::ModuleType::game, HandleError::SourceType::gameLogic,
                            HandleError::ReasonType::database_error,
                            std::string(operationName) + ": " + std::string(failure)});
}

}  // namespace game
