/*
 * Reads the SQLite tables of the old iOS app into plain structs, and translates its number codes
 * and text settings. Initialize() must run before the queries: it opens the file and adds missing
 * tables and columns, so that an older database can be read by the same code and a missing table
 * simply yields no rows. The structs keep the old number codes, which callers translate with
 * DbDataConvertersIos.
 */
#include "features/migration/ios/old_database.h"

#include "base/text.h"

namespace migration {

using core::DbRow;

// A code that isn't listed, such as 0, gives Undefined and no error, so callers have to expect
// that value.
base::LevelDifficulty DbDataConvertersIos::GameDifficulty(int code) {
  using enum base::LevelDifficulty;
  switch (code) {
    case 20:
      return Easy;
    case 30:
      return Medium;
    case 40:
      return Hard;
    case 50:
      return Expert;
    case 60:
      return Evil;
    default:
      return Undefined;
  }
}

// Only two codes are compared, so any other number, even an unknown one, counts as LiveOps.
base::GameType DbDataConvertersIos::GameType(int code) {
  if (code == OldDefaultGameType) return base::GameType::Default;
  return code == OldDcGameType ? base::GameType::DailyChallenge : base::GameType::LiveOps;
}

// A missing key and a stored empty text give the same result.
std::string SettingsDTO::Text(std::string_view key) const {
  const auto setting = Values.find(key);
  return setting == Values.end() ? std::string() : setting->second;
}

// Spaces and upper case don't matter: " True " gives true. Other texts, including "1" and a
// missing key, give std::nullopt.
std::optional<bool> SettingsDTO::TryGetBool(std::string_view key) const {
  const std::string text = base::ToLower(base::Trim(Text(key)));
  return text == "true" || text == "false" ? std::optional(text == "true") : std::nullopt;
}

namespace {
// A table of the old database. In `columns`, "#" stands for the id column, and "!" for "INT NOT NULL".
struct OldTable {
  const char* name;
  const char* columns;
  const char* laterNumberColumns;  // columns that later versions added; 0 in older rows

