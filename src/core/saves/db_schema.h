// The tables of the save database.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace SQLite {
class Database;
}

namespace core {

struct DbColumn {
  std::string name;
  std::string type{};  // only set if a different type would change how rows are read
};
struct DbTable {
  std::string name;
  std::vector<DbColumn> columns;
};

struct DbSchema {
  // A script creates the tables of a new file. After that, one patch for each later version is applied.
  std::string_view tableCreationScript;
  std::map<std::int64_t, std::string_view> patches;
  std::int64_t version = 0;  // the version after the last patch
  // The tables that the scripts create (checked by a test). A valid file has all of them.
  std::vector<DbTable> tables;
};
const DbSchema& GetSaveDatabaseSchema();

// Returns true if the database has all tables and columns of the schema.
bool HasAllColumns(SQLite::Database& database, const DbSchema& schema);
// Creates a database in memory, with the tables of this schema version.
SQLite::Database CreateEmptyDatabase(const DbSchema& schema, std::int64_t version);

}  // namespace core
