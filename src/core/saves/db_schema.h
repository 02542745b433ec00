// What the save database consists of.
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
  std::string type{};  // only where rows would read differently without it
};
struct DbTable {
  std::string name;
  std::vector<DbColumn> columns;
};

struct DbSchema {
  // How the tables come to be: a script for a new file, then one patch for each version up to the last.
  std::string_view tableCreationScript;
  std::map<std::int64_t, std::string_view> patches;
  std::int64_t version = 0;     // of the last patch
  std::vector<DbTable> tables;  // as these make them, which a test compares; a file must have them all
};
const DbSchema& SaveDatabaseSchema();

// False as well when the list of tables can't be read.
bool HasEveryColumn(SQLite::Database& database, const DbSchema& schema);
// In memory, with the tables of that version.
SQLite::Database MakeNewDatabase(const DbSchema& schema, std::int64_t version);

}  // namespace core
