/*
 * Saves, loads and deletes the unfinished games of event levels, which are found by the event and
 * the level together. Saving first tries to update the data of an existing row and falls back to
 * replacing the row. Loading hands the matching rows to the loader shared with the daily
 * challenges. Each public method uses one transaction, and after a database error the loading
 * returns no game and the deletions return false.
 */
#include "game/levels/saves/live_ops_save_manager.h"

#include "base/terms/constants.h"
#include "game/levels/saves/saved_game_rows.h"

namespace game {

using core::DbCommand;

namespace {
const SaveTable EventsTable{
    .Name = "liveops_saved_progress", .KeyColumn = "id", .PuzzleColumn = "config", .IsDataOptional = true};

// Returns false without changing anything if the level has no row in the current format.
bool UpdateDataOfEventLevel(DbCommand& command, int eventId, const std::string& levelId,
                            const base::Bytes& data) {
  const auto updatedRowCount = command.Execute(
      "UPDATE liveops_saved_progress SET data = @data "
      "WHERE event_id = @event AND level_id = @level AND serializer = @serializer",
      {{"@data", data}, {"@event", eventId}, {"@level", levelId}, {"@serializer", CurrentSerializer}});
  // The count is 0 both if there is no row and if the row is in another format. The caller treats
  // these cases alike and writes a whole new row.
  return updatedRowCount > 0;
}

void ReplaceGameOfEventLevel(DbCommand& command, int eventId, const std::string& levelId,
                             const base::Bytes& config, const base::Bytes& data) {
  // Without this, a row in an old format would remain next to the new one. It does nothing if the
  // level has no row.
  command.Execute("DELETE FROM liveops_saved_progress WHERE event_id = @event AND level_id = @level",
                  {{"@event", eventId}, {"@level", levelId}});
  InsertRow(command, "liveops_saved_progress",
            {{"@event_id", eventId},
             {"@level_id", levelId},
             {"@config", config},
             {"@data", data},
             {"@version", base::ModuleConstants::Version},
             {"@serializer", CurrentSerializer}});
}
}  // namespace

void LiveOpsSaveManager::SaveLiveOpsLevelProgress(int eventId, const BoardModel& model,
                                                  const std::string& levelId) {
  const auto data = LevelProgressSerializer::SerializeLevelData(model.Data());
  // Returns before the transaction, so the previous save stays if the data can't be serialized.
  if (!data) return;
  RunInTransaction("SaveLiveOpsLevelProgress", [&](DbCommand& command) {
    const bool isUpdated = UpdateDataOfEventLevel(command, eventId, levelId, *data);
    if (isUpdated) return;
    // The puzzle is needed only for a new row, because an update keeps the stored one. If it can't
    // be serialized, nothing is deleted.
    const auto config = LevelProgressSerializer::SerializeLevelConfig(model.Config());
    if (config) ReplaceGameOfEventLevel(command, eventId, levelId, *config, *data);
  });
}

std::optional<LevelProgress> LiveOpsSaveManager::LoadLiveOpsLevelProgress(int eventId,
                                                                          const std::string& levelId) {
  return RunInTransaction("LoadLiveOpsLevelProgress", [&](DbCommand& command) {
    return RepairAndLoadFirstGame(
        command, DatabaseFile(), EventsTable,
        command.Select("SELECT id, config, data, version, serializer FROM liveops_saved_progress "
                       "WHERE event_id = @event AND level_id = @level",
                       {{"@event", eventId}, {"@level", levelId}}));
  });
}

bool LiveOpsSaveManager::ClearLiveOpsProgress(int eventId) {
  return RunInTransaction("ClearLiveOpsProgress", [&](DbCommand& command) {
    // Deletes the games of all levels of the event and returns true if there was at least one.
    return command.Execute("DELETE FROM liveops_saved_progress WHERE event_id = @event",
                           {{"@event", eventId}}) > 0;
  });
}

bool LiveOpsSaveManager::ClearLiveOpsProgress(int eventId, const std::string& levelId) {
  return RunInTransaction("ClearLiveOpsProgress", [&](DbCommand& command) {
    // Games of other levels in the same event stay.
    return command.Execute("DELETE FROM liveops_saved_progress WHERE event_id = @event AND level_id = @level",
                           {{"@event", eventId}, {"@level", levelId}}) > 0;
  });
}

}  // namespace game
