#include "game/levels/saves/base_save_manager.h"

#include "base/runtime.h"
#include "base/time_utils.h"
#include "core/reports/error_handler.h"

namespace game {

std::int64_t BaseSaveManager::Now() {
  return base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow());
}

void BaseSaveManager::InsertStartedLevel(core::DbCommand& command, const LevelConfig& config,
                                         base::GameType gameType) {
  command.Execute(
      "INSERT INTO started_levels (level_id, difficulty, mode, game_type, time_unix) "
      "VALUES (@level_id, @difficulty, @mode, @game_type, @now)",
      {{"@level_id", config.LevelId},
       {"@difficulty", config.Difficulty},
       {"@mode", config.Mode},
       {"@game_type", gameType},
       {"@now", Now()}});
}

void BaseSaveManager::ReportDatabaseError(std::string_view operationName, std::string_view failure) {
  using core::HandleError;
  core::ErrorHandler::Send({HandleError::ModuleType::game, HandleError::SourceType::gameLogic,
                            HandleError::ReasonType::database_error,
                            std::string(operationName) + ": " + std::string(failure)});
}

}  // namespace game
