#include "game/levels/save_reencoding.h"

#include <set>

#include "base/number_text.h"
#include "base/terms/constants.h"
#include "base/text.h"
#include "base/time_utils.h"
#include "game/levels/legacy_progress.h"
#include "game/levels/save_database.h"

namespace game {

namespace {
using ResaveFlags = serialization::MigrationProgressSerializableData;
using ResaveSource = core::HandleError::SourceType;

// A database table with saved games. `key`, `extra` and `config` are the names of columns. The puzzle in the
// column `config` and the progress in the column "data" are converted to the current format.
struct ResavedTable {
  std::string_view name;
  std::string_view columns;
  std::string_view key, extra, config;
  bool ResaveFlags::*isDone;
  ResaveSource source;
};

constexpr ResavedTable ResavedTables[]{
    {"dc_saved_progress",
     "id INTEGER PRIMARY KEY AUTOINCREMENT, date TEXT NOT NULL, config BLOB NOT NULL, data BLOB, "
     "time_unix INTEGER NOT NULL DEFAULT (strftime('%s', 'now'))",
     "date", "time_unix", "config", &ResaveFlags::IsDcMigrated, ResaveSource::dcSavedProgressMigration},
    {"liveops_saved_progress",
     "id INTEGER PRIMARY KEY AUTOINCREMENT, event_id INTEGER NOT NULL, level_id INTEGER NOT NULL, "
     "config BLOB NOT NULL, data BLOB NOT NULL",
     "event_id", "level_id", "config", &ResaveFlags::IsLoMigrated, ResaveSource::loSavedProgressMigration},
    {"saved_progress",
     "excluded_id INTEGER PRIMARY KEY AUTOINCREMENT REFERENCES excluded_levels (id) ON DELETE CASCADE "
     "ON UPDATE CASCADE, data BLOB NOT NULL, level BLOB NOT NULL, "
     "time_unix INTEGER NOT NULL DEFAULT (strftime('%s', 'now'))",
     "excluded_id", "time_unix", "level", &ResaveFlags::IsCoreMigrated,
     ResaveSource::savedProgressMigration}};

struct ResavedRow {
  std::int64_t key = 0;
  std::string extra;
  std::optional<base::Bytes> config, data;
};

void ConvertLegacyGame(ResavedRow& row) {
  LevelProgress game{.Level = ReadLegacyConfig(*row.config)};
  if (!game.Level) throw std::runtime_error("a puzzle can't be read");
  const bool isPuzzleOnly = !row.data;
  if (!isPuzzleOnly) game.Data = ReadLegacyData(game.Level->Mode, *row.data);
  const auto error = isPuzzleOnly ? FindError(*game.Level) : FixProgressIfNeed(game);
  if (error) throw std::runtime_error(*error);
  row.config = LevelProgressSerializer::SerializeLevelConfig(*game.Level).value();
  if (!isPuzzleOnly) row.data = LevelProgressSerializer::SerializeLevelData(*game.Data).value();
}

ResavedRow ConvertRow(const ResavedTable& table, const core::DbRow& row) {
  ResavedRow converted{.key = row.Integer(table.key),
                       .extra = row.Text(table.extra),
                       .config = row.Blob(table.config),
                       .data = std::nullopt};
  if (table.extra == "time_unix" && !base::ParseNumber<std::int64_t>(converted.extra))
    throw std::runtime_error("a time is no number");
  if (!row.IsNull("data")) converted.data = row.Blob("data");
  const bool isLegacyGame = row.Integer("serializer") != CurrentSerializer;
  if (isLegacyGame) ConvertLegacyGame(converted);
  return converted;
}

// Returns std::nullopt if the row has no valid date.
std::optional<ResavedRow> ConvertDailyRow(const ResavedTable& table, const core::DbRow& row) {
  const auto timestamp = base::ParseNumber<std::int64_t>(row.Text("date"));
  if (!timestamp) return std::nullopt;
  ResavedRow converted = ConvertRow(table, row);
  converted.key = base::ToUnixTimestamp(base::DayOfTimestamp(*timestamp));
  return converted;
}

std::vector<ResavedRow> ReadForResaving(core::DbCommand& command, const ResavedTable& table) {
  const bool isDailyTable = table.key == "date";
  std::vector<ResavedRow> rows;
  std::set<std::int64_t> days;
  for (const core::DbRow& row : command.Select("SELECT * FROM " + std::string(table.name))) {
    if (!isDailyTable) {
      rows.push_back(ConvertRow(table, row));
      continue;
    }
    std::optional<ResavedRow> dailyRow = ConvertDailyRow(table, row);
    if (!dailyRow) continue;
    const bool isFirstGameOfDay = days.insert(dailyRow->key).second;
    if (!isFirstGameOfDay) throw std::runtime_error("a day has two games");
    rows.push_back(*std::move(dailyRow));
  }
  return rows;
}

// The steps of a conversion. If one fails, its number is reported to analytics.
enum ResaveStep {
  ReadOldRows = 0,
  CreateNewTable = 1,
  RenameOldTable = 2,
  CopyRows = 3,
  RenameNewTable = 4,
  CommitTransaction = 5
};

void ResaveTable(core::DbCommand& command, const ResavedTable& table, ResaveStep& currentStep) {
  currentStep = ReadOldRows;
  const std::vector<ResavedRow> rows = ReadForResaving(command, table);
  if (rows.empty()) return;
  const std::string name(table.name);
  currentStep = CreateNewTable;
  command.Execute("CREATE TABLE " + name + "_new (" + std::string(table.columns) +
                  ", version TEXT DEFAULT NULL, serializer INTEGER DEFAULT NULL)");
  currentStep = RenameOldTable;
  command.Execute("ALTER TABLE " + name + " RENAME TO " + name + "_old");
  currentStep = CopyRows;
  const std::string insert = "INSERT INTO " + name + "_new (" + std::string(table.key) + ", " +
                             std::string(table.extra) + ", " + std::string(table.config) +
                             ", data, version, serializer) "
                             "VALUES (@key, @extra, @config, @data, @version, @serializer)";
  for (const ResavedRow& row : rows)
    command.Execute(insert, {{"@key", row.key},
                             {"@extra", row.extra},
                             {"@config", row.config},
                             {"@data", row.data},
                             {"@version", base::ModuleConstants::Version},
                             {"@serializer", CurrentSerializer}});
  currentStep = RenameNewTable;
  command.Execute("ALTER TABLE " + name + "_new RENAME TO " + name);
  currentStep = CommitTransaction;
}
}  // namespace

void TryResaveAllSaveProgress(core::DbProvider& database,
                              MigrationProgressSerializationController& progress) {
  for (const ResavedTable& table : ResavedTables) {
    const bool isAlreadyDone = progress.Get().*table.isDone;
    if (isAlreadyDone || !database.Initialized()) continue;
    ResaveStep currentStep = ReadOldRows;
    // Return a value, because DoTransactionCommand() then rethrows all exceptions, not only database errors.
    const auto resaveTable = [&](core::DbCommand& command) {
      ResaveTable(command, table, currentStep);
      return true;
    };
    try {
      database.DoTransactionCommand(resaveTable, "TryResaveAllSaveProgress");
    } catch (const std::exception& exception) {
      core::ErrorHandler::Send(
          {core::HandleError::ModuleType::game, table.source, core::HandleError::ReasonType::database_error,
           base::Format("Step {0}: {1}", static_cast<int>(currentStep), exception.what())});
    }
    progress.Change([&](ResaveFlags& flags) { flags.*table.isDone = true; });
  }
}

}  // namespace game
