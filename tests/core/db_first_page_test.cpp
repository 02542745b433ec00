// Damages the first page of the save database, which lists the tables. The game must repair a single wrong
// bit without losing any rows. In files that the current release created, it must even restore the whole
// page.
#include <gtest/gtest.h>

#include <algorithm>
#include <span>

#include "base/random.h"
#include "base/text.h"
#include "core/saves/db_provider.h"
#include "tests/core/events.h"
#include "tests/core/temporary_folder.h"

namespace core {
namespace {

// Tables that an earlier release may have created: with different SQL, in a different order, and including a
// table that the game no longer reads.
constexpr std::string_view TablesOfEarlierRelease = R"(
CREATE TABLE cups (receipt_time_unix BIGINT);
CREATE TABLE "season_medal" (medal TEXT, "seasonId" INT, receipt_time_unix BIGINT);
CREATE TABLE dc_statistics (id INTEGER PRIMARY KEY, mistakes INT, score INT, time_played FLOAT);
CREATE TABLE statistics (id INTEGER PRIMARY KEY, mistakes INT, score INT, time_played FLOAT);
CREATE TABLE started_levels (id INTEGER PRIMARY KEY AUTOINCREMENT, mode INT, level_id INT, difficulty INT,
  game_type INT DEFAULT 0, time_unix INT DEFAULT 7);
CREATE TABLE excluded_levels (id INTEGER PRIMARY KEY AUTOINCREMENT, difficulty INT, level_id INT, mode INT,
  game_type INT DEFAULT 0);
CREATE TABLE completed_levels (time_unix INT DEFAULT 7, id INTEGER PRIMARY KEY);
CREATE TABLE dc_completed_levels (time_unix INT DEFAULT 7, date_unix INT, id INTEGER PRIMARY KEY);
CREATE TABLE saved_progress_old (data BLOB);
CREATE TABLE saved_progress (version TEXT, serializer INT, time_unix INT DEFAULT 7, level BLOB, data BLOB,
  excluded_id INTEGER PRIMARY KEY AUTOINCREMENT);
CREATE TABLE dc_saved_progress (version TEXT, serializer INT, time_unix INT DEFAULT 7, config BLOB, data BLOB,
  date TEXT, id INTEGER PRIMARY KEY AUTOINCREMENT);
CREATE TABLE liveops_saved_progress (version TEXT, serializer INT, config BLOB, data BLOB, level_id INT,
  event_id INT, id INTEGER PRIMARY KEY AUTOINCREMENT);
PRAGMA user_version = 8;
)";

class FirstPage : public testing::Test {
 protected:
  static constexpr int PageSize = 4096;

  // Creates a database file with rows in all tables that the game reads, as far as the schema has them.
  base::Bytes CreateDatabaseFile(const DbSchema& schema) const {
    const TemporaryFolder folder;
    DbProvider db(folder.path / "db.sqlite", "", schema);
    db.DoTransactionCommand(
        [](DbCommand& command) {
          for (const char* sql :
               {"INSERT INTO started_levels (level_id, difficulty, mode) WITH RECURSIVE numbers (n) AS "
                "(SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < 400) SELECT n, n % 7, 0 FROM "
                "numbers",
                "INSERT INTO excluded_levels (level_id, difficulty, mode) "
                "SELECT level_id, difficulty, mode FROM started_levels",
                "INSERT INTO completed_levels (id) SELECT id FROM started_levels",
                "INSERT INTO statistics (id, time_played, score, mistakes) "
                "SELECT id, id + 0.5, 3 * id, id % 3 FROM started_levels",
                "INSERT INTO dc_completed_levels (id, date_unix) SELECT id, 86400 * id FROM started_levels",
                "INSERT INTO dc_statistics (id, time_played, score, mistakes) "
                "SELECT id, id + 0.25, 5 * id, 1 FROM started_levels",
                "INSERT INTO saved_progress (data, level) VALUES (randomblob(9000), x'01')",
                "INSERT INTO dc_saved_progress (date, config, data) VALUES (86400, x'02', randomblob(5000))",
                "INSERT INTO liveops_saved_progress (event_id, level_id, config, data) "
                "VALUES (1, 2, x'03', x'04')",
                "INSERT INTO cups VALUES (5)",
                "INSERT INTO season_medal (receipt_time_unix, seasonId, medal) VALUES (6, 7, 'gold')"})
            if (HasTableOf(command, sql)) command.Execute(sql);
        },
        "test");
    db.Vacuum();
    return *base::ReadFile(db.FilePath());
  }

  // Returns false if the schema is too old to have the table into which `insert` writes.
  static bool HasTableOf(DbCommand& command, std::string_view insert) {
    const char* findTable = "SELECT name FROM sqlite_master WHERE @sql LIKE 'INSERT INTO ' || name || ' %'";
    return !command.Select(findTable, {{"@sql", insert}}).empty();
  }
  static DbSchema SchemaOfVersion(std::int64_t version) {
    DbSchema schema = GetSaveDatabaseSchema();
    schema.version = version;
    schema.tables.clear();  // these are the tables of the current version
    return schema;
  }

  // Opens the database, which may repair it. Then opens it again, and returns everything that the game reads
  // from it.
  std::string ReadAllValues(const base::Bytes& file) const {
    const TemporaryFolder folder;
    const base::Path path = folder.path / "db.sqlite";
    base::WriteFileSafely(path, file);
    DbProvider(path).Vacuum();
    DbProvider db(path);
    std::string values;
    for (const DbTable& table : GetSaveDatabaseSchema().tables)
      for (const DbColumn& column : table.columns)
        values += db.DoCommand([&](DbCommand& command) {
          return command
              .Select(base::Format("SELECT group_concat(value) AS text FROM "
                                   "(SELECT quote({0}) AS value FROM {1} ORDER BY rowid)",
                                   column.name, table.name))[0]
              .Text("text");
        });
    return values;
  }

