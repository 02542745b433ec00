// The definition of the save database's tables. A new file is created with the same patches that update an
// old one, so each table is defined only once.
//
// The ids of started and excluded levels are never reused (AUTOINCREMENT), because rows in other tables refer
// to them, and may outlive the level.
#include "core/saves/db_schema.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <sqlite3.h>

#include <algorithm>

namespace core {

namespace {
constexpr std::string_view InitialTables = R"(
CREATE TABLE excluded_levels (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  level_id INTEGER NOT NULL,
  mode INTEGER NOT NULL,
  difficulty INTEGER NOT NULL);
CREATE TABLE started_levels (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  level_id INTEGER NOT NULL,
  difficulty INTEGER NOT NULL,
  mode INTEGER NOT NULL,
  time_unix INTEGER NOT NULL DEFAULT (strftime('%s', 'now')));
CREATE TABLE completed_levels (
  id INTEGER PRIMARY KEY,
  time_unix INTEGER NOT NULL DEFAULT (strftime('%s', 'now')));
CREATE TABLE statistics (
  id INTEGER PRIMARY KEY,
  time_played REAL NOT NULL,
  score INTEGER NOT NULL,
  mistakes INTEGER NOT NULL);
CREATE TABLE saved_progress (
  excluded_id INTEGER PRIMARY KEY AUTOINCREMENT
    REFERENCES excluded_levels (id) ON DELETE CASCADE ON UPDATE CASCADE,
  data BLOB NOT NULL,
  level BLOB NOT NULL,
  time_unix INTEGER NOT NULL DEFAULT (strftime('%s', 'now')));
PRAGMA user_version = 0;
)";

constexpr std::string_view AddDailyChallenge = R"(
CREATE TABLE dc_saved_progress (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  date TEXT NOT NULL,
  config BLOB NOT NULL,
  data BLOB,
  time_unix INTEGER NOT NULL DEFAULT (strftime('%s', 'now')));
CREATE TABLE dc_completed_levels (
  id INTEGER PRIMARY KEY,
  date_unix INTEGER NOT NULL,
  time_unix INTEGER NOT NULL DEFAULT (strftime('%s', 'now')));
CREATE TABLE dc_statistics (
  id INTEGER PRIMARY KEY,
  time_played REAL NOT NULL,
  score INTEGER NOT NULL,
  mistakes INTEGER NOT NULL);
PRAGMA user_version = 1;
)";

constexpr std::string_view AddCups = R"(
CREATE TABLE cups (receipt_time_unix INTEGER NOT NULL);
PRAGMA user_version = 2;
)";

constexpr std::string_view AddMedals = R"(
CREATE TABLE season_medal (
  receipt_time_unix INTEGER NOT NULL,
  seasonId INTEGER NOT NULL,
  medal TEXT NOT NULL);
PRAGMA user_version = 3;
)";

constexpr std::string_view AddEvents = R"(
CREATE TABLE liveops_saved_progress (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  event_id INTEGER NOT NULL,
  level_id INTEGER NOT NULL,
  config BLOB NOT NULL,
  data BLOB NOT NULL);
PRAGMA user_version = 4;
)";

constexpr std::string_view AddGameTypes = R"(
ALTER TABLE excluded_levels ADD COLUMN game_type INTEGER NOT NULL DEFAULT 0;
ALTER TABLE started_levels ADD COLUMN game_type INTEGER NOT NULL DEFAULT 0;
PRAGMA user_version = 5;
)";

constexpr std::string_view AddIndices = R"(
CREATE INDEX excluded_levels_by_level ON excluded_levels (level_id, mode, difficulty);
CREATE INDEX started_levels_by_kind ON started_levels (mode, game_type, difficulty, time_unix);
PRAGMA user_version = 6;
)";

constexpr std::string_view AddVersions = R"(
ALTER TABLE saved_progress ADD COLUMN version TEXT DEFAULT NULL;
ALTER TABLE dc_saved_progress ADD COLUMN version TEXT DEFAULT NULL;
ALTER TABLE liveops_saved_progress ADD COLUMN version TEXT DEFAULT NULL;
PRAGMA user_version = 7;
)";

