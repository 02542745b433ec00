// Tests the import from the game's predecessors on Android and iOS. SQLite would reject most damaged database
// files, so each input contains the tables as JSON instead:
//
//   {"SeasonMedal": [{"date": "05.01.2021", "seasonId": 1000000, "medal": "GOLD"}]}
#include <algorithm>

#include "base/text.h"
#include "core/saves/preferences.h"
#include "features/migration/android/cell_converters.h"
#include "features/migration/android/seasons.h"
#include "features/migration/ios/seasons.h"
#include "features/migration/ios/trends.h"
#include "features/migration/saves/calendar.h"
#include "features/migration/saves/old_dates.h"
#include "features/migration/steps/exceptions.h"
#include "fuzz/frame/fuzz_target.h"
#include "game/levels/selection/level_provider.h"
#include "tests/core/temporary_folder.h"

namespace fuzz {

namespace {
using namespace migration;
using core::Json;

// A fixed date instead of the clock, so that an input gives the same result on any day.
const base::DateTime InstallDate(2020, 1, 1);

// A database with the tables of the old Android or iOS app.
class OldDatabase {
 public:
  // Creates the tables from the seed file, then remembers their columns and rows. The script is
  // cut at every semicolon, so a seed file must not have one inside a text value or a trigger.
  explicit OldDatabase(const std::string& application) {
    base::WriteFileSafely(File(), "");
    _database.Open(File());
    // SQLite then doesn't wait for the disk after each change. A file that is filled again for
    // each input doesn't need to survive a power failure.
    _database.ExecuteQuery("PRAGMA synchronous = OFF");
    for (const std::string& statement : base::Split(ReadSeedFile("fuzz/seeds/" + application + ".sql"), ';'))
      if (!base::Trim(statement).empty()) _database.ExecuteQuery(statement);
    // Has to follow the seed statements, because it lists the tables that they created. The column
    // lists are fixed here, before any import can add columns.
    for (const auto& table : SelectNames("SELECT name FROM sqlite_master WHERE type = 'table'"))
      AddTableToSeed(table);
  }
  base::Path File() const { return _folder.path / "sudoku.db"; }
  std::string Seed() const { return Json(_originalRows).ToText(); }

  // Replaces all rows with those of the input. Skips rows that the tables don't allow. Returns false if the
  // input isn't a JSON object.
  bool ReplaceRows(FuzzInput input) {
    // Parsed before the tables are touched, so a rejected input leaves the rows of the previous
    // one in place.
    const auto tables = Json::Parse(base::AsText(input));
    if (!tables || !tables->IsObject()) return false;
    // One transaction for all tables spares SQLite a commit for each row. A row that breaks a
    // constraint only undoes its own INSERT, so the transaction goes on with the next row.
    _database.ExecuteQuery("BEGIN");
    // Goes through the known tables, not through the input, so unknown table names in the input
    // are ignored and never get into an SQL statement.
    for (const auto& [table, columns] : _columnsOfTables) {
      _database.ExecuteQuery("DELETE FROM " + table);
      for (const Json& row : tables->Get(table).Items()) InsertRow(table, columns, row);
    }
    _database.ExecuteQuery("COMMIT");
    return true;
  }

 private:
  // The query must return a column called "name".
  std::vector<std::string> SelectNames(const std::string& query) {
    return _database.ExecuteSelectQuery(query, [](const core::DbRow& row) { return row.Text("name"); });
  }

