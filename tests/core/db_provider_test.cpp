#include "core/saves/db_provider.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <set>

#include "base/player_file.h"
#include "core/reports/string_builder_log.h"
#include "tests/core/events.h"
#include "tests/core/full_disk.h"
#include "tests/core/temporary_folder.h"

namespace core {
namespace {

class Database : public testing::Test {
 protected:
  static std::int64_t SelectNumber(DbProvider& db, std::string_view sql) {
    return db.DoCommand([&](DbCommand& command) { return command.Select(sql)[0].Integer("n"); });
  }
  static void AddLevel(DbCommand& command, int id) {
    command.Execute("INSERT INTO started_levels (level_id, difficulty, mode) VALUES (@id, 1, 0)",
                    {{"@id", id}});
  }
  static void AddLevelTo(DbProvider& db, int id = 1) {
    db.DoTransactionCommand([&](DbCommand& command) { AddLevel(command, id); }, "test");
  }
  static std::int64_t CountLevels(DbProvider& db) {
    return SelectNumber(db, "SELECT COUNT(*) AS n FROM started_levels");
  }
  static std::int64_t SumOfLevelIds(DbProvider& db) {
    return SelectNumber(db, "SELECT TOTAL(level_id) AS n FROM started_levels");
  }
  std::int64_t SumOfLevelIdsInFile() const {
    DbProvider db(file);
    return SumOfLevelIds(db);
  }
  static void ExpectCurrentTables(DbProvider& db) {
    const int currentVersion = 8, tableCount = 11;
    EXPECT_EQ(SelectNumber(db, "SELECT user_version AS n FROM pragma_user_version"), currentVersion);
    const std::string countTables =
        "SELECT COUNT(*) AS n FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite%'";
    EXPECT_EQ(SelectNumber(db, countTables), tableCount);
    const std::string readNewestColumn = "SELECT COUNT(serializer) AS n FROM saved_progress";
    EXPECT_EQ(SelectNumber(db, readNewestColumn), 0);
  }
  base::Path LogIndex() const { return base::Path(file) += "-shm"; }
  std::uintmax_t AddLevelAndGetSizeOfLogIndex() const {
    DbProvider db(file);
    AddLevelTo(db);
    EXPECT_EQ(SelectNumber(db, "SELECT COUNT(*) = MAX(id) AS n FROM started_levels"), 1);
    return std::filesystem::file_size(LogIndex());
  }
  // The offsets of the bytes that SQLite locks while a program has the database open: one in the database
  // file, and one in the index of its write-ahead log.
  static constexpr off_t ReaderLockInFile = 0x40000002, ReaderLockInLogIndex = 128;
  // Locks one byte of a file, as another process that reads the database would. To release the lock, close
  // the returned file descriptor.
  static int SimulateReader(const base::Path& lockedFile, off_t offset) {
    const int reader = open(lockedFile.c_str(), O_RDONLY);
    struct flock lock {};
    lock.l_type = F_RDLCK;
    lock.l_start = offset;
    lock.l_len = 1;
    EXPECT_EQ(fcntl(reader, F_OFD_SETLK, &lock), 0);
    return reader;
  }