  TestProject project;
  DbSchema earlierSchema{.tableCreationScript = TablesOfEarlierRelease};
};

TEST_F(FirstPage, IsRepairedWithoutLossIfASingleBitIsWrong) {
  base::Random random(1);
  for (const auto& [schema, testedBits] : {std::pair{GetSaveDatabaseSchema(), 60}, {earlierSchema, 4}}) {
    const base::Bytes intactFile = CreateDatabaseFile(schema);
    const std::string intactValues = ReadAllValues(intactFile);
    ASSERT_GT(intactValues.size(), 20'000u);
    for (int i = 0; i < testedBits; ++i) {
      const int bit = random.Range(0, 8 * PageSize);
      base::Bytes damagedFile = intactFile;
      damagedFile[static_cast<std::size_t>(bit / 8)] ^= static_cast<std::uint8_t>(1 << bit % 8);
      EXPECT_TRUE(ReadAllValues(damagedFile) == intactValues) << "bit " << bit;
    }
  }
}

// The first page of a file lists its tables, and on which pages their rows begin. Files of old versions have
// fewer tables. If the game repaired such a file with the first page of a later version, the new tables would
// contain rows of other tables.
TEST_F(FirstPage, IsRepairedWithoutLossInFilesOfOldVersions) {
  const std::int64_t currentVersion = GetSaveDatabaseSchema().version;
  for (std::int64_t version = 0; version < currentVersion; ++version) {
    const base::Bytes intactFile = CreateDatabaseFile(SchemaOfVersion(version));
    const std::string intactValues = ReadAllValues(intactFile);
    const std::size_t fileHeader = 0;
    // In the page, "table" is followed by the name of a table. The newest table comes first.
    const std::string_view entryStart = "table";
    const std::size_t nameOfNewestTable = base::AsText(intactFile).find(entryStart) + entryStart.size();
    for (const std::size_t damagedByte : {fileHeader, nameOfNewestTable}) {
      base::Bytes damagedFile = intactFile;
      damagedFile[damagedByte] ^= 1;
      EXPECT_TRUE(ReadAllValues(damagedFile) == intactValues)
          << "version " << version << ", byte " << damagedByte;
    }
  }
}

TEST_F(FirstPage, IsRepairedWithoutLossIfAWordIsWrongEverywhere) {
  const base::Bytes intactFile = CreateDatabaseFile(GetSaveDatabaseSchema());
  for (const auto& [word, wrongWord] : {std::pair{"TABLE comp", "TABLE!comp"}, {"level_id", "devil_ip"}}) {
    const std::string damagedFile = base::Replace(std::string(base::AsText(intactFile)), word, wrongWord);
    const auto bytes = base::AsBytes(damagedFile);
    EXPECT_TRUE(ReadAllValues({bytes.begin(), bytes.end()}) == ReadAllValues(intactFile)) << wrongWord;
  }
}

TEST_F(FirstPage, IsRepairedWithoutLossIfItsEndOrAllOfItIsMissing) {
  const TemporaryFolder folder;
  const base::Path path = folder.path / "db.sqlite";
  base::WriteFileSafely(path, CreateDatabaseFile(GetSaveDatabaseSchema()));
  // The first page also stores where the list of free pages begins. Delete some data to make sure that this
  // list isn't empty.
  const auto addFreePagesToList = [](DbCommand& command) { command.Execute("DELETE FROM saved_progress"); };
  DbProvider(path).DoCommand(addFreePagesToList);
  const base::Bytes intactFile = *base::ReadFile(path);
  for (const int missingBytes : {512, 2000, PageSize}) {
    base::Bytes damagedFile = intactFile;
    std::fill_n(damagedFile.begin() + PageSize - missingBytes, missingBytes, 0);
    EXPECT_TRUE(ReadAllValues(damagedFile) == ReadAllValues(intactFile)) << missingBytes;
  }
}

// Earlier releases stored the tables on different pages. If the game replaced a lost first page with the
// first page of a new file, it would mix up the tables.
TEST_F(FirstPage, IsNotReplacedByThatOfANewFileIfAnEarlierReleaseCreatedTheFile) {
  base::Bytes damagedFile = CreateDatabaseFile(earlierSchema);
  std::fill_n(damagedFile.begin(), PageSize, 0);
  EXPECT_EQ(ReadAllValues(damagedFile), "");
}

TEST_F(FirstPage, StaysUnchangedInAnIntactFileWhoseTablesWereCreatedByOtherSql) {
  const std::string tables(TablesOfEarlierRelease);
  const std::string withoutAutoIncrement = base::Replace(tables, " AUTOINCREMENT", "");
  const std::string withShortIdType = base::Replace(withoutAutoIncrement, "id INTEGER", "id INT");
  const auto skipFileHeader = [](std::span<const std::uint8_t> databaseFile) {
    constexpr std::size_t HeaderSize = 100;  // contains a change counter
    return databaseFile.subspan(HeaderSize);
  };
  for (const std::string& sql : {tables, withoutAutoIncrement, withShortIdType}) {
    const TemporaryFolder folder;
    const base::Path path = folder.path / "db.sqlite";
    const base::Bytes before = CreateDatabaseFile({.tableCreationScript = sql});
    base::WriteFileSafely(path, before);
    DbProvider(path).Vacuum();  // as the game does at startup
    const base::Bytes after = *base::ReadFile(path);
    EXPECT_TRUE(std::ranges::equal(skipFileHeader(before), skipFileHeader(after))) << sql;
    EXPECT_TRUE(project.events.sent.empty()) << "the file must not be reported as damaged: " << sql;
  }
}

}  // namespace
}  // namespace core
