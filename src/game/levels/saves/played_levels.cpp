#include "game/levels/saves/played_levels.h"

#include "base/time_utils.h"

namespace game {

using base::GameMode;
using base::GameType;
using base::LevelDifficulty;
using core::DbCommand;

// --- started and completed levels

void CommonSaveManager::AddStartedLevel(const LevelConfig& config, GameType gameType) {
  RunInTransaction("AddStartedLevel",
                   [&](DbCommand& command) { InsertStartedLevel(command, config, gameType); });
}

void CommonSaveManager::RemoveLastStartedLevel(int levelId, GameType gameType) {
  RunInTransaction("RemoveLastStartedLevel", [&](DbCommand& command) {
    command.Execute(
        "DELETE FROM started_levels WHERE id = "
        "(SELECT MAX(id) FROM started_levels WHERE level_id = @level_id AND game_type = @game_type)",
        {{"@level_id", levelId}, {"@game_type", gameType}});
  });
}

// Adds a row with the same id to each of the tables "started_levels", "completed_levels" and "statistics".
void CommonSaveManager::AddCompletedLevel(const BoardModel& model) {
  const LevelConfig& config = model.Config();
  const LevelStatistics& statistics = model.Data().Statistics;
  RunInTransaction("AddCompletedLevel", [&](DbCommand& command) {
    const std::int64_t id = InsertStartedLevel(command, config, GameType::Default);
    InsertRow(command, "completed_levels", {{"@id", id}, {"@time_unix", Now()}});
    InsertRow(command, "statistics",
              {{"@id", id},
               {"@time_played", statistics.TimePlayed},
               {"@score", statistics.Score},
               {"@mistakes", statistics.Mistakes}});
  });
}

std::optional<LevelDifficulty> CommonSaveManager::TryGetLastSavedDifficulty(GameMode mode) {
  return RunInTransaction(
      "TryGetLastSavedDifficulty", [&](DbCommand& command) -> std::optional<LevelDifficulty> {
        const auto rows = command.Select(
            "SELECT difficulty FROM excluded_levels "
            "WHERE mode = @mode AND id IN (SELECT excluded_id FROM saved_progress) ORDER BY id DESC LIMIT 1",
            {{"@mode", mode}});
        if (rows.empty()) return {};
        return static_cast<LevelDifficulty>(rows[0].Integer("difficulty"));
      });
}

void CommonSaveManager::ClearAllData() {
  RunInTransaction("ClearAllData", [](DbCommand& command) {
    for (const char* sql : {"DELETE FROM excluded_levels", "DELETE FROM started_levels",
                            "DELETE FROM dc_saved_progress", "DELETE FROM liveops_saved_progress"})
      command.Execute(sql);
  });
}

int CommonSaveManager::CountStartedLevels(GameMode mode, LevelDifficulty difficulty,
                                          base::DateTime since) const {
  return RunInTransaction("CountStartedLevels", [&](DbCommand& command) {
    const auto rows = command.Select(
        "SELECT COUNT(*) AS levels FROM started_levels "
        "WHERE mode = @mode AND difficulty = @difficulty AND game_type = @game_type AND time_unix >= @since",
        {{"@mode", mode},
         {"@difficulty", difficulty},
         {"@game_type", GameType::Default},
         {"@since", base::ToUnixTimestamp(since)}});
    return static_cast<int>(rows[0].Integer("levels"));
  });
}

std::map<LevelDifficulty, int> CommonSaveManager::CountCompletedLevels(std::int64_t from,
                                                                       std::int64_t to) const {
  return RunInTransaction("CountCompletedLevels", [&](DbCommand& command) {
    std::map<LevelDifficulty, int> counts;
    for (const core::DbRow& row :
         command.Select("SELECT difficulty, COUNT(*) AS levels FROM completed_levels AS won JOIN "
                        "started_levels USING (id) "
                        "WHERE won.time_unix >= @from AND won.time_unix < @to GROUP BY difficulty",
                        {{"@from", from}, {"@to", to}}))
      counts[static_cast<LevelDifficulty>(row.Integer("difficulty"))] =
          static_cast<int>(row.Integer("levels"));
    return counts;
  });
}

// --- levels that the player has already played

std::vector<int> ExcludedLevelSaveManager::GetExcludedLevels(GameMode mode, LevelDifficulty difficulty,
                                                             GameType gameType) {
  return RunInTransaction("GetExcludedLevels", [&](DbCommand& command) {
    std::vector<int> levels;
    for (const core::DbRow& row :
         command.Select("SELECT level_id FROM excluded_levels "
                        "WHERE mode = @mode AND game_type = @game_type AND difficulty = @difficulty",
                        {{"@mode", mode}, {"@game_type", gameType}, {"@difficulty", difficulty}}))
      levels.push_back(static_cast<int>(row.Integer("level_id")));
    return levels;
  });
}

void ExcludedLevelSaveManager::AddExcludedLevel(const LevelConfig& config, GameType gameType) {
  RunInTransaction("AddExcludedLevel", [&](DbCommand& command) {
    InsertRow(command, "excluded_levels",
              {{"@level_id", config.LevelId},
               {"@mode", config.Mode},
               {"@game_type", gameType},
               {"@difficulty", config.Difficulty}});
  });
}

void ExcludedLevelSaveManager::ResetExcludedLevels(GameMode mode, LevelDifficulty difficulty,
                                                   GameType gameType) {
  RunInTransaction("ResetExcludedLevels", [&](DbCommand& command) {
    command.Execute(
        "DELETE FROM excluded_levels "
        "WHERE mode = @mode AND game_type = @game_type AND difficulty = @difficulty "
        "AND id NOT IN (SELECT excluded_id FROM saved_progress)",
        {{"@mode", mode}, {"@game_type", gameType}, {"@difficulty", difficulty}});
  });
}

}  // namespace game