  TestProject project;
  TemporaryFolder folder;
  base::Path file = folder.path / "it's \"db\".sqlite";
  int writeFailures = 0;
  const base::Subscription countingWriteFailures =
      base::Runtime::Current().writeFailed.Subscribe([this] { ++writeFailures; });
};

TEST_F(Database, CreatesAMissingFileWithTheCurrentTables) {
  DbProvider db(file);
  ASSERT_TRUE(db.Initialized());
  db.Vacuum();
  ExpectCurrentTables(db);
  EXPECT_EQ(CountLevels(db), 0);
  EXPECT_TRUE(project.events.sent.empty());
}

TEST_F(Database, UpdatesFilesOfAllVersionsAndKeepsTheirRows) {
  for (const int version : {0, 6, 8}) {
    const base::Path path = folder.path / std::to_string(version);
    DbSchema schemaOfVersion = GetSaveDatabaseSchema();
    schemaOfVersion.version = version;
    schemaOfVersion.tables.clear();  // because earlier versions lack some tables and columns
    const int level = 7;
    {
      DbProvider earlierDb(path, "", schemaOfVersion);
      AddLevelTo(earlierDb, level);
    }
    DbProvider db(path);
    ASSERT_TRUE(db.Initialized());
    db.Vacuum();
    ExpectCurrentTables(db);
    EXPECT_EQ(SumOfLevelIds(db), level);
  }
  EXPECT_TRUE(project.events.sent.empty());
}

TEST_F(Database, SchemaListsAllColumnsThatItsScriptsCreate) {
  DbProvider db(file);
  const auto createdColumns = db.DoCommand([](DbCommand& command) {
    return command.Select(
        "SELECT tables.name || '.' || columns.name AS name, "
        "iif(columns.pk OR columns.name = 'date', columns.type, '') AS type_if_it_affects_reading "
        "FROM sqlite_master AS tables, pragma_table_info(tables.name) AS columns "
        "WHERE tables.type = 'table'");
  });
  std::set<std::string> created, listed;
  for (const DbRow& column : createdColumns)
    created.insert(column.Text("name") + " " + column.Text("type_if_it_affects_reading"));
  for (const DbTable& table : GetSaveDatabaseSchema().tables)
    for (const DbColumn& column : table.columns)
      listed.insert(table.name + "." + column.name + " " + column.type);
  EXPECT_EQ(created, listed);
}

TEST_F(Database, SkipsAMissingPatch) {
  DbSchema schema = GetSaveDatabaseSchema();
  schema.patches.erase(6);
  const StringBuilderLog log;
  DbProvider db(file, "", schema);
  EXPECT_EQ(SelectNumber(db, "SELECT user_version AS n FROM pragma_user_version"), 8);
  EXPECT_EQ(log.GetLog(), "DbProvider: Patch for db version 6 not exists! Maybe its forgotten?\n");
}

TEST_F(Database, RollsBackATransactionAfterASqlError) {
  DbProvider db(file);
  const auto addLevelAndFail = [](DbCommand& command) {
    AddLevel(command, 1);
    command.Execute("INSERT INTO missing_table VALUES (1)");
  };
  EXPECT_THROW(db.DoTransactionCommand(addLevelAndFail, "test"), DbException);
  EXPECT_EQ(CountLevels(db), 0);
}

TEST_F(Database, ReportsOtherExceptionsAndRethrowsThemIfAResultIsExpected) {
  DbProvider db(file);
  const auto addLevelAndThrow = [](DbCommand& command) {
    AddLevel(command, 1);
    throw std::invalid_argument("unreadable");
  };
  db.DoTransactionCommand(addLevelAndThrow, "test");
  ASSERT_EQ(project.events.sent.size(), 1u);
  const std::string expectedReport = "\"reason\":\"database_error\",\"object\":\"[test] unreadable\"";
  EXPECT_NE(project.events.sent[0].find(expectedReport), std::string::npos);

  const auto throwInsteadOfReturning = [&](DbCommand& command) {
    addLevelAndThrow(command);
    return true;
  };
  EXPECT_THROW(db.DoTransactionCommand(throwInsteadOfReturning, "test"), std::invalid_argument);
  EXPECT_EQ(CountLevels(db), 0);
}

TEST_F(Database, ErrorMessageMentionsAFullDiskOnlyIfItIsFull) {
  DbProvider db(file);
  const auto executeOnFullDisk = [](DbCommand& command, const char* sql) {
    command.Execute("PRAGMA max_page_count = 1");
    return command.Execute(sql);
  };
  const auto getErrorOf = [&](const char* sql) -> std::string {
    try {
      db.DoTransactionCommand([&](DbCommand& command) { return executeOnFullDisk(command, sql); }, "test");
    } catch (const DbException& error) {
      return error.what();
    }
    return "no error";
  };
  EXPECT_TRUE(
      getErrorOf("SELECT * FROM missing").starts_with("Failed to execute db command: DbException: no such"));
  EXPECT_TRUE(getErrorOf("CREATE TABLE large AS SELECT zeroblob(100000)")
                  .starts_with("Failed to execute db command: Disk is full; "));
}

TEST_F(Database, KeepsChangesInMemoryUntilAFullDiskHasSpaceAgain) {
  DbProvider db(file);
  AddLevelTo(db, 1);
  {
    const FullDisk fullDisk;
    AddLevelTo(db, 10);
    db.Flush();
    AddLevelTo(db, 100);
    EXPECT_EQ(SumOfLevelIds(db), 111);
  }
  AddLevelTo(db, 1000);
  EXPECT_EQ(SumOfLevelIdsInFile(), 1111);
  EXPECT_EQ(project.events.sent.size(), 1u);
  EXPECT_EQ(writeFailures, 1);
}

TEST_F(Database, OpenedOnAFullDiskIsSavedByTheNextFlushWithEnoughSpace) {
  std::optional<DbProvider> db(file);
  AddLevelTo(*db, 1);
  db.reset();
  {
    const FullDisk fullDisk;
    db.emplace(file);
    AddLevelTo(*db, 10);
    db->Flush();
    AddLevelTo(*db, 100);
    EXPECT_EQ(SumOfLevelIds(*db), 111);
  }
  db->Flush();  // the game does this when it goes to the background
  EXPECT_EQ(SumOfLevelIdsInFile(), 111);
  EXPECT_EQ(project.events.sent.size(), 1u);
  EXPECT_EQ(writeFailures, 1);
}

TEST_F(Database, IsSavedBeforeOtherPlayerFilesAfterTheDiskWasFull) {
  DbProvider db(file);
  base::PlayerFile profile(folder.path / "profile.dat");
  {
    const FullDisk fullDisk;
    AddLevelTo(db);
  }
  {
    const FullDisk diskWithSpaceForTheProfileOnly(10'000);
    const bool isProfileWritten = profile.Write(base::AsBytes("one win"));
    EXPECT_FALSE(isProfileWritten) << "it waits for the database, which is too large for this disk";
  }
  base::PlayerFile::WritePendingFiles();
  EXPECT_TRUE(base::FileExists(profile.GetPath()));
  DbProvider reopened(file);
  EXPECT_EQ(CountLevels(reopened), 1);
}

TEST_F(Database, WritesPendingPlayerFilesAsSoonAsItIsSaved) {
  DbProvider db(file);
  base::PlayerFile profile(folder.path / "profile.dat");
  {
    const FullDisk fullDisk;
    AddLevelTo(db);
    profile.Write(base::AsBytes("one win"));
  }
  AddLevelTo(db);
  EXPECT_TRUE(base::FileExists(profile.GetPath()));
}

TEST_F(Database, IsRecreatedIfItsFolderIsDeletedWhileTheGameRuns) {
  base::PlayerFile profile(folder.path / "profile.dat");
  file = folder.path / "save" / "db.sqlite";
  base::MakeFolder(file.parent_path());
  DbProvider db(file);
  AddLevelTo(db, 1);
  std::filesystem::remove_all(file.parent_path());
  db.Flush();
  AddLevelTo(db, 10);
  const bool isProfileWritten = profile.Write(base::AsBytes("two wins"));
  EXPECT_TRUE(isProfileWritten) << "it would have to wait if the database couldn't be saved";
  EXPECT_EQ(SumOfLevelIds(db), 11);
  EXPECT_EQ(writeFailures, 0);
}

TEST_F(Database, IsRecreatedWithItsDataOnlyIfItWasOpenWhenTheFileWasDeleted) {
  const int lostLevel = 1, keptLevel = 10, lastLevel = 100;
  DbProvider db(file);
  AddLevelTo(db, lostLevel);
  db.Flush();  // also closes the database
  base::DeleteFile(file);
  AddLevelTo(db, keptLevel);
  EXPECT_EQ(SumOfLevelIdsInFile(), keptLevel) << "Flush had closed the database before the deletion";

  base::DeleteFile(file);
  AddLevelTo(db, lastLevel);
  EXPECT_EQ(SumOfLevelIdsInFile(), keptLevel + lastLevel) << "the database was still open";
  EXPECT_EQ(writeFailures, 0);
}

TEST_F(Database, IsNotRecreatedIfNothingHasChangedSinceItsDeletion) {
  {
    DbProvider db(file);
    AddLevelTo(db);
    base::DeleteFile(file);
  }
  EXPECT_FALSE(base::FileExists(file));
}

TEST_F(Database, ReportsAWriteFailureWhileItsDriveIsMissing) {
  const base::Path drive = folder.path / "drive", disconnectedDrive = folder.path / "disconnected";
  base::MakeFolder(drive);
  DbProvider db(drive / "db.sqlite");
  AddLevelTo(db);
  db.Flush();
  base::MoveFileOver(drive, disconnectedDrive);
  AddLevelTo(db);
  EXPECT_GT(writeFailures, 0);
  base::MoveFileOver(disconnectedDrive, drive);
  AddLevelTo(db);
  EXPECT_EQ(CountLevels(db), 2);
}

TEST_F(Database, IsMadeWritableForItsOwner) {
  using std::filesystem::perms;
  DbProvider(file).Flush();
  std::filesystem::permissions(file, perms::owner_read);
  const DbProvider db(file);
  EXPECT_NE(std::filesystem::status(file).permissions() & perms::owner_write, perms::none);
}

TEST_F(Database, WritesTheIndexOfItsLogOnlyWhileAnotherProgramReadsTheDatabase) {
  EXPECT_EQ(AddLevelAndGetSizeOfLogIndex(), 0u);
  // Normally, a program that reads the database locks two files. But it may lose one of these locks, because
  // closing a file releases all locks that the process has on it. The game must notice the program anyway.
  for (const auto& [lockedFile, offset] :
       {std::pair(file, ReaderLockInFile), std::pair(LogIndex(), ReaderLockInLogIndex)}) {
    const int reader = SimulateReader(lockedFile, offset);
    EXPECT_GT(AddLevelAndGetSizeOfLogIndex(), 0u) << lockedFile;
    close(reader);
    std::filesystem::resize_file(LogIndex(), 0);
    EXPECT_EQ(AddLevelAndGetSizeOfLogIndex(), 0u);
  }
}

TEST_F(Database, IgnoresAProgramThatReadsADeletedLog) {
  AddLevelAndGetSizeOfLogIndex();
  const int readerOfDeletedLog = SimulateReader(LogIndex(), ReaderLockInLogIndex);
  base::DeleteFile(base::Path(file) += "-wal");
  EXPECT_EQ(AddLevelAndGetSizeOfLogIndex(), 0u);
  close(readerOfDeletedLog);
}

TEST_F(Database, IsRecreatedWhileAnotherProgramStillReadsTheDeletedFile) {
  DbProvider(file).Flush();
  const int otherProgram = SimulateReader(LogIndex(), ReaderLockInLogIndex);
  const int levelBeforeDeletion = 1, levelAfterDeletion = 10;
  std::optional<DbProvider> db(file);
  AddLevelTo(*db, levelBeforeDeletion);
  base::DeleteFile(file);
  AddLevelTo(*db, levelAfterDeletion);
  db.emplace(file);
  EXPECT_EQ(SumOfLevelIds(*db), levelBeforeDeletion + levelAfterDeletion)
      << "the game still had the deleted file open, and must have copied its levels";
  close(otherProgram);
}

TEST_F(Database, DoesNotReuseTheIdOfADeletedRow) {
  DbProvider db(file);
  const auto replaceLevelAndCompareIds = [](DbCommand& command) {
    AddLevel(command, 1);
    const std::int64_t deletedId = command.LastInsertRowId();
    EXPECT_EQ(command.Execute("DELETE FROM started_levels"), 1);
    AddLevel(command, 1);
    return command.LastInsertRowId() - deletedId;
  };
  EXPECT_EQ(db.DoTransactionCommand(replaceLevelAndCompareIds, "test"), 1);
}

TEST_F(Database, CanBeCopiedAsASingleFileAfterAFlush) {
  DbProvider db(file);
  AddLevelTo(db);
  db.Flush();
  const base::Path copy = folder.path / "copy.sqlite";
  std::filesystem::copy_file(file, copy);
  DbProvider copiedDb(copy);
  EXPECT_EQ(CountLevels(copiedDb), 1);
}

TEST_F(Database, ReturnsParametersOfAllTypesUnchanged) {
  DbProvider db(file);
  const base::Bytes blob{0, 1, 255};
  db.DoCommand([&](DbCommand& command) {
    const auto row = command.Select(
        "SELECT @text AS text, @number AS number, @blob AS blob, "
        "@null AS missing, @empty AS empty",
        {{"@text", "it's"},
         {"@number", 1.5f},
         {"@blob", blob},
         {"@null", std::optional<int>()},
         {"@empty", base::Bytes()}})[0];
    EXPECT_EQ(row.Text("text"), "it's");
    EXPECT_EQ(row.Real("number"), 1.5);
    EXPECT_EQ(row.Blob("blob"), blob);
    EXPECT_TRUE(row.IsNull("missing"));
    EXPECT_FALSE(row.IsNull("empty"));
  });
}

TEST_F(Database, RollsBackAFailedPatchAndRepeatsItAtTheNextStart) {
  DbSchema schemaWithFaultyPatch = GetSaveDatabaseSchema();
  schemaWithFaultyPatch.patches[8] =
      "CREATE TABLE half (id INTEGER); INSERT INTO nowhere VALUES (1); PRAGMA user_version = 8;";
  DbProvider failed(file, "", schemaWithFaultyPatch);
  EXPECT_FALSE(failed.Initialized());
  EXPECT_EQ(failed.DoTransactionCommand([](DbCommand&) { return 5; }, "test"), 0);
  EXPECT_EQ(project.events.sent.size(), 1u);
  DbProvider repaired(file);
  ASSERT_TRUE(repaired.Initialized());
  EXPECT_EQ(SelectNumber(repaired, "SELECT COUNT(*) AS n FROM sqlite_master WHERE name = 'half'"), 0);
}

TEST_F(Database, RenamesAnInvalidFile) {
  base::WriteFileSafely(file, std::string(5000, 'x'));
  DbProvider db(file);
  EXPECT_TRUE(db.Initialized());
  EXPECT_EQ(base::ReadText(base::Path(file) += ".broken"), std::string(5000, 'x'));
}

TEST_F(Database, RenamesAFolderInItsPlace) {
  base::MakeFolder(file / "inside");
  DbProvider db(file);
  EXPECT_TRUE(db.Initialized());
  EXPECT_TRUE(std::filesystem::is_directory(base::Path(file) += ".broken/inside"));
}

class DamagedDatabase : public Database {
 protected:
  static constexpr int Levels = 2000;
  static constexpr std::size_t PageSize = 4096;

  static void Fill(DbProvider& db) {
    db.DoTransactionCommand(
        [](DbCommand& command) {
          for (int id = 1; id <= Levels; ++id) AddLevel(command, id);
          command.Execute("INSERT INTO cups VALUES (5)");
        },
        "test");
    db.Flush();
  }
  base::Bytes CreateFilledFile() const {
    DbProvider db(file);
    Fill(db);
    return *base::ReadFile(file);
  }
  static base::Bytes WithZeroedPage(base::Bytes bytes, std::size_t page) {
    std::fill_n(bytes.begin() + static_cast<std::ptrdiff_t>(page * PageSize), PageSize, 0);
    return bytes;
  }
};

TEST_F(DamagedDatabase, LosesOnlyTheRowsOfAZeroedPage) {
  constexpr int MaxLevelsPerPage = 300;
  const std::string countAlteredLevels = "SELECT COUNT(*) AS n FROM started_levels WHERE id != level_id";
  const base::Bytes intactFile = CreateFilledFile();
  int pagesThatCostManyLevels = 0;
  for (std::size_t page = 0; page < intactFile.size() / PageSize; ++page) {
    SCOPED_TRACE(page);
    const base::Bytes damagedFile = WithZeroedPage(intactFile, page);
    const base::Path path = folder.path / std::to_string(page);
    base::WriteFileSafely(path, damagedFile);
    DbProvider db(path);
    ASSERT_TRUE(db.Initialized());
    EXPECT_EQ(base::ReadFile(base::Path(path) += ".broken"), damagedFile);
    EXPECT_EQ(SelectNumber(db, "SELECT integrity_check = 'ok' AS n FROM pragma_integrity_check"), 1);
    EXPECT_EQ(SelectNumber(db, countAlteredLevels), 0);
    if (CountLevels(db) < Levels - MaxLevelsPerPage) ++pagesThatCostManyLevels;
  }
  EXPECT_LE(pagesThatCostManyLevels, 3) << "the list of tables, on two pages, and the table's root";
}

TEST_F(DamagedDatabase, ContinuesWithNewIdsAfterItsRepair) {
  const base::Bytes intactFile = CreateFilledFile();
  for (std::size_t page = 0; page < intactFile.size() / PageSize; ++page) {
    const base::Path path = folder.path / std::to_string(page);
    base::WriteFileSafely(path, WithZeroedPage(intactFile, page));
    DbProvider db(path);
    const int newLevel = 0;
    AddLevelTo(db, newLevel);
    const std::int64_t newId = SelectNumber(db, "SELECT id AS n FROM started_levels WHERE level_id = 0");
    // The new id can only follow the old ones if the list of tables is readable. This is certain if the table
    // `cups` still has its row.
    const bool isListOfTablesReadable = SelectNumber(db, "SELECT COUNT(*) AS n FROM cups") > 0;
    if (isListOfTablesReadable) {
      EXPECT_EQ(newId, Levels + 1) << page;
    }
  }
}

TEST_F(DamagedDatabase, KeepsItsFirstRowsIfTheEndOfTheFileIsMissing) {
  CreateFilledFile();
  std::filesystem::resize_file(file, std::filesystem::file_size(file) - 3 * PageSize);
  DbProvider db(file);
  EXPECT_GT(CountLevels(db), Levels / 2);
}

TEST_F(DamagedDatabase, IsRepairedByATransactionThatFindsTheDamage) {
  DbProvider db(file);
  const auto pageOfCups = SelectNumber(db, "SELECT rootpage - 1 AS n FROM sqlite_master WHERE name = 'cups'");
  Fill(db);
  const base::Bytes intactFile = *base::ReadFile(file);
  base::WriteFileSafely(file, WithZeroedPage(intactFile, static_cast<std::size_t>(pageOfCups)));
  db.DoTransactionCommand([](DbCommand& command) { command.Execute("INSERT INTO cups VALUES (7)"); }, "test");
  EXPECT_EQ(SelectNumber(db, "SELECT SUM(receipt_time_unix) AS n FROM cups"), 7)
      << "only the new cup, because the earlier one was on the damaged page";
  EXPECT_EQ(CountLevels(db), Levels);
}

TEST_F(DamagedDatabase, StaysUnchangedIfItCannotBeRenamed) {
  base::WriteFileSafely(file, std::string(5000, 'x'));
  base::MakeFolder(base::Path(file) += ".broken");
  EXPECT_FALSE(DbProvider(file).Initialized());
  EXPECT_EQ(base::ReadText(file), std::string(5000, 'x'));
}

TEST_F(DamagedDatabase, IsReplacedByTheResultOfAnInterruptedRepair) {
  DbProvider repaired(base::Path(file) += ".salvaged");
  Fill(repaired);
  DbProvider db(file);
  EXPECT_EQ(CountLevels(db), Levels);
}

class NestedTransaction : public Database {
 protected:
  void RunNestedAndIgnoreErrors(const char* sql) {
    const auto execute = [&](DbCommand& command) { command.Execute(sql); };
    try {
      db.DoTransactionCommand(execute, "nested");
    } catch (const DbException&) {
    }
  }
  void AddLevelAndRunNested(const char* sql) {
    const auto addLevelAndRunNested = [&](DbCommand& command) {
      AddLevel(command, 1);
      RunNestedAndIgnoreErrors(sql);
    };
    db.DoTransactionCommand(addLevelAndRunNested, "outer");
  }
  std::int64_t CountCups() { return SelectNumber(db, "SELECT COUNT(*) AS n FROM cups"); }

  DbProvider db{file};
};

TEST_F(NestedTransaction, CancelsTheOuterOneIfItFails) {
  EXPECT_THROW(AddLevelAndRunNested("INSERT INTO nowhere VALUES (1)"), DbException);
  EXPECT_EQ(CountLevels(db), 0);
}

TEST_F(NestedTransaction, SucceedsTogetherWithTheOuterOne) {
  AddLevelAndRunNested("INSERT INTO cups VALUES (1)");
  EXPECT_EQ(CountLevels(db), 1);
  EXPECT_EQ(CountCups(), 1);
}

TEST_F(NestedTransaction, AlsoWorksInsideACommandWithoutATransaction) {
  db.DoCommand([this](DbCommand&) { AddLevelAndRunNested("INSERT INTO cups VALUES (1)"); });
  EXPECT_EQ(CountLevels(db), 1);
  EXPECT_EQ(CountCups(), 1);
}

TEST_F(Database, ReportsThatItCannotBeCreated) {
  base::WriteFileSafely(folder.path / "no folder", "");
  DbProvider db(folder.path / "no folder" / "db.sqlite", "Model 1");
  EXPECT_FALSE(db.Initialized());
  ASSERT_FALSE(project.events.sent.empty());
  EXPECT_NE(project.events.sent.back().find("db_create_fail {\"device_model\":\"Model 1\",\"version\":"),
            std::string::npos);
}

}  // namespace
}  // namespace core
