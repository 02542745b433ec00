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
  std::string type{};  // only set if rows would be read differently without it
};
struct DbTable {
  std::string name;
  std::vector<DbColumn> columns;
};

struct DbSchema {
  // How the tables are created: by a script for a new file, and then by one patch for each later version.
  std::string_view tableCreationScript;
  std::map<std::int64_t, std::string_view> patches;
  std::int64_t version = 0;     // the version after the last patch
  std::vector<DbTable> tables;  // the result of the scripts, checked by a test; a valid file has all of them
};
const DbSchema& SaveDatabaseSchema();

// Also returns false if the list of tables can't be read.
bool HasEveryColumn(SQLite::Database& database, const DbSchema& schema);
// Creates a database in memory, with the tables of the given version.
SQLite::Database MakeNewDatabase(const DbSchema& schema, std::int64_t version);

}  // namespace core
