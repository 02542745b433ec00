// A separate database connection for the import. Only one thread may use it at a time.
#pragma once

#include <span>

#include "core/saves/db_provider.h"

namespace migration {

// Throws MigrationDbException if an operation fails.
class DbConnection {
 public:
  DbConnection();
  ~DbConnection();
  void Open(const base::Path& file, bool isReadOnly = false);  // never creates the file
  void Close();                                                // undoes changes that haven't been committed

  void ExecuteQuery(const std::string& query,
                    std::span<const core::DbValue> values = {});  // one for each "?" in the query
  void ForEachRow(const std::string& query, const std::function<void(const core::DbRow&)>& handler);
  template <class Read>
  auto ExecuteSelectQuery(const std::string& query, Read read) {
    std::vector<std::invoke_result_t<Read, const core::DbRow&>> records;
    ForEachRow(query, [&](const core::DbRow& row) { records.push_back(read(row)); });
    return records;
  }
  std::int64_t SelectNumber(const std::string& query);  // 0 if there is no row

 private:
  template <class Function>
  void Run(const std::string& query, Function function);
  std::unique_ptr<SQLite::Database> _database;
};

inline int ReadInt(const core::DbRow& row, std::string_view column) {
  return static_cast<int>(row.Integer(column));
}

}  // namespace migration
