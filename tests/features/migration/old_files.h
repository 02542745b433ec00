// Made-up files of the earlier applications, and a game that imports them.
#pragma once

#include "core/services/project_context.h"
#include "features/migration/saves/db_connection.h"
#include "tests/core/temporary_folder.h"
#include "tests/support/story.h"

namespace test {

inline void WriteOldDatabase(const base::Path& folder, const std::vector<std::string>& statements) {
  base::WriteFileSafely(folder / "sudoku.db", "");
  migration::DbConnection old;
  old.Open(folder / "sudoku.db");
  for (const std::string& statement : statements) old.ExecuteQuery(statement);
}

inline const std::string AndroidGames =
    "CREATE TABLE SudokuGame (id INTEGER PRIMARY KEY, type, seasonId, levelId, complexity, state, time, "
    "lastPlayed, hintsLeft, cells, solution, dcDate, attempt, mistakesLimit, mistakesCount, "
    "mistakesCountAll, "
    "score, hintsEnded, hintsZero, erases, undoes, notesFilled, pencilOn, pencilOff, scoreTime)";
inline const std::string AndroidMedals = "CREATE TABLE SeasonMedal (date, seasonId, medal)";

// A table `n` of the numbers `i` from 1 on, for the statement that follows.
inline std::string Counting(int last) {
  return "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < " + std::to_string(last) +
         ") ";
}

inline std::string AndroidWins(int count, const std::string& dcDate = "NULL") {
  return Counting(count) +
         "INSERT INTO SudokuGame (type, levelId, complexity, state, time, lastPlayed, score, dcDate) "
         "SELECT 'classic', i, 'EASY', 'COMPLETED', 12345, 1770000000000 + i, 100, " +
         dcDate + " FROM n";
}

class ImportStory : public StoryTest {
 protected:
  template <class T>
  static T& Get() {
    return core::ProjectContext::Get<T>();
  }
  std::string Import(const std::string& application) {
    Launch();
    return Refusal("migrate " + application + " " + _old.path.string());
  }
  static std::string Ask(const std::string& value, const std::string& table) {
    return Get<core::DbProvider>().DoCommand([&](core::DbCommand& command) {
      return command.Select("SELECT " + value + " AS v FROM " + table).at(0).Text("v");
    });
  }
  bool HasOld(const char* name) const { return base::FileExists(_old.path / name); }

  core::TemporaryFolder _old;
};

}  // namespace test
