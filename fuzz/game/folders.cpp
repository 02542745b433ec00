#include "fuzz/game/folders.h"

#include <set>

#include "base/number_text.h"
#include "base/text.h"
#include "features/migration/ios/save_files.h"
#include "features/migration/saves/db_connection.h"
#include "features/migration/steps/exceptions.h"
#include "fuzz/frame/damage.h"
#include "fuzz/frame/readers.h"

namespace fuzz {

namespace {
constexpr int ValuesPerFile = 5;

core::DbValue DamageCell(const core::DbRow& row, base::Random& random) {
  const std::string type = row.Text("type");
  if (type == "text") return Damage(row.Text("value"), random);
  if (type == "blob") {
    const std::string blob = Damage(base::AsText(row.Blob("value")), random);
    return base::Bytes(blob.begin(), blob.end());
  }
  const core::Json value = DamageValue(row.Integer("value"), random);
  if (value.IsInteger()) return *value.AsInteger();
  if (value.IsNumber()) return *value.AsNumber();
  return value.IsText() ? core::DbValue(*value.AsText()) : core::DbValue();
}

// Damages some values in a database. Returns the number of damaged values, which is 0 if all tables are
// empty.
int DamageDatabase(const base::Path& file, base::Random& random) {
  migration::DbConnection database;
  database.Open(file);
  const auto columns = database.ExecuteSelectQuery(
      "SELECT t.name AS t, c.name AS c FROM sqlite_master t, pragma_table_info(t.name) c WHERE t.type = "
      "'table'",
      [](const core::DbRow& row) { return std::pair(row.Text("t"), row.Text("c")); });
  int done = 0;
  for (int tries = 0; tries < 100 && done < ValuesPerFile; ++tries) {
    const auto& [table, column] = AnyOf(columns, random);
    const auto rows = database.ExecuteSelectQuery(
        base::Format("SELECT rowid AS row, {1} AS value, typeof({1}) AS type FROM {0}", table, column),
        [](const core::DbRow& row) { return row; });
    if (rows.empty()) continue;
    const core::DbRow& row = AnyOf(rows, random);
    try {
      database.ExecuteQuery(base::Format("UPDATE {0} SET {1} = ? WHERE rowid = ?", table, column),
                            std::array{DamageCell(row, random), core::DbValue(row.Integer("row"))});
      ++done;
    } catch (const migration::MigrationDbException&) {
      // the table doesn't allow this value
    }
  }
  return done;
}

// Returns a saved game of the earlier iOS app. It stores the cells column by column. Each cell has its digit,
// and whether the digit is part of the puzzle.
base::Bytes IosGame() {
  constexpr std::string_view Givens =
      "806000907700600020031002006014807000007000600000206470100500860060001005308000702";
  constexpr std::size_t Header = 24, Lines = 9;
  base::Bytes bytes(migration::GameProgressDTO::SizeOf);
  for (std::size_t i = 0; i < Givens.size(); ++i) {
    const std::size_t at = Header + migration::CellDataDTO::SizeOf * (i / Lines + Lines * (i % Lines));
    bytes[at] = static_cast<std::uint8_t>(Givens[i] - '0');
    bytes[at + 1] = Givens[i] != '0';
  }
  return bytes;
}
}  // namespace

void WriteOldFiles(const std::string& application, const base::Path& folder) {
  base::WriteFileSafely(folder / "sudoku.db", "");
  migration::DbConnection database;
  database.Open(folder / "sudoku.db");
  for (const std::string& statement : base::Split(SeedFile("fuzz/seeds/" + application + ".sql"), ';'))
    if (!base::Trim(statement).empty()) database.ExecuteQuery(statement);
  if (application == "ios") {
    for (const char* name : {"save_st", "save_dc_2026_3_2"}) base::WriteFileSafely(folder / name, IosGame());
  } else {
    for (const std::string name : {"preferences", "game_data"})
      base::WriteFileSafely(folder / ("shared_prefs/com.vardimont.sudoku_" + name + ".xml"),
                            SeedFile("fuzz/seeds/android.xml"));
  }
}

void DamageFolder(const base::Path& folder, int oneIn, base::Random& random, Tally& tally) {
  std::set<base::Path> files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    // Skip the data of the simulated servers and the simulated device.
    const base::Path top = *entry.path().lexically_relative(folder).begin();
    if (entry.is_regular_file() && top != "servers" && top != "native") files.insert(entry.path());
  }
  for (const base::Path& file : files) {
    const base::Path extension = file.extension();
    if (extension == ".sqlite" || extension == ".db") {
      tally["damaged values in " + file.filename().string()] += DamageDatabase(file, random);
    } else if (extension == ".json") {
      std::string content = base::ReadText(file).value();
      for (int i = 0; i < ValuesPerFile; ++i) content = Damage(content, random);
      base::WriteFileSafely(file, content);
      tally["damaged values in " + file.filename().string()] += ValuesPerFile;
    } else if (base::FileExists(file) && OneIn(oneIn, random)) {
      base::WriteFileSafely(file, Damage(base::ReadText(file).value(), random));
      ++tally["damaged stored files"];
    }
  }
}

}  // namespace fuzz
