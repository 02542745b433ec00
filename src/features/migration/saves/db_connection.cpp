#include "features/migration/saves/db_connection.h"

#include <SQLiteCpp/SQLiteCpp.h>

#include "features/migration/steps/exceptions.h"

namespace migration {

namespace {
struct ValueBinder {
  SQLite::Statement& statement;
  int index;
  void operator()(std::monostate) const { statement.bind(index); }
  void operator()(const base::Bytes& bytes) const {
    statement.bind(index, static_cast<const void*>(bytes.data()), static_cast<int>(bytes.size()));
  }
  void operator()(const auto& value) const { statement.bind(index, value); }
};

core::DbValue ReadValue(const SQLite::Column& column) {
  if (column.isNull()) return {};
  if (column.isInteger()) return std::int64_t{column.getInt64()};
  if (column.isFloat()) return column.getDouble();
  std::string text = column.getString();
  if (column.isBlob()) return base::Bytes(text.begin(), text.end());
  return text;
}
}  // namespace

DbConnection::DbConnection() = default;
DbConnection::~DbConnection() = default;

template <class Function>
void DbConnection::Run(const std::string& query, Function function) {
  if (!_database) throw MigrationDbException("the database is not open", query);
  try {
    SQLite::Statement statement(*_database, query);
    function(statement);
  } catch (const SQLite::Exception& failure) {
    throw MigrationDbException(failure.what(), query);
  }
}

void DbConnection::Open(const base::Path& file, bool isReadOnly) {
  constexpr int BusyMilliseconds = 3000;
  try {
    _database = std::make_unique<SQLite::Database>(
        file.string(), isReadOnly ? SQLite::OPEN_READONLY : SQLite::OPEN_READWRITE, BusyMilliseconds);
  } catch (const SQLite::Exception& failure) {
    throw MigrationDbException(failure.what(), "open " + file.filename().string());
  }
  // SQLite doesn't read the file until the first query runs. This query detects a damaged file.
  SelectNumber("SELECT COUNT(*) FROM sqlite_master;");
}

void DbConnection::Close() {
  _database.reset();
}

void DbConnection::ExecuteQuery(const std::string& query, std::span<const core::DbValue> values) {
  Run(query, [&](SQLite::Statement& statement) {
    int index = 0;
    for (const core::DbValue& value : values) std::visit(ValueBinder{statement, ++index}, value);
    statement.exec();
  });
}

void DbConnection::ForEachRow(const std::string& query,
                              const std::function<void(const core::DbRow&)>& handler) {
  Run(query, [&](SQLite::Statement& statement) {
    const int count = statement.getColumnCount();
    const auto names = std::make_shared<std::vector<std::string>>();
    for (int i = 0; i < count; ++i) names->push_back(statement.getColumnName(i));
    while (statement.executeStep()) {
      std::vector<core::DbValue> values;
      values.reserve(names->size());
      for (int i = 0; i < count; ++i) values.push_back(ReadValue(statement.getColumn(i)));
      handler({names, std::move(values)});
    }
  });
}

std::int64_t DbConnection::SelectNumber(const std::string& query) {
  std::int64_t number = 0;
  Run(query, [&](SQLite::Statement& statement) {
    if (statement.executeStep()) number = statement.getColumn(0).getInt64();
  });
  return number;
}

}  // namespace migration