  // Stores the column names for InsertRow and adds the rows to the JSON that Seed() returns, in
  // the form that ReplaceRows reads.
  void AddTableToSeed(const std::string& table) {
    std::vector<std::string>& columns = _columnsOfTables[table];
    columns = SelectNames("SELECT name FROM pragma_table_info('" + table + "')");
    Json::List rows;
    _database.ForEachRow("SELECT * FROM " + table, [&](const core::DbRow& row) {
      Json::Object values;
      for (const std::string& column : columns) {
        // A null is expressed by leaving the column out of the row's object.
        if (row.IsNull(column)) continue;
        const std::string text = row.Text(column);
        const std::int64_t integer = row.Integer(column);
        // Only text that looks exactly like the integer becomes a JSON number. "42" does, while
        // "007" differs from "7" and "1.5" differs from "1", so both stay text and lose nothing.
        const bool isInteger = text == std::to_string(integer);
        values.emplace_back(column, isInteger ? Json(integer) : Json(text));
      }
      rows.emplace_back(std::move(values));
    });
    _originalRows.emplace_back(table, std::move(rows));
  }

  // Columns, placeholders and values have the same count and order. The columns date and medal
  // give "(date, medal) VALUES (?, ?)", and the values are bound separately, so text from the
  // input never becomes part of the SQL.
  void InsertRow(const std::string& table, const std::vector<std::string>& columns, const Json& row) {
    std::vector<core::DbValue> values;
    for (const std::string& column : columns) values.push_back(ToDatabaseValue(row.Get(column)));
    const std::vector<std::string> placeholders(columns.size(), "?");
    try {
      // List the column names, because the import of an iOS database adds more columns.
      _database.ExecuteQuery(base::Format("INSERT INTO {0} ({1}) VALUES ({2})", table,
                                          base::Join(columns, ", "), base::Join(placeholders, ", ")),
                             values);
    } catch (const MigrationDbException&) {
      // the table doesn't allow one of the values
    }
  }

  // Integers are tested before other numbers, so that a whole number is stored as an integer and
  // not as a floating-point value. Whatever is neither a number nor text, such as a list or an
  // object, gives an empty value.
  static core::DbValue ToDatabaseValue(const Json& value) {
    if (value.IsInteger()) return *value.AsInteger();
    if (value.IsNumber()) return *value.AsNumber();
    if (value.IsText()) return *value.AsText();
    return {};
  }

