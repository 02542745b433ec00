// Creates a new file, and copies all readable rows from the damaged one into it. The damaged file is only
// replaced when the new one is complete.
//
// If possible, the new file has the same version number and the same tables as the old one. Rows are read in
// the order of their ids. When a page can't be read, the search continues at higher ids until it finds
// another row.
#include "core/saves/db_salvage.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <sqlite3.h>

#include <algorithm>
#include <limits>
#include <memory>

#include "base/runtime.h"
#include "base/text.h"
#include "core/saves/db_first_page.h"
#include "core/saves/db_opening.h"

namespace core {

namespace {
using RawStatement = std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>;

// If a row can't be read, CopyReadableRows() tries the following ids one by one. This many ids are more than
// a page can contain. If none of them can be read, it skips 2 ids, then 4, 8 and so on.
constexpr int SingleSteps = 1024;
constexpr int MaxDoublings = 40;
constexpr const char* LogSuffixes[]{"-wal", "-journal"};  // files next to a database that belong to it

base::Path AddSuffix(base::Path file, const char* suffix) {
  return file += suffix;
}

base::Path SalvagedPath(const base::Path& file) {
  return AddSuffix(file, ".salvaged");
}

std::string QuoteName(const std::string& name) {
  return '"' + base::Replace(name, "\"", "\"\"") + '"';
}

// Returns null if SQLite rejects the statement.
RawStatement PrepareRaw(SQLite::Database& database, const std::string& sql) {
  sqlite3_stmt* statement = nullptr;
  sqlite3_prepare_v2(database.getHandle(), sql.c_str(), -1, &statement, nullptr);
  return {statement, sqlite3_finalize};
}

// Returns the first column of the result, up to the first row that can't be read.
std::vector<std::string> ReadFirstColumn(SQLite::Database& database, const std::string& sql) {
  std::vector<std::string> texts;
  const auto rows = PrepareRaw(database, sql);
  while (rows && sqlite3_step(rows.get()) == SQLITE_ROW)
    if (const auto* text = sqlite3_column_text(rows.get(), 0))
      texts.emplace_back(reinterpret_cast<const char*>(text));
  return texts;
}

// --- tables

constexpr const char* SelectTableDefinitions =
    "SELECT sql FROM sqlite_master WHERE sql IS NOT NULL AND name NOT LIKE 'sqlite%' ORDER BY rowid";

std::vector<std::string> GetColumnNames(SQLite::Database& database, const std::string& table) {
  return ReadFirstColumn(database, "SELECT name FROM pragma_table_info(" + QuoteName(table) + ")");
}

bool HasColumn(SQLite::Database& database, const std::string& table, const std::string& column) {
  return sqlite3_table_column_metadata(database.getHandle(), "main", table.c_str(), column.c_str(), nullptr,
                                       nullptr, nullptr, nullptr, nullptr) == SQLITE_OK;
}

// Executes a statement, and ignores errors such as damaged SQL text or a table that already exists. Only
// throws an exception if the file can't be written, for example because the disk is full.
void TryExecute(SQLite::Database& target, const std::string& sql) {
  const auto statement = PrepareRaw(target, sql);
  const int result = statement ? sqlite3_step(statement.get()) : SQLITE_DONE;
  if (IsDiskError(result)) throw SQLite::Exception(sqlite3_errstr(result), result);
}

// Returns the schema version of a damaged file. If the file has all columns of the latest version, it can't
// be older than that, even if the stored number is lower.
std::int64_t DetermineVersion(SQLite::Database& damaged, const DbSchema& schema) {
  const auto stored = ReadFirstColumn(damaged, "PRAGMA user_version");
  const std::int64_t version = stored.empty() ? -1 : std::stoll(stored[0]);
  if (version < 0 || HasAllColumns(damaged, schema)) return std::max(version, schema.version);
  return version;
}

// Drops each table in `target` that lacks a column of the table with the same name in `newDatabase`.
void DropIncompleteTables(SQLite::Database& target, SQLite::Database& newDatabase) {
  for (const std::string& table :
       ReadFirstColumn(newDatabase, "SELECT name FROM sqlite_master WHERE type = 'table'"))
    for (const std::string& column : GetColumnNames(newDatabase, table))
      if (!HasColumn(target, table, column)) TryExecute(target, "DROP TABLE " + QuoteName(table));
}

// Creates the tables that are defined in the damaged file. If one of the game's tables is then missing or
// incomplete, creates it from the game's own definition.
void CreateTables(SQLite::Database& damaged, SQLite::Database& target, const DbSchema& schema) {
  for (const std::string& sql : ReadFirstColumn(damaged, SelectTableDefinitions)) TryExecute(target, sql);
  const std::int64_t version = DetermineVersion(damaged, schema);
  SQLite::Database newDatabase = CreateEmptyDatabase(schema, version);
  DropIncompleteTables(target, newDatabase);
  for (const std::string& sql : ReadFirstColumn(newDatabase, SelectTableDefinitions)) TryExecute(target, sql);
  target.exec("PRAGMA user_version = " + std::to_string(version));
}

// --- rows

// Copies a row into the new table. The first column of `row` is its id, which isn't copied.
void InsertRow(sqlite3_stmt* insert, sqlite3_stmt* row) {
  for (int i = 1; i < sqlite3_column_count(row); ++i)
    sqlite3_bind_value(insert, i, sqlite3_column_value(row, i));
  const int result = sqlite3_step(insert);
  sqlite3_reset(insert);
  const bool isDamagedRow = result == SQLITE_CONSTRAINT || result == SQLITE_MISMATCH;
  if (result != SQLITE_DONE && !isDamagedRow) throw SQLite::Exception(sqlite3_errstr(result), result);
}

// Copies the rows after `lastId` until one can't be read, and updates `lastId`. Returns true if all rows have
// been read. The parameter of `select` is the id after which it starts.
bool CopyRowsUntilError(sqlite3_stmt* select, sqlite3_stmt* insert, std::int64_t& lastId) {
  sqlite3_bind_int64(select, 1, lastId);
  int result = sqlite3_step(select);
  for (; result == SQLITE_ROW; result = sqlite3_step(select)) {
    const std::int64_t id = sqlite3_column_int64(select, 0);
    if (id <= lastId) continue;  // not in ascending order, so the row is damaged
    InsertRow(insert, select);
    lastId = id;
  }
  sqlite3_reset(select);
  return result == SQLITE_DONE;
}

// Copies the rows that `select` returns in the order of their ids, and skips those that can't be read.
void CopyReadableRows(sqlite3_stmt* select, sqlite3_stmt* insert) {
  constexpr std::int64_t MinId = std::numeric_limits<std::int64_t>::min();
  constexpr std::int64_t MaxId = std::numeric_limits<std::int64_t>::max();
  constexpr std::int64_t BeforeUsualIds = 0;  // SQLite normally assigns ids from 1
  std::int64_t lastId = MinId;
  int failuresInSuccession = 0;
  while (failuresInSuccession < SingleSteps + MaxDoublings) {
    const std::int64_t startId = lastId;
    const bool haveAllBeenRead = CopyRowsUntilError(select, insert, lastId);
    if (haveAllBeenRead) return;
    const bool hasCopiedRows = lastId > startId;
    if (hasCopiedRows) failuresInSuccession = 0;
    const int doublings = std::max(0, failuresInSuccession - SingleSteps);
    const std::int64_t idsToSkip = std::int64_t{1} << doublings;
    const bool isAtEnd = lastId > MaxId - idsToSkip;
    if (isAtEnd) return;
    lastId = lastId < BeforeUsualIds ? BeforeUsualIds : lastId + idsToSkip;
    ++failuresInSuccession;
  }
}

void CopyRows(SQLite::Database& damaged, SQLite::Database& target, const std::string& table) {
  std::vector<std::string> columns;
  for (const std::string& column : GetColumnNames(target, table))
    if (HasColumn(damaged, table, column)) columns.push_back(QuoteName(column));
  if (columns.empty()) return;
  const std::string tableName = QuoteName(table);
  const std::string columnNames = base::Join(columns, ", ");
  const std::string placeholders = base::Join(std::vector<std::string>(columns.size(), "?"), ", ");
  const auto select = PrepareRaw(
      damaged, "SELECT rowid, " + columnNames + " FROM " + tableName + " WHERE rowid > ? ORDER BY rowid");
  const auto insert =
      PrepareRaw(target, "INSERT INTO " + tableName + " (" + columnNames + ") VALUES (" + placeholders + ")");
  if (select && insert) CopyReadableRows(select.get(), insert.get());
}

// --- files

void CopyAndRepair(const base::Path& file, const base::Path& copy, const DbSchema& schema) {
  base::Bytes content = base::ReadFile(file).value();
  RepairFirstPage(content, schema);
  if (!base::WriteFileSafely(copy, content)) throw std::runtime_error("cannot write a copy of the database");
  for (const char* log : LogSuffixes)
    if (base::FileExists(AddSuffix(file, log)))
      std::filesystem::copy_file(AddSuffix(file, log), AddSuffix(copy, log));
}

// If the end of a file is missing, SQLite rejects the whole file, unless its schema is writable.
void AllowMissingEnd(SQLite::Database& damaged) {
  sqlite3_db_config(damaged.getHandle(), SQLITE_DBCONFIG_WRITABLE_SCHEMA, 1, nullptr);
}

void CopyReadableData(const base::Path& damagedFile, const base::Path& newFile, const DbSchema& schema) {
  // Keep the index of the write-ahead log in memory, as OpenDatabase() does.
  constexpr const char* ExclusiveVfs = "unix-excl";
  constexpr int NoBusyTimeout = 0;
  SQLite::Database damaged(damagedFile.string(), SQLite::OPEN_READWRITE, NoBusyTimeout, ExclusiveVfs);
  AllowMissingEnd(damaged);
  SQLite::Database target(newFile.string(), SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE);
  SQLite::Transaction transaction(target);
  CreateTables(damaged, target, schema);
  // Copy sqlite_sequence first. It contains the highest id that each table has ever used. Inserting rows
  // afterwards never lowers this id.
  constexpr const char* SelectTablesWithIdCountersFirst =
      "SELECT name FROM sqlite_master WHERE type = 'table' ORDER BY name <> 'sqlite_sequence'";
  for (const std::string& table : ReadFirstColumn(target, SelectTablesWithIdCountersFirst))
    CopyRows(damaged, target, table);
  transaction.commit();
}

void DeleteDatabase(const base::Path& file) {
  for (const char* log : LogSuffixes) base::DeleteFile(AddSuffix(file, log));
  base::DeleteFile(AddSuffix(file, "-shm"));
  base::DeleteFile(file);
}

// Moves the salvaged file to the original path. Renames the old log first, because SQLite would otherwise
// apply it to the new file.
bool ReplaceDamagedFile(const base::Path& file) {
  for (const char* suffix : LogSuffixes)
    if (const base::Path log = AddSuffix(file, suffix);
        base::FileExists(log) && !base::RenameDamagedFile(log, "log of a damaged database"))
      return false;
  return base::DeleteFile(AddSuffix(file, "-shm")) && base::MoveFileOver(SalvagedPath(file), file);
}
}  // namespace

bool SalvageDatabase(const base::Path& file, const DbSchema& schema) {
  const base::Path salvagedFile = SalvagedPath(file), repairedCopy = AddSuffix(file, ".copy");
  DeleteDatabase(salvagedFile);
  DeleteDatabase(repairedCopy);
  bool isComplete = false;
  try {
    CopyAndRepair(file, repairedCopy, schema);
    CopyReadableData(repairedCopy, salvagedFile, schema);
    isComplete = true;
  } catch (const std::exception& failure) {
    base::LogError("SalvageDatabase", failure.what());
  }
  DeleteDatabase(repairedCopy);
  if (isComplete && base::RenameDamagedFile(file, "damaged database")) return ReplaceDamagedFile(file);
  DeleteDatabase(salvagedFile);
  return false;
}

void FinishSalvage(const base::Path& file) {
  if (!base::FileExists(file) && base::FileExists(SalvagedPath(file))) ReplaceDamagedFile(file);
}

}  // namespace core