  // For example, "tl !, #" becomes "tl INT NOT NULL, id INTEGER PRIMARY KEY AUTOINCREMENT NOT
  // NULL".
  std::string ColumnDefinitions() const {
    return base::Replace(base::Replace(columns, "!", "INT NOT NULL"), "#",
                         "id INTEGER PRIMARY KEY AUTOINCREMENT NOT NULL");
  }
};

constexpr const char* StreakColumns =
    "#, streak ! DEFAULT 0, tl !, gameType !, difficulty !, statistics ! DEFAULT 1";
constexpr const char* SettingColumns = "name TEXT PRIMARY KEY NOT NULL, value TEXT NOT NULL";
// `columns` takes effect only when a table has to be created. A column that may be absent from an
// existing table must be in `laterNumberColumns`, or be added in Initialize().
constexpr OldTable OldTables[]{
    {"sessions", "tl !, type !, #", ""},
    {"settings", SettingColumns, ""},
    {"done_active_mode", "tl !, difficulty !, lid !, #", "mode"},
    {"completed",
     "tl !, difficulty !, lid !, gametime !, mistakes !, hints_used !, statistics ! DEFAULT 1, #",
     "type tips_used score mode"},
    {"dc_levels", "name TEXT PRIMARY KEY NOT NULL, year !, month !, day !, lid !, difficulty !",
     "mistakes wait_restart mistakes_global retries attempt_event tips_counter tips_used_counter "
     "undos_used_counter bst_digits bst_notes bst_fill fast_notes fast_notes_used winrate_msg simplified"},
    {"dc_months", "name TEXT PRIMARY KEY NOT NULL, year !, month !, days !, data TEXT NOT NULL", "tl"},
    {"seasonal_settings", SettingColumns, ""},
    {"seasonal_awards", "#, season_id !, theme TEXT NOT NULL, type !, tl !, day !, month !, year !", ""},
    {"started", "tl !, difficulty !, lid !, type !, statistics ! DEFAULT 1, #", "mode"},
    {"streaks", StreakColumns, "mode"},
    {"streaks_nomistakes", StreakColumns, "mode"},
    {"pause_tips", "#, type NOT NULL", ""}};

// Also reads the part of a completed game that both tables have in common, so a column used here
// must exist in "started" and in "completed".
StartedGameDTO ReadStartedGame(const DbRow& row) {
  return {.id = ReadInt(row, "id"),
          .tl = row.Integer("tl"),
          .difficulty = ReadInt(row, "difficulty"),
          .lid = ReadInt(row, "lid"),
          .type = ReadInt(row, "type"),
          .mode = ReadInt(row, "mode")};
}

// Works only for tables that have a statistics column. Rows with 0 there are left out.
std::string SelectGamesThatCountInStatistics(std::string_view table) {
  return base::Format("SELECT * FROM {0} WHERE statistics <> 0;", table);
}
}  // namespace

// Existing tables and their rows stay as they are; only what is absent gets created. One
// transaction holds all the changes, so the file never keeps just a part of them.
void DbDataProviderOldIos::Initialize(const base::Path& file) {
  _db.Open(file);
  _db.ExecuteQuery("BEGIN;");
  for (const OldTable& table : OldTables) {
    _db.ExecuteQuery("CREATE TABLE IF NOT EXISTS " + std::string(table.name) + " (" +
                     table.ColumnDefinitions() + ");");
    // Splitting an empty list can give one empty name, which must not become a column.
    for (const std::string& column : base::Split(table.laterNumberColumns, ' '))
      if (!column.empty()) AddColumnIfNotExist(table.name, column, "INT NOT NULL DEFAULT 0");
  }
  // Daily levels from before this column existed have no known percentage. With 101 they pass the
  // test for 100 or more in MigrateDcSaveLevels(), so no saved game is looked for.
  constexpr int CountsAsCompleted = 101;  // percent
  AddColumnIfNotExist("dc_levels", "percentage", "INT NOT NULL DEFAULT " + std::to_string(CountsAsCompleted));
  // The default text has 27 characters, one for each of the 9 rows, 9 columns and 9 blocks.
  constexpr int RowsColumnsAndBlocks = 9 + 9 + 9;
  AddColumnIfNotExist("dc_levels", "bst_fill_rcb",
                      "TEXT NOT NULL DEFAULT '" + std::string(RowsColumnsAndBlocks, '0') + "'");
  _db.ExecuteQuery("COMMIT;");
}

// SQLite's ADD COLUMN has no "IF NOT EXISTS", so the column is looked up first. The definition
// needs a default value if it says NOT NULL, because SQLite otherwise refuses to add the column.
// The names are pasted into the SQL text unescaped, so pass only constants.
void DbDataProviderOldIos::AddColumnIfNotExist(const std::string& table, const std::string& column,
                                               const std::string& definition) {
  const bool exists = _db.SelectNumber("SELECT COUNT(*) FROM pragma_table_info('" + table +
                                       "') WHERE name='" + column + "'") == 1;
  if (!exists) _db.ExecuteQuery("ALTER TABLE " + table + " ADD COLUMN " + column + " " + definition + ";");
}

// Counts every row, also those that GetCompletedLevels() leaves out because their statistics value
// is 0.
int DbDataProviderOldIos::GetCompletedLevelsCount() {
  return static_cast<int>(_db.SelectNumber("SELECT COUNT(*) FROM completed;"));
}

int DbDataProviderOldIos::GetSessionsCount() {
  return static_cast<int>(_db.SelectNumber("SELECT COUNT(*) FROM sessions;"));
}

// The install date is the time of the session with the lowest id. The caller treats 0 as unknown.
std::int64_t DbDataProviderOldIos::GetInstallDate() {
  return _db.SelectNumber("SELECT tl FROM sessions ORDER BY id ASC LIMIT 1;");
}

// Groups the games by their translated type, while each game keeps its old type code. Games of all
// modes are included, so callers that need one mode must filter.
CompletedGamesDTO DbDataProviderOldIos::GetCompletedLevels() {
  CompletedGamesDTO games;
  _db.ForEachRow(SelectGamesThatCountInStatistics("completed"), [&](const DbRow& row) {
    CompletedGameDTO game{ReadStartedGame(row)};
    game.gametime = ReadInt(row, "gametime");
    game.mistakes = ReadInt(row, "mistakes");
    game.hints_used = ReadInt(row, "hints_used");
    game.tips_used = ReadInt(row, "tips_used");
    game.score = ReadInt(row, "score");
    games[DbDataConvertersIos::GameType(game.type)].push_back(game);
  });
  return games;
}

std::vector<StartedGameDTO> DbDataProviderOldIos::GetStartedLevels() {
  return _db.ExecuteSelectQuery(SelectGamesThatCountInStatistics("started"), ReadStartedGame);
}

// Returns finished and unfinished days alike, with dates as they were stored. GetOldTables()
// removes the invalid dates before the levels are used.
std::vector<DcLevelDTO> DbDataProviderOldIos::GetDCLevels() {
  return _db.ExecuteSelectQuery("SELECT * FROM dc_levels;", [](const DbRow& row) {
    return DcLevelDTO{.year = ReadInt(row, "year"),
                      .month = ReadInt(row, "month"),
                      .day = ReadInt(row, "day"),
                      .lid = ReadInt(row, "lid"),
                      .difficulty = ReadInt(row, "difficulty"),
                      .percentage = ReadInt(row, "percentage"),
                      .mistakes = ReadInt(row, "mistakes"),
                      .tips_counter = ReadInt(row, "tips_counter"),
                      .tips_used_counter = ReadInt(row, "tips_used_counter"),
                      .undos_used_counter = ReadInt(row, "undos_used_counter"),
                      .mistakes_global = ReadInt(row, "mistakes_global"),
                      .wait_restart = ReadInt(row, "wait_restart")};
  });
}

std::vector<DcMonthDTO> DbDataProviderOldIos::GetDcMonths() {
  return _db.ExecuteSelectQuery("SELECT * FROM dc_months;", [](const DbRow& row) {
    // These values are matched by position, so their order must follow the fields of DcMonthDTO.
    return DcMonthDTO{ReadInt(row, "year"), ReadInt(row, "month"), ReadInt(row, "days"), row.Text("data")};
  });
}

// Both tables are created from the same column list, so one reader serves them. Unlike the queries
// for games, this one keeps rows whose statistics value is 0 and passes the value on.
std::vector<StreakDTO> DbDataProviderOldIos::GetStreaks(bool noMistakes) {
  return _db.ExecuteSelectQuery(noMistakes ? "SELECT * FROM streaks_nomistakes;" : "SELECT * FROM streaks;",
                                [](const DbRow& row) {
                                  return StreakDTO{.id = ReadInt(row, "id"),
                                                   .streak = ReadInt(row, "streak"),
                                                   .tl = row.Integer("tl"),
                                                   .gameType = ReadInt(row, "gameType"),
                                                   .difficulty = ReadInt(row, "difficulty"),
                                                   .statistics = ReadInt(row, "statistics"),
                                                   .mode = ReadInt(row, "mode")};
                                });
}

// Reads only the columns that the medals and seasons need; the day, month and year of an award
// stay behind.
std::vector<SeasonalAwardDTO> DbDataProviderOldIos::GetSeasonalAwards() {
  return _db.ExecuteSelectQuery("SELECT * FROM seasonal_awards;", [](const DbRow& row) {
    return SeasonalAwardDTO{.season_id = ReadInt(row, "season_id"),
                            .theme = row.Text("theme"),
                            .type = ReadInt(row, "type"),
                            .tl = row.Integer("tl")};
  });
}

// Both settings tables have the same two columns. The name is their primary key, so no row
// overwrites another one in the map.
SettingsDTO DbDataProviderOldIos::ReadSettings(const std::string& table) {
  SettingsDTO settings;
  _db.ForEachRow("SELECT name, value from " + table + ";",
                 [&](const DbRow& row) { settings.Values[row.Text("name")] = row.Text("value"); });
  return settings;
}

}  // namespace migration