  // Declared before the connection and therefore destroyed after it, so the connection is gone
  // before the folder that holds its file.
  core::TemporaryFolder _folder;
  DbConnection _database;
  // The columns of each table as the seed file made them. ReplaceRows takes both the tables to
  // fill and the columns to list from here.
  std::map<std::string, std::vector<std::string>> _columnsOfTables;
  Json::Object _originalRows;
};

// Finds no level for any request and gives -1 as the first id. It lets ConvertSavedGame run
// without real level packs.
class EmptyLevelProvider final : public game::ILevelProvider {
  using Level = std::optional<game::LevelConfig>;
  std::set<base::LevelDifficulty> GetAvailableDifficulties(base::GameMode) override { return {}; }
  Level TryGetLevelData(base::GameMode, const game::LevelProperties&) override { return {}; }
  Level TryGetLevelData(base::GameMode, base::LevelDifficulty, game::IExcludedLevelSaveManager&,
                        base::GameType) override {
    return {};
  }
  Level TryGetLevelData(base::GameMode, base::LevelDifficulty, base::GameType) override { return {}; }
  int GetFirstLevelId(base::GameMode, base::LevelDifficulty) override { return -1; }
};

// Counts the games that convert without a MigrationException. Any other exception isn't caught
// here and leaves the function, so it shows up as a failure of the import.
int CountReadableGames(const DbDataProviderOldAndroid::Games& games) {
  const auto isReadable = [](const SudokuGameDTO* game) {
    EmptyLevelProvider dailyLevels;
    const bool isInNotesMode = false;
    try {
      ConvertSavedGame(*game, isInNotesMode, dailyLevels);
      return true;
    } catch (const MigrationException&) {
      return false;
    }
  };
  return static_cast<int>(std::ranges::count_if(games, isReadable));
}

FuzzTarget CreateAndroidDatabaseTarget() {
  // Static, so that the function that is returned can use it without a capture and long after this
  // call. All inputs share this one database file.
  static OldDatabase database("android");
  const auto read = [](FuzzInput input) {
    if (!database.ReplaceRows(input)) return false;
    // A new reader for each input, opened after the rows are committed, so it keeps nothing from
    // the previous input.
    DbDataProviderOldAndroid oldData;
    oldData.Initialize(database.File());
    // The dates of daily levels are split at '-' and those of medals at '.'. The results are
    // dropped, because only the parsing is tested.
    for (const SudokuGameDTO* game : oldData.GetDCLevels()) ParseOldDate(*game->dcDate, '-');
    for (const AchievementDTO& medal : oldData.GetAchievements()) ParseOldDate(medal.date, '.');
    oldData.KillerTutorialShown();
    return CountReadableGames(oldData.GetLevelsInProgress()) > 0;
  };
  return {"Android database", read, {database.Seed()}};
}

// Both imports write to the same store in memory, so nothing is left over for the next input.
void ImportIosSettingsAndSeasons(DbDataProviderOldIos& oldData) {
  core::MemoryPreferences preferences;
  core::KeyValueDataProvider store(preferences);
  MigrateTrends(oldData.GetSettings(), store);
  OldSeasons::Read(oldData.GetSeasonalSettings(), oldData.GetSeasonalAwards(), InstallDate).Store(store);
}

void ImportIosCalendar(DbDataProviderOldIos& oldData) {
  daily::DailyChallengeCommonData calendar;
  // Rows whose year, month and day don't form a date are skipped. The percentage becomes a
  // fraction: 75 is passed on as 0.75.
  for (const DcLevelDTO& level : oldData.GetDCLevels())
    if (const auto day = TryMakeDate(level.year, level.month, level.day))
      FillDcFromLevelProgress(calendar, *day, static_cast<float>(level.percentage) / 100);
  // Called only to run the reading code; the months aren't used.
  oldData.GetDcMonths();
}

FuzzTarget CreateIosDatabaseTarget() {
  static OldDatabase database("ios");
  const auto read = [](FuzzInput input) {
    if (!database.ReplaceRows(input)) return false;
    DbDataProviderOldIos oldData;
    oldData.Initialize(database.File());
    ImportIosSettingsAndSeasons(oldData);
    ImportIosCalendar(oldData);
    const bool onlyWithoutMistakes = false;
    oldData.GetStreaks(onlyWithoutMistakes);
    // True only if the input has at least one completed and one started level. An input with just
    // one kind has still been through all the steps above.
    return !oldData.GetCompletedLevels().empty() && !oldData.GetStartedLevels().empty();
  };
  return {"iOS database", read, {database.Seed()}};
}

// Writes the input as an XML file into the subfolder shared_prefs, where Android apps keep their
// preferences, and gives PrefUtils the folder above it. The folder is static, and each input
// overwrites the same file.
bool ImportAndroidPreferences(FuzzInput input) {
  static const core::TemporaryFolder oldFolder;
  const std::string fileName(PrefUtils::PreferencesFileName);
  base::MakeFolder(oldFolder.path / "shared_prefs");
  base::WriteFileSafely(oldFolder.path / "shared_prefs" / (fileName + ".xml"), input);
  core::MemoryPreferences preferences;
  core::KeyValueDataProvider store(preferences);
  // The medal stays the same for each input, so only the preferences vary.
  const std::array medalsOfPlayer{
      SeasonMedalNewDTO{.receipt_time_unix = 1600000000, .seasonId = 1000000, .medal = "GOLD"}};
  try {
    return MigrateOldLiveOpsData(PrefUtils(oldFolder.path, fileName), medalsOfPlayer, InstallDate, store);
  } catch (const std::runtime_error&) {
    return false;  // the real import would only lose this event
  }
}
}  // namespace

std::vector<FuzzTarget> ListFuzzTargets() {
  return {CreateAndroidDatabaseTarget(),
          CreateIosDatabaseTarget(),
          {"Android preferences", ImportAndroidPreferences, {ReadSeedFile("fuzz/seeds/android.xml")}}};
}

}  // namespace fuzz
