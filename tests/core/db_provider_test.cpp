#include "core/saves/db_provider.h"

#include <gtest/gtest.h>

#include "core/reports/log.h"
#include "tests/core/events.h"
#include "tests/core/temporary_folder.h"

namespace core {
namespace {

class Database : public testing::Test {
 protected:
  static std::int64_t Number(DbProvider& db, std::string_view sql) {
    return db.DoCommand([&](DbCommand& command) { return command.Select(sql)[0].Integer("n"); });
  }
  static void AddLevel(DbCommand& command, int id) {
    command.Execute("INSERT INTO started_levels (level_id, difficulty, mode) VALUES (@id, 1, 0)",
                    {{"@id", id}});
  }

  TestProject project;
  TemporaryFolder folder;
  base::Path file = folder.path / "it's \"db\".sqlite";
};

TEST_F(Database, EveryOlderFileEndsAtTheLastVersion) {
  const std::string tables =
      "SELECT COUNT(*) AS n FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite%'";
  for (const int version : {-1, 0, 6, 8}) {  // -1: there is no file yet
    file = folder.path / (std::to_string(version) + file.filename().string());
    DbSchema older = SaveDatabaseSchema();
    older.version = version;
    if (version >= 0)
      DbProvider(file, "", older)
          .DoTransactionCommand([](DbCommand& command) { AddLevel(command, 7); }, "test");
    DbProvider db(file);
    ASSERT_TRUE(db.Initialized());
    db.Vacuum();
    EXPECT_EQ(Number(db, "SELECT user_version AS n FROM pragma_user_version"), 8);
    EXPECT_EQ(Number(db, tables), 11);
    EXPECT_EQ(Number(db, "SELECT SUM(level_id) AS n FROM started_levels"), version >= 0 ? 7 : 0);
    EXPECT_EQ(Number(db, "SELECT COUNT(serializer) AS n FROM saved_progress"), 0);
  }
  EXPECT_TRUE(project.events.sent.empty());
}

TEST_F(Database, AMissingPatchIsPassedOver) {
  DbSchema schema = SaveDatabaseSchema();
  schema.patches.erase(7);
  const StringBuilderLog log;
  DbProvider db(file, "", schema);
  EXPECT_EQ(Number(db, "SELECT user_version AS n FROM pragma_user_version"), 8);
  EXPECT_EQ(log.GetLog(), "DbProvider: Patch for db version 7 not exists! Maybe its forgotten?\n");
}

TEST_F(Database, AFailedTransactionLeavesNoTrace) {
  DbProvider db(file);
  const auto fail = [&](const char* sql) {
    db.DoTransactionCommand(
        [&](DbCommand& command) {
          AddLevel(command, 1);
          command.Execute(sql);
        },
        "test");
  };
  EXPECT_THROW(fail("INSERT INTO nowhere VALUES (1)"), DbException);
  const auto other = [](DbCommand& command) {
    AddLevel(command, 1);
    throw std::invalid_argument("unreadable");
  };
  db.DoTransactionCommand(other, "test");
  ASSERT_EQ(project.events.sent.size(), 1u);
  EXPECT_NE(project.events.sent[0].find("\"reason\":\"database_error\",\"object\":\"[test] unreadable\""),
            std::string::npos);
  const auto withResult = [&](DbCommand& command) {
    other(command);
    return true;
  };
  EXPECT_THROW(db.DoTransactionCommand(withResult, "test"), std::invalid_argument);
  EXPECT_EQ(Number(db, "SELECT COUNT(*) AS n FROM started_levels"), 0);
}

TEST_F(Database, IdsAreNeverGivenTwice) {
  DbProvider db(file);
  const auto id = db.DoTransactionCommand(
      [](DbCommand& command) {
        AddLevel(command, 1);
        const std::int64_t first = command.LastInsertRowId();
        EXPECT_EQ(command.Execute("DELETE FROM started_levels"), 1);
        AddLevel(command, 1);
        return command.LastInsertRowId() - first;
      },
      "test");
  EXPECT_EQ(id, 1);
}

TEST_F(Database, TheFileAloneIsWholeAfterAFlush) {
  DbProvider db(file);
  db.DoTransactionCommand([](DbCommand& command) { AddLevel(command, 1); }, "test");
  db.Flush();
  const base::Path copy = folder.path / "copy.sqlite";
  std::filesystem::copy_file(file, copy);
  DbProvider copied(copy);
  EXPECT_EQ(Number(copied, "SELECT COUNT(*) AS n FROM started_levels"), 1);
}

TEST_F(Database, ValuesComeBackAsTheyWent) {
  DbProvider db(file);
  const base::Bytes blob{0, 1, 255};
  db.DoCommand([&](DbCommand& command) {
    const auto row = command.Select(
        "SELECT @a AS a, @b AS b, @c AS c, @d AS d, @e AS e",
        {{"@a", "it's"}, {"@b", 1.5f}, {"@c", blob}, {"@d", std::optional<int>()}, {"@e", base::Bytes()}})[0];
    EXPECT_EQ(row.Text("a"), "it's");
    EXPECT_EQ(row.Real("b"), 1.5);
    EXPECT_EQ(row.Blob("c"), blob);
    EXPECT_TRUE(row.IsNull("d"));
    EXPECT_FALSE(row.IsNull("e"));
  });
}

TEST_F(Database, AFailingPatchIsUndoneAndTriedAgain) {
  DbSchema schema = SaveDatabaseSchema();
  schema.patches[8] =
      "CREATE TABLE half (id INTEGER); INSERT INTO nowhere VALUES (1); PRAGMA user_version = 8;";
  DbProvider broken(file, "", schema);
  EXPECT_FALSE(broken.Initialized());
  EXPECT_EQ(broken.DoTransactionCommand([](DbCommand&) { return 5; }, "test"), 0);
  EXPECT_EQ(project.events.sent.size(), 1u);
  DbProvider mended(file);
  ASSERT_TRUE(mended.Initialized());
  EXPECT_EQ(Number(mended, "SELECT COUNT(*) AS n FROM sqlite_master WHERE name = 'half'"), 0);
}

TEST_F(Database, KeepsAFileThatIsNone) {
  base::WriteFileSafely(file, std::string(5000, 'x'));
  DbProvider db(file);
  EXPECT_TRUE(db.Initialized());
  EXPECT_EQ(base::ReadText(base::Path(file) += ".broken"), std::string(5000, 'x'));
}

TEST_F(Database, ReportsAFolderWithoutRoom) {
  base::WriteFileSafely(folder.path / "no folder", "");
  DbProvider db(folder.path / "no folder" / "db.sqlite", "Model 1");
  EXPECT_FALSE(db.Initialized());
  ASSERT_FALSE(project.events.sent.empty());
  EXPECT_NE(project.events.sent.back().find("db_create_fail {\"device_model\":\"Model 1\",\"version\":"),
            std::string::npos);
}

}  // namespace
}  // namespace core
