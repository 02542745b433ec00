/*
 * Damages stored files in a way that fits their format, and builds folders like those of the old
 * apps. DamageFilesIn first lists the files, then changes single values in databases, damages JSON
 * files as text, and picks some of the remaining files at random. CreateOldAppFiles fills a folder
 * from seed files, which a caller can then damage before the game imports it. The game should not
 * be running while its own folder is damaged; the fuzz rounds kill it first.
 */
#include "fuzz/game/folders.h"

#include <set>

#include "base/text.h"
#include "features/migration/ios/save_files.h"
#include "features/migration/saves/db_connection.h"
#include "features/migration/steps/exceptions.h"
#include "fuzz/frame/damage.h"
#include "fuzz/frame/fuzz_target.h"

namespace fuzz {

namespace {
// MaxTries ends the loop in DamageDatabase if the tables are empty or keep rejecting the new
// values.
constexpr int ValuesPerFile = 5, MaxTries = 100;

// Returns a damaged copy of the value in the row's column `value`. The column `type` contains its SQLite
// type.
core::DbValue DamageDatabaseValue(const core::DbRow& row, base::Random& random) {
  const std::string type = row.Text("type");
  if (type == "text") return Damage(row.Text("value"), random);
  if (type == "blob") {
    const std::string blob = Damage(base::AsText(row.Blob("value")), random);
    return base::Bytes(blob.begin(), blob.end());
  }
  // The damaged value may have another type than the old one. SQLite stores text even in an
  // integer column, unless the table is strict or a constraint forbids it.
  const core::Json damaged = DamageValue(row.Integer("value"), random);
  // Integers are checked first, so that a whole number isn't stored as a floating-point number.
  if (damaged.IsInteger()) return *damaged.AsInteger();
  if (damaged.IsNumber()) return *damaged.AsNumber();
  if (damaged.IsText()) return *damaged.AsText();
  return {};
}

struct Column {
  std::string table;
  std::string name;
};

std::vector<Column> ListColumns(migration::DbConnection& database) {
  return database.ExecuteSelectQuery(
      "SELECT t.name AS t, c.name AS c FROM sqlite_master t, pragma_table_info(t.name) c WHERE t.type = "
      "'table'",
      [](const core::DbRow& row) { return Column{.table = row.Text("t"), .name = row.Text("c")}; });
}

// Damages some values in a database. Returns the number of damaged values, which is 0 if all tables are
// empty.
int DamageDatabase(const base::Path& file, base::Random& random) {
  migration::DbConnection database;
  database.Open(file);
  const std::vector<Column> columns = ListColumns(database);
  int damagedValues = 0;
  for (int tries = 0; tries < MaxTries && damagedValues < ValuesPerFile; ++tries) {
    const auto& [table, column] = ChooseFrom(columns, random);
    // SQL parameters can't stand for table or column names, so these are inserted as text, while
    // the UPDATE below binds its values. The rowid identifies the chosen row even if other rows
    // contain the same value. The rows are read again in each try, so they include earlier damage.
    const auto rows = database.ExecuteSelectQuery(
        base::Format("SELECT rowid AS row, {1} AS value, typeof({1}) AS type FROM {0}", table, column),
        [](const core::DbRow& row) { return row; });
    if (rows.empty()) continue;
    const core::DbRow& row = ChooseFrom(rows, random);
    try {
      database.ExecuteQuery(base::Format("UPDATE {0} SET {1} = ? WHERE rowid = ?", table, column),
                            std::array{DamageDatabaseValue(row, random), core::DbValue(row.Integer("row"))});
      ++damagedValues;
    } catch (const migration::MigrationDbException&) {
      // the table doesn't allow this value
    }
  }
  return damagedValues;
}

// Damages some values in a JSON file, and returns their number.
int DamageJsonFile(const base::Path& file, base::Random& random) {
  std::string content = base::ReadText(file).value();
  for (int i = 0; i < ValuesPerFile; ++i) content = Damage(content, random);
  base::WriteFileSafely(file, content);
  return ValuesPerFile;
}

// Returns a saved game in the format of the old iOS app, which stores the cells column by column.
base::Bytes CreateIosSavedGame() {
  constexpr std::string_view Givens =
      "806000907700600020031002006014807000007000600000206470100500860060001005308000702";
  constexpr std::size_t HeaderSize = 24, BoardSize = 9;
  base::Bytes bytes(migration::GameProgressDTO::SizeOf);
  for (std::size_t row = 0; row < BoardSize; ++row)
    for (std::size_t column = 0; column < BoardSize; ++column) {
      const char digit = Givens[row * BoardSize + column];
      // The digits above are listed row by row, but the file needs them column by column. For
      // example, the 6 in row 0, column 2 is digit 2 of the text, but cell 2 * 9 + 0 = 18 of the
      // file. Its two bytes become 6 and 1; an empty cell gets 0 and 0.
      const std::size_t cellIndex = column * BoardSize + row;
      std::uint8_t* const cell = &bytes[HeaderSize + cellIndex * migration::CellDataDTO::SizeOf];
      cell[0] = static_cast<std::uint8_t>(digit - '0');
      cell[1] = digit != '0';
    }
  return bytes;
}

// Returns all files in a folder, except those of the simulated servers and the simulated device.
std::set<base::Path> FindPlayerFiles(const base::Path& folder) {
  // The set sorts the paths. The iterator's order is unspecified, so without sorting, the same
  // round number could damage different files.
  std::set<base::Path> files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    // The first part of the relative path decides: "servers/a/b.json" results in "servers".
    const base::Path topFolder = *entry.path().lexically_relative(folder).begin();
    const bool isFromServers = topFolder == "servers", isFromSimulatedDevice = topFolder == "native";
    if (entry.is_regular_file() && !isFromServers && !isFromSimulatedDevice) files.insert(entry.path());
  }
  return files;
}
}  // namespace