constexpr std::string_view AddSerializers = R"(
ALTER TABLE saved_progress ADD COLUMN serializer INTEGER DEFAULT NULL;
ALTER TABLE dc_saved_progress ADD COLUMN serializer INTEGER DEFAULT NULL;
ALTER TABLE liveops_saved_progress ADD COLUMN serializer INTEGER DEFAULT NULL;
PRAGMA user_version = 8;
)";
}  // namespace

const DbSchema& GetSaveDatabaseSchema() {
  static const DbColumn Id{"id", "INTEGER"};
  static const DbSchema Schema{
      .tableCreationScript = InitialTables,
      .patches = {{1, AddDailyChallenge},
                  {2, AddCups},
                  {3, AddMedals},
                  {4, AddEvents},
                  {5, AddGameTypes},
                  {6, AddIndices},
                  {7, AddVersions},
                  {8, AddSerializers}},
      .version = 8,
      // Columns without a type may have any type, because earlier releases used different ones.
      .tables = {
          {"excluded_levels", {Id, {"level_id"}, {"mode"}, {"difficulty"}, {"game_type"}}},
          {"sqlite_sequence", {{"name"}, {"seq"}}},
          {"started_levels", {Id, {"level_id"}, {"difficulty"}, {"mode"}, {"time_unix"}, {"game_type"}}},
          {"completed_levels", {Id, {"time_unix"}}},
          {"statistics", {Id, {"time_played"}, {"score"}, {"mistakes"}}},
          {"saved_progress",
           {{"excluded_id", "INTEGER"}, {"data"}, {"level"}, {"time_unix"}, {"version"}, {"serializer"}}},
          {"dc_saved_progress",
           {Id, {"date", "TEXT"}, {"config"}, {"data"}, {"time_unix"}, {"version"}, {"serializer"}}},
          {"dc_completed_levels", {Id, {"date_unix"}, {"time_unix"}}},
          {"dc_statistics", {Id, {"time_played"}, {"score"}, {"mistakes"}}},
          {"cups", {{"receipt_time_unix"}}},
          {"season_medal", {{"receipt_time_unix"}, {"seasonId"}, {"medal"}}},
          {"liveops_saved_progress",
           {Id, {"event_id"}, {"level_id"}, {"config"}, {"data"}, {"version"}, {"serializer"}}}}};
  return Schema;
}

namespace {
// A wrong type means that the schema is damaged. INT and BIGINT count as INTEGER, because some intact
// databases contain them.
bool HasExpectedType(const DbColumn& column, const char* type) {
  if (column.type.empty() || sqlite3_stricmp(type, column.type.c_str()) == 0) return true;
  return type && column.type == "INTEGER" && sqlite3_strlike("%INT", type, 0) == 0;
}

// Returns true if a table uses AUTOINCREMENT. SQLite then also creates the table sqlite_sequence.
bool NeedsSequenceTable(SQLite::Database& database, const DbSchema& schema) {
  return std::ranges::any_of(schema.tables, [&](const DbTable& table) {
    int usesAutoincrement = 0;
    sqlite3_table_column_metadata(database.getHandle(), "main", table.name.c_str(),
                                  table.columns[0].name.c_str(), nullptr, nullptr, nullptr, nullptr,
                                  &usesAutoincrement);
    return usesAutoincrement != 0;
  });
}
}  // namespace

bool HasAllColumns(SQLite::Database& database, const DbSchema& schema) {
  return std::ranges::all_of(schema.tables, [&](const DbTable& table) {
    if (table.name == "sqlite_sequence" && !NeedsSequenceTable(database, schema)) return true;
    return std::ranges::all_of(table.columns, [&](const DbColumn& column) {
      const char* type = nullptr;
      const int result =
          sqlite3_table_column_metadata(database.getHandle(), "main", table.name.c_str(), column.name.c_str(),
                                        &type, nullptr, nullptr, nullptr, nullptr);
      return result == SQLITE_OK && HasExpectedType(column, type);
    });
  });
}

SQLite::Database CreateEmptyDatabase(const DbSchema& schema, std::int64_t version) {
  SQLite::Database database(":memory:", SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE);
  database.exec(std::string(schema.tableCreationScript));
  for (const auto& [number, patch] : schema.patches)
    if (number <= version) database.exec(std::string(patch));
  database.exec("VACUUM");  // the game also does this on each launch
  return database;
}

}  // namespace core
