// The save database, which contains saved games, the levels that have been played, and statistics.
//
//   const int won = db.DoTransactionCommand([&](DbCommand& command) {
//     command.Execute("DELETE FROM started_levels WHERE level_id = @id", {{"@id", levelId}});
//     return command.Select("SELECT COUNT(*) AS won FROM completed_levels")[0].Integer("won");
//   }, "StatisticsProvider");
//
// A transaction inside another one becomes a part of it: if one part fails, everything is rolled back. If the
// file is damaged, it is replaced with a new one that contains all data that can still be read.
//
// If the disk is full, for example, the game continues with a copy of the database in memory until it can
// write to the file again.
//
// If the database can't be opened, `Initialized()` returns false, and all calls do nothing and return an
// empty value.
#pragma once

#include <functional>
#include <initializer_list>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "base/files.h"
#include "base/signal.h"
#include "core/saves/db_schema.h"

namespace core {

// A database error. Any command may throw it.
struct DbException : std::runtime_error {
  using runtime_error::runtime_error;
};

using DbValue = std::variant<std::monostate, std::int64_t, double, std::string, base::Bytes>;

struct DbParameter {
  template <class T>
  DbParameter(const char* parameterName, const T& parameterValue)
      : name(parameterName), value(ToValue(parameterValue)) {}

  const char* name;  // including the "@", for example "@id"
  DbValue value;

 private:
  template <class T>
  static DbValue ToValue(const T& value) {
    if constexpr (std::is_same_v<T, std::nullopt_t>)
      return {};
    else if constexpr (std::is_floating_point_v<T>)
      return static_cast<double>(value);
    else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
      return static_cast<std::int64_t>(value);
    else if constexpr (std::is_convertible_v<T, std::string_view>)
      return std::string(std::string_view(value));
    else
      return base::Bytes(std::begin(value), std::end(value));
  }
  template <class T>
  static DbValue ToValue(const std::optional<T>& value) {
    return value ? ToValue(*value) : DbValue();
  }
};

// A row of a query result. Columns are found by their names in the statement. Numbers and text are converted
// to each other as needed. NULL is returned as 0 or as an empty value.
class DbRow {
 public:
  DbRow(std::shared_ptr<const std::vector<std::string>> columns, std::vector<DbValue> values)
      : _columns(std::move(columns)), _values(std::move(values)) {}

  bool IsNull(std::string_view column) const { return std::holds_alternative<std::monostate>(Find(column)); }
  std::int64_t Integer(std::string_view column) const;
  double Real(std::string_view column) const;
  std::string Text(std::string_view column) const;
  const base::Bytes& Blob(std::string_view column) const;

 private:
  const DbValue& Find(std::string_view column) const;

  std::shared_ptr<const std::vector<std::string>> _columns;
  std::vector<DbValue> _values;
};

// Executes SQL statements. The object is only valid inside the function that receives it. Pass all values as
// parameters, not as part of the SQL text.
class DbCommand {
 public:
  using Parameters = std::initializer_list<DbParameter>;

  // Returns the number of changed rows.
  virtual int Execute(std::string_view sql, Parameters parameters = {}) = 0;
  virtual std::vector<DbRow> Select(std::string_view sql, Parameters parameters = {}) = 0;
  virtual std::int64_t LastInsertRowId() const = 0;

 protected:
  ~DbCommand() = default;
};

class DbProvider {
 public:
  // Opens or creates the database, and updates it to the current version of the schema. Errors are reported.
  // A damaged file is replaced, and kept under another name.
  explicit DbProvider(base::Path file, const std::string& deviceModel = {},
                      const DbSchema& schema = GetSaveDatabaseSchema());

  ~DbProvider();
  DbProvider(const DbProvider&) = delete;
  DbProvider& operator=(const DbProvider&) = delete;

  const base::Path& FilePath() const { return _file; }
  bool Initialized() const { return _isInitialized; }

  // Runs `function` in a transaction, or not at all if the file can't be opened. If the disk is full or the
  // file is damaged, `function` may run twice. If an SQL statement fails, throws a DbException. Other
  // exceptions are logged, and only rethrown if `function` returns a value.
  template <class Function>
  auto DoTransactionCommand(Function function, std::string_view sender) {
    return Run(std::move(function), [&](const Work& work, bool callerNeedsResult) {
      RunInTransaction(work, sender, callerNeedsResult);
    });
  }
  // Runs `function` without starting a transaction. Exceptions are logged, and only rethrown if `function`
  // returns a value.
  template <class Function>
  auto DoCommand(Function function) {
    return Run(std::move(function), [&](const Work& work, bool callerNeedsResult) {
      RunWithoutNewTransaction(work, callerNeedsResult);
    });
  }

  void Vacuum();
  // Copies all changes from the log into the database file. Call this when the game pauses, and before the
  // file is copied.
  void Flush();
  // Waits until all changes are on the disk. Without this call, that can take half a minute.
  void Sync();

 private:
  using Work = std::function<void(DbCommand&)>;

  template <class Function, class Runner>
  static auto Run(Function function, Runner run) {
    using Result = std::invoke_result_t<Function&, DbCommand&>;
    if constexpr (std::is_void_v<Result>) {
      run(function, false);
    } else {
      Result result{};
      run([&](DbCommand& command) { result = function(command); }, true);
      return result;
    }
  }
  void RunInTransaction(const Work& work, std::string_view sender, bool callerNeedsResult);
  void RunWithoutNewTransaction(const Work& work, bool callerNeedsResult);
  // Executes the SQL statements of a call and of all calls nested in it, and remembers which errors have
  // occurred.
  class Command;
  enum class OnFailure { Throw, Retry };
  void RunOutermost(const Work& work, std::string_view sender, OnFailure onFailure);
  void OpenOrSalvage();
  bool ContinueInMemory(SQLite::Database& database);
  void RecreateFile();
  void TryWriteMemoryToFile();

  base::Path _file;
  std::string _deviceModel;
  DbSchema _schema;
  Command* _runningCommand = nullptr;
  bool _isInitialized = false;
  // Stays open between commands, because a new connection would have to read the whole log again.
  std::unique_ptr<SQLite::Database> _connection;
  bool _isInMemory = false;
  base::Subscription _beforePlayerFilesAreWritten;
};

}  // namespace core
