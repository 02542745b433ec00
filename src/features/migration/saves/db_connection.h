// A connection of the import's own, for one thread at a time. It leaves the file's settings as they are.
#pragma once

#include <span>

#include "core/saves/db_provider.h"

namespace migration {

// Whatever fails throws MigrationDbException.
class DbConnection {
 public:
  DbConnection();
  ~DbConnection();
  void Open(const base::Path& file, bool isReadOnly = false);  // never creates one
  void Close();                                                // undoes what was not committed

  void ExecuteQuery(const std::string& query,
                    std::span<const core::DbValue> values = {});  // one for each "?"
  void ForEachRow(const std::string& query, const std::function<void(const core::DbRow&)>& handler);
  template <class Read>
  auto ExecuteSelectQuery(const std::string& query, Read read) {
    std::vector<std::invoke_result_t<Read, const core::DbRow&>> records;
    ForEachRow(query, [&](const core::DbRow& row) { records.push_back(read(row)); });
    return records;
  }
  std::int64_t SelectNumber(const std::string& query);  // 0 when there is no row

 private:
  template <class Function>
  void Run(const std::string& query, Function function);
  std::unique_ptr<SQLite::Database> _database;
};

inline int IntOf(const core::DbRow& row, std::string_view column) {
  return static_cast<int>(row.Integer(column));
}

}  // namespace migration