void CreateOldAppFiles(const std::string& application, const base::Path& folder) {
  // SQLite treats an empty file as a database without tables.
  base::WriteFileSafely(folder / "sudoku.db", "");
  migration::DbConnection database;
  database.Open(folder / "sudoku.db");
  // Splitting at each semicolon means that the seed files can't have one inside a text value or a
  // trigger. The blank rest after the last statement is skipped.
  for (const std::string& statement : base::Split(ReadSeedFile("fuzz/seeds/" + application + ".sql"), ';'))
    if (!base::Trim(statement).empty()) database.ExecuteQuery(statement);
  if (application == "ios") {
    for (const char* name : {"save_st", "save_dc_2026_3_2"})
      base::WriteFileSafely(folder / name, CreateIosSavedGame());
  } else {
    for (const std::string name : {"preferences", "game_data"})
      base::WriteFileSafely(folder / ("shared_prefs/com.vardimont.sudoku_" + name + ".xml"),
                            ReadSeedFile("fuzz/seeds/android.xml"));
  }
}

void DamageFilesIn(const base::Path& folder, int filesPerDamage, base::Random& random,
                   DamageCounts& damageCounts) {
  // The list is complete before the first change. A file on it can be gone when its turn comes,
  // because SQLite may delete its "-wal" file when a database is closed, so the last branch checks
  // that the file still exists.
  for (const base::Path& file : FindPlayerFiles(folder)) {
    const base::Path extension = file.extension();
    const bool isDatabase = extension == ".sqlite" || extension == ".db", isJson = extension == ".json";
    if (isDatabase || isJson) {
      const int damagedValues = isDatabase ? DamageDatabase(file, random) : DamageJsonFile(file, random);
      // Files with the same name in different folders share one count.
      damageCounts["damaged values in " + file.filename().string()] += damagedValues;
    } else if (base::FileExists(file) && OneIn(filesPerDamage, random)) {
      base::WriteFileSafely(file, Damage(base::ReadText(file).value(), random));
      ++damageCounts["damaged stored files"];
    }
  }
}

}  // namespace fuzz
