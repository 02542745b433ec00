// The save database: games in progress, played levels, statistics.
//
//   const int won = db.DoTransactionCommand([&](DbCommand& command) {
//     command.Execute("DELETE FROM started_levels WHERE level_id = @id", {{"@id", levelId}});
//     return command.Select("SELECT COUNT(*) AS won FROM completed_levels")[0].Integer("won");
//   }, "StatisticsProvider");
//
// A command within a transaction joins it, and when one of them fails all are undone. A damaged file is
// replaced by a sound one with what could be read; a transaction that met the damage then runs a second time.
//
// A transaction that the disk refuses runs again on a copy in memory. That serves all commands until it could
// be written back into the file, which is tried with every change and before any other file is written. The
// others wait until then. A file that is deleted under the running game is written anew with the next change.
//
// While `Initialized()` is false (no disk, no room) commands do nothing and answer an empty value, and the
// game runs without stored progress.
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

// A failure of the database itself, to be expected from every command.
struct DbException : std::runtime_error {
  using runtime_error::runtime_error;
};

using DbValue = std::variant<std::monostate, std::int64_t, double, std::string, base::Bytes>;

struct DbParameter {
  template <class T>
  DbParameter(const char* parameterName, const T& parameterValue)
      : name(parameterName), value(ToValue(parameterValue)) {}

  const char* name;  // "@id"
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

// By column names as the statement gives them. Null reads as 0 or empty, numbers and texts as each other.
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

// Valid while the function runs that it was given to. Values are always passed as parameters.
class DbCommand {
 public:
  using Parameters = std::initializer_list<DbParameter>;

  virtual int Execute(std::string_view sql, Parameters parameters = {}) = 0;  // the number of changed rows
  virtual std::vector<DbRow> Select(std::string_view sql, Parameters parameters = {}) = 0;
  virtual std::int64_t LastInsertRowId() const = 0;

 protected:
  ~DbCommand() = default;
};

class DbProvider {
 public:
  // Opens or creates the database and brings it up to the schema's version. What fails is reported, a failing
  // patch undone; a damaged file is kept under another name.
  explicit DbProvider(base::Path file, const std::string& deviceModel = {},
                      const DbSchema& schema = SaveDatabaseSchema());

  ~DbProvider();
  DbProvider(const DbProvider&) = delete;
  DbProvider& operator=(const DbProvider&) = delete;

  const base::Path& FilePath() const { return _file; }
  bool Initialized() const { return _isInitialized; }

  // All or nothing. A failure of the database reaches the caller as DbException; any other one too if the
  // function has a result, else it is reported.
  template <class Function>
  auto DoTransactionCommand(Function function, std::string_view sender) {
    return Run(std::move(function),
               [&](const Work& work, bool hasResult) { RunInTransaction(work, sender, hasResult); });
  }
  // Without a transaction. A failure reaches the caller only if the function has a result.
  template <class Function>
  auto DoCommand(Function function) {
    return Run(std::move(function), [&](const Work& work, bool hasResult) { RunPlain(work, hasResult); });
  }

  void Vacuum();
  // Brings all commands into the one file and onto the disk, and closes it until the next command: when the
  // game pauses, and before the file is copied.
  void Flush();
  // Waits until the disk has all commands so far. By itself the system writes them within half a minute.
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
  void RunInTransaction(const Work& work, std::string_view sender, bool hasResult);
  void RunPlain(const Work& work, bool hasResult);
  // The connection of the outermost command, and what befell it.
  class Command;
  void RunOutermost(const Work& work, std::string_view sender, bool mayRunAgain);
  void OpenOrSalvage();
  bool GoOnInMemory(SQLite::Database& database);
  void WriteAnew();
  void WriteBack();

  base::Path _file;
  std::string _deviceModel;
  DbSchema _schema;
  Command* _running = nullptr;
  bool _isInitialized = false;
  // That of the last command that went well. To open another means to read the whole log again, which would
  // take longer with every move.
  std::unique_ptr<SQLite::Database> _connection;
  bool _isInMemory = false;
  base::Subscription _beforeOtherFiles;
};

}  // namespace core
