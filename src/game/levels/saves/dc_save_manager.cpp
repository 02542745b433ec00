/*
 * Saves, loads and deletes the unfinished games of daily challenges and records the wins. Saving
 * looks up the rows of the day and updates the data of a single row in the current format; in
 * other cases it replaces what it found with one new row. Loading goes through the same lookup and
 * picks the fullest game. Each public method does its database work in one transaction, so a
 * replaced row isn't lost if the insert after it fails.
 */
#include "game/levels/saves/dc_save_manager.h"

#include <algorithm>

#include "base/terms/constants.h"
#include "base/time_utils.h"
#include "game/levels/saves/saved_game_rows.h"

namespace game {

using core::DbCommand;
using core::DbRow;

namespace {
const SaveTable DaysTable{
    .Name = "dc_saved_progress", .KeyColumn = "id", .PuzzleColumn = "config", .IsDataOptional = true};

// Drops the time of day, so two moments of one day give the same timestamp within a time zone.
std::int64_t ToDayTimestamp(base::DateTime date) {
  return base::ToUnixTimestamp(date.Date().WithKind(base::DateKind::Local));
}

// Returns the ids of a day's saved games, newest first. Earlier versions could save several if the time zone
// changed.
std::vector<std::int64_t> FindRowsOfDay(DbCommand& command, base::DateTime date) {
  std::vector<std::int64_t> ids;
  // Reads the whole table and compares days here. A timestamp stored in another time zone can
  // differ from the one that ToDayTimestamp returns now, so a search for an equal number would
  // miss it.
  for (const DbRow& row :
       command.Select("SELECT id, CAST(date AS INTEGER) AS date FROM dc_saved_progress ORDER BY id DESC")) {
    const base::DateTime dayOfRow = base::DayOfTimestamp(row.Integer("date"));
    if (dayOfRow == date.Date()) ids.push_back(row.Integer("id"));
  }
  return ids;
}

// Returns how many cells have been filled since the level started.
std::ptrdiff_t CountFilledCells(const LevelProgress& game) {
  // A game without data counts as 0, so it loses to a game with at least one filled cell.
  if (!game.Data) return 0;
  // Zeros mark empty cells. With 50 zeros in the puzzle and 42 in the saved cells, the result is
  // 8.
  return std::ranges::count(game.Level->CellsVisibilityData, 0) - std::ranges::count(game.Data->Cells, 0);
}

bool DeleteRows(DbCommand& command, const std::vector<std::int64_t>& ids) {
  for (const std::int64_t id : ids)
    command.Execute("DELETE FROM dc_saved_progress WHERE id = @id", {{"@id", id}});
  // Tells whether there was anything to delete, not how many rows the database removed.
  return !ids.empty();
}

// Returns false without changing anything if the row is in the old format.
bool UpdateDataOfDay(DbCommand& command, std::int64_t rowId, const base::Bytes& data, std::int64_t now) {
  // SQL evaluates both assignments with the old values of the row, so the CASE still sees the data
  // from before this update. The time is therefore set when a row gets its first data and stays
  // the same in later saves.
  const auto updatedRowCount = command.Execute(
      "UPDATE dc_saved_progress SET data = @data, "
      "time_unix = CASE WHEN data IS NULL THEN @now ELSE time_unix END "
      "WHERE id = @id AND serializer = @serializer",
      {{"@data", data}, {"@now", now}, {"@id", rowId}, {"@serializer", CurrentSerializer}});
  return updatedRowCount > 0;
}

void InsertGameOfDay(DbCommand& command, base::DateTime date, const base::Bytes& config,
                     const base::Bytes& data, std::int64_t now) {
  InsertRow(command, "dc_saved_progress",
            {{"@date", ToDayTimestamp(date)},
             {"@config", config},
             {"@data", data},
             {"@time_unix", now},
             {"@version", base::ModuleConstants::Version},
             {"@serializer", CurrentSerializer}});
}
}  // namespace

void DcSaveManager::AddCompletedDcLevel(const BoardModel& model, base::DateTime date) {
  const LevelStatistics& statistics = model.Data().Statistics;
  RunInTransaction("AddCompletedDcLevel", [&](DbCommand& command) {
    // Must come first, because its id links the win and the statistics to the started level.
    const std::int64_t id = InsertStartedLevel(command, model.Config(), base::GameType::DailyChallenge);
    InsertRow(command, "dc_completed_levels",
              {{"@id", id}, {"@date_unix", ToDayTimestamp(date)}, {"@time_unix", Now()}});
    InsertRow(command, "dc_statistics",
              {{"@id", id},
               {"@time_played", statistics.TimePlayed},
               {"@score", statistics.Score},
               {"@mistakes", statistics.Mistakes}});
  });
}

// If the saved game is in the old format, replace its whole row instead of only the column "data". The column
// "serializer" states the format of the whole row.
void DcSaveManager::SaveDcLevelProgress(base::DateTime date, const BoardModel& model) {
  const auto data = LevelProgressSerializer::SerializeLevelData(model.Data());
  if (!data) return;
  RunInTransaction("SaveDcLevelProgress", [&](DbCommand& command) {
    const std::vector<std::int64_t> rowIds = FindRowsOfDay(command, date);
    // Two rows for a day skip the update, and both are then replaced by one.
    const bool isUpdated = rowIds.size() == 1 && UpdateDataOfDay(command, rowIds[0], *data, Now());
    if (isUpdated) return;
    const auto config = LevelProgressSerializer::SerializeLevelConfig(model.Config());
    // Checked before the deletion, so that the existing rows stay if the puzzle can't be
    // serialized.
    if (!config) return;
    DeleteRows(command, rowIds);
    InsertGameOfDay(command, date, *config, *data, Now());
  });
}

std::optional<LevelProgress> DcSaveManager::LoadDcLevelProgress(base::DateTime date) {
  return RunInTransaction("LoadDcLevelProgress", [&](DbCommand& command) {
    std::optional<LevelProgress> fullestGame;
    for (const std::int64_t id : FindRowsOfDay(command, date)) {
      auto game = RepairAndLoadFirstGame(
          command, DatabaseFile(), DaysTable,
          command.Select("SELECT id, config, data, version, serializer FROM dc_saved_progress WHERE id = @id",
                         {{"@id", id}}));
      if (!game) continue;
      // The rows come newest first, and only a larger count replaces the choice. If rows 9 and 7
      // both have 12 filled cells, row 9 stays.
      const bool isFullest = !fullestGame || CountFilledCells(*game) > CountFilledCells(*fullestGame);
      if (isFullest) fullestGame = std::move(game);
    }
    return fullestGame;
  });
}

bool DcSaveManager::ClearDcProgress(base::DateTime date) {
  return RunInTransaction("ClearDcProgress", [&](DbCommand& command) {
    return DeleteRows(command, FindRowsOfDay(command, date));
  });
}

}  // namespace game
