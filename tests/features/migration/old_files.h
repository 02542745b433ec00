// Creates save files like those of the earlier Android and iOS apps, and imports them.
#pragma once

#include "core/services/project_context.h"
#include "features/migration/saves/db_connection.h"
#include "tests/core/temporary_folder.h"
#include "tests/support/scenario.h"

namespace test {

inline void WriteOldDatabase(const base::Path& folder, const std::vector<std::string>& statements) {
  base::WriteFileSafely(folder / "sudoku.db", "");
  migration::DbConnection database;
  database.Open(folder / "sudoku.db");
  for (const std::string& statement : statements) database.ExecuteQuery(statement);
}

inline const std::string AndroidGamesTable =
    "CREATE TABLE SudokuGame (id INTEGER PRIMARY KEY, type, seasonId, levelId, complexity, state, time, "
    "lastPlayed, hintsLeft, cells, solution, dcDate, attempt, mistakesLimit, mistakesCount, "
    "mistakesCountAll, "
    "score, hintsEnded, hintsZero, erases, undoes, notesFilled, pencilOn, pencilOff, scoreTime)";
inline const std::string AndroidMedalsTable = "CREATE TABLE SeasonMedal (date, seasonId, medal)";

// Defines a table `n` with the numbers `i` from 1 to `last`, for the SQL statement that follows.
inline std::string DefineNumbers(int last) {
  return "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < " + std::to_string(last) +
         ") ";
}

// Pass this as `dcDate` to the functions below if the levels aren't daily challenges. Otherwise, `dcDate` is
// an SQL expression for the date of the daily challenge.
inline const std::string NotDaily = "NULL";

inline std::string AndroidWinsSql(int count, const std::string& dcDate = NotDaily) {
  return DefineNumbers(count) +
         "INSERT INTO SudokuGame (type, levelId, complexity, state, time, lastPlayed, score, dcDate) "
         "SELECT 'classic', i, 'EASY', 'COMPLETED', 12345, 1770000000000 + i, 100, " +
         dcDate + " FROM n";
}

// Returns SQL for a saved level whose first two cells were empty at the start. The player has entered a digit
// in the first one and notes (small candidate digits) in the second one.
inline std::string AndroidSavedLevelSql(const std::string& dcDate, const std::string& notes = "2,3,3,9") {
  std::string cells, solution;
  for (int cell = 0; cell < 81; ++cell) {
    const int row = cell / 9, column = cell % 9;
    const std::string digit = std::to_string((row * 3 + row / 3 + column) % 9 + 1);
    solution += digit;
    if (cell == 0)
      cells += "(" + digit + "|-|1|0)";  // entered by the player
    else if (cell == 1)
      cells += "(0|" + notes + "|1|0)";
    else
      cells += "(" + digit + "||0|0)";
  }
  return "INSERT INTO SudokuGame (type, levelId, complexity, state, time, mistakesCountAll, dcDate, cells, "
         "solution) "
         "VALUES ('classic', 7, 'HARD', 'PAUSED', 61500, 1, " +
         dcDate + ", '" + cells + "(11)', '" + solution + "')";
}

inline const std::string IosMedalsTable = "CREATE TABLE seasonal_awards (season_id, theme, type, tl)";

// Returns SQL that creates an old iOS database with `wins` classic wins, a win for each daily challenge of
// February 2026, and one medal.
inline std::vector<std::string> CreateIosHistory(int wins) {
  return {
      "CREATE TABLE completed (id INTEGER PRIMARY KEY, tl, difficulty, lid, gametime, mistakes, hints_used, "
      "statistics, type)",
      DefineNumbers(wins) + "INSERT INTO completed SELECT NULL, 1770000000, 20, i, 90, 0, 0, 1, 0 FROM n",
      DefineNumbers(28) + "INSERT INTO completed SELECT NULL, 1770000000, 20, i, 90, 0, 0, 1, 1 FROM n",
      "CREATE TABLE dc_levels (year, month, day, lid, difficulty)",
      DefineNumbers(28) + "INSERT INTO dc_levels SELECT 2026, 2, i, i, 20 FROM n",
      "CREATE TABLE dc_months (year, month, days, data)",
      "INSERT INTO dc_months VALUES (2026, 2, 28, '" + std::string(28, '1') + "')",
      IosMedalsTable,
      "INSERT INTO seasonal_awards VALUES (4, 'japan', 1, 1600000000)"};
}

class ImportScenario : public ScenarioTest {
 protected:
  template <class T>
  static T& Get() {
    return core::ProjectContext::Get<T>();
  }
  // Launches the game and returns the error of the import, or NoError.
  std::string Import(const std::string& application) {
    Launch();
    return TryCommand("migrate " + application + " " + _oldFolder.path.string());
  }
  static std::string QueryText(const std::string& value, const std::string& table) {
    return Get<core::DbProvider>().DoCommand([&](core::DbCommand& command) {
      return command.Select("SELECT " + value + " AS v FROM " + table).at(0).Text("v");
    });
  }
  bool HasOldFile(const char* name) const { return base::FileExists(_oldFolder.path / name); }

  static constexpr const char* NoError = "";
  core::TemporaryFolder _oldFolder;
};

}  // namespace test
