// The new file is built beside the damaged one, from that one's own list of tables, so it has the same
// version and is patched like any other. A table is read in the order of its row ids; where a page fails,
// reading goes on at ever later ids until one can be found again. Only the complete file takes the old one's
// place.
#include "core/saves/db_salvage.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <sqlite3.h>

#include <algorithm>
#include <limits>
#include <memory>

#include "base/runtime.h"
#include "base/text.h"

namespace core {

namespace {
using RawStatement = std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>;

constexpr int IdsTriedSingly = 1024;  // more rows than a page holds; after them the steps double
constexpr int MostDoublings = 40;

base::Path Companion(base::Path file, const char* suffix) {
  return file += suffix;
}

base::Path SalvagedPath(const base::Path& file) {
  return Companion(file, ".salvaged");
}

// Empty when the statement is refused.
RawStatement PrepareRaw(SQLite::Database& database, const std::string& sql) {
  sqlite3_stmt* statement = nullptr;
  sqlite3_prepare_v2(database.getHandle(), sql.c_str(), -1, &statement, nullptr);
  return {statement, sqlite3_finalize};
}

// The first column of `row` is its id, the others are the values.
void InsertRow(sqlite3_stmt* insert, sqlite3_stmt* row) {
  for (int i = 1; i < sqlite3_column_count(row); ++i)
    sqlite3_bind_value(insert, i, sqlite3_column_value(row, i));
  const int result = sqlite3_step(insert);
  sqlite3_reset(insert);
  const bool isGarbled = result == SQLITE_CONSTRAINT || result == SQLITE_MISMATCH;
  if (result != SQLITE_DONE && !isGarbled) throw SQLite::Exception(sqlite3_errstr(result), result);
}

void CopyRows(SQLite::Database& damaged, SQLite::Database& sound, const std::string& name) {
  const std::string table = '"' + base::Replace(name, "\"", "\"\"") + '"';
  const auto rows = PrepareRaw(damaged, "SELECT rowid, * FROM " + table + " WHERE rowid > ? ORDER BY rowid");
  if (!rows) return;
  std::string values = "?";
  for (int i = 2; i < sqlite3_column_count(rows.get()); ++i) values += ", ?";
  const auto insert = PrepareRaw(sound, "INSERT INTO " + table + " VALUES (" + values + ")");
  if (!insert) return;

  std::int64_t after = std::numeric_limits<std::int64_t>::min();
  for (int failures = 0; failures < IdsTriedSingly + MostDoublings; ++failures) {
    sqlite3_bind_int64(rows.get(), 1, after);
    int result = 0;
    while ((result = sqlite3_step(rows.get())) == SQLITE_ROW) {
      const std::int64_t id = sqlite3_column_int64(rows.get(), 0);
      if (id <= after) continue;  // out of order: garbled
      InsertRow(insert.get(), rows.get());
      after = id;
      failures = 0;
    }
    sqlite3_reset(rows.get());
    const std::int64_t step = std::int64_t{1} << std::max(0, failures - IdsTriedSingly);
    if (result == SQLITE_DONE || after > std::numeric_limits<std::int64_t>::max() - step) return;
    after = after < 0 ? 0 : after + step;
  }
}

struct Contents {
  std::string script;  // makes the tables and sets the version
  // The counters of ids come first: rows that are inserted later only raise them.
  std::vector<std::string> tables{"sqlite_sequence"};
};

// Empty when not even the list of tables can be read.
Contents ReadContents(SQLite::Database& damaged) {
  try {
    Contents contents;
    SQLite::Statement list(damaged,
                           "SELECT type, name, sql FROM sqlite_master "
                           "WHERE sql IS NOT NULL AND name NOT LIKE 'sqlite%' ORDER BY rowid");
    while (list.executeStep()) {
      contents.script += list.getColumn(2).getString() + ";";
      if (list.getColumn(0).getString() == "table") contents.tables.push_back(list.getColumn(1).getString());
    }
    contents.script += "PRAGMA user_version = " + damaged.execAndGet("PRAGMA user_version").getString();
    return contents;
  } catch (const SQLite::Exception&) {
    return {};
  }
}

void CopyWhatCanBeRead(const base::Path& from, const base::Path& to) {
  SQLite::Database damaged(from.string(), SQLite::OPEN_READWRITE);
  sqlite3_db_config(damaged.getHandle(), SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
  // Without this a file that has lost its end is refused as a whole.
  sqlite3_db_config(damaged.getHandle(), SQLITE_DBCONFIG_WRITABLE_SCHEMA, 1, nullptr);
  SQLite::Database sound(to.string(), SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE);
  const Contents contents = ReadContents(damaged);
  if (contents.script.empty()) return;
  SQLite::Transaction transaction(sound);
  sound.exec(contents.script);
  for (const std::string& table : contents.tables) CopyRows(damaged, sound, table);
  transaction.commit();
}

// The log beside the damaged file belongs to it, and must not be replayed into the new one.
bool PutInPlace(const base::Path& file) {
  const base::Path log = Companion(file, "-wal");
  if (base::FileExists(log) && !base::KeepBrokenFile(log, "log of a damaged database")) return false;
  return base::DeleteFile(Companion(file, "-shm")) && base::MoveFileOver(SalvagedPath(file), file);
}
}  // namespace

bool SalvageDatabase(const base::Path& file) {
  const base::Path salvaged = SalvagedPath(file);
  base::DeleteFile(salvaged);
  try {
    CopyWhatCanBeRead(file, salvaged);
    if (base::KeepBrokenFile(file, "damaged database")) return PutInPlace(file);
  } catch (const SQLite::Exception& failure) {
    base::LogError("SalvageDatabase", failure.what());
  }
  base::DeleteFile(salvaged);
  return false;
}

void FinishSalvage(const base::Path& file) {
  if (!base::FileExists(file) && base::FileExists(SalvagedPath(file))) PutInPlace(file);
}

}  // namespace core
