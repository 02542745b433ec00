#include "core/saves/data_path_provider.h"

#include <gtest/gtest.h>

#include "tests/core/events.h"
#include "tests/core/temporary_folder.h"

namespace core {
namespace {

class DataPathProviderTest : public testing::Test {
 protected:
  TestProject _project;
  const TemporaryFolder _folder;
  const base::Path _oldFolder = _folder.path / "files";
  const base::Path _saveFolder = _oldFolder / "save";
  const SaveDataPathProvider _saves{ApplicationFolders(_oldFolder)};
};

TEST_F(DataPathProviderTest, MovesAFileFromItsOldFolder) {
  EXPECT_EQ(_saves.GetFilePath("new.dat"), _saveFolder / "new.dat");

  base::WriteFileSafely(_oldFolder / "old.dat", "content");
  EXPECT_EQ(_saves.GetFilePath("old.dat"), _saveFolder / "old.dat");
  EXPECT_EQ(base::ReadText(_saveFolder / "old.dat"), "content");
  EXPECT_FALSE(base::FileExists(_oldFolder / "old.dat"));
  EXPECT_TRUE(_project.events.sent.empty());
}

TEST_F(DataPathProviderTest, UsesTheOldFileAndReportsItIfBothFilesExist) {
  base::WriteFileSafely(_saveFolder / "old.dat", "new content");
  base::WriteFileSafely(_oldFolder / "old.dat", "old content");
  EXPECT_EQ(_saves.GetFilePath("old.dat"), _oldFolder / "old.dat");
  EXPECT_EQ(_project.events.sent,
            std::vector<std::string>{R"(sd_fail {"error":"old.dat: Target exist at two places."})"});
}

TEST_F(DataPathProviderTest, DoesNotMoveAFileIfAFolderIsRequested) {
  base::WriteFileSafely(_oldFolder / "old.dat", "content");
  EXPECT_EQ(_saves.GetDirectoryPath("old.dat"), _saveFolder / "old.dat");
  EXPECT_TRUE(base::FileExists(_oldFolder / "old.dat"));
}

TEST_F(DataPathProviderTest, MovesAFolderOfResources) {
  base::WriteFileSafely(_oldFolder / "Android/WinRate/file", "content");
  const ResourcesDataPathProvider resources{ApplicationFolders(_oldFolder / "")};
  resources.TryMigrateDirectory("Android");
  const base::Path newFolder = _folder.path / "VardimontData/resources/game/Android/WinRate";
  EXPECT_EQ(resources.GetDirectoryPath("Android/WinRate"), newFolder);
  EXPECT_TRUE(base::FileExists(newFolder / "file"));
}

TEST_F(DataPathProviderTest, CompletesAnInterruptedMoveOfTheDatabaseAndItsLogs) {
  const auto withSuffix = [](base::Path path, const char* suffix) { return path += suffix; };
  const base::Path oldPath = _oldFolder / "db.sqlite", newPath = _saveFolder / "db.sqlite";
  base::WriteFileSafely(withSuffix(newPath, "-wal"), "moves");  // already moved when the game was killed
  base::WriteFileSafely(oldPath, "games");
  base::WriteFileSafely(withSuffix(oldPath, "-shm"), "index");
  EXPECT_EQ(_saves.GetFilePath("db.sqlite"), newPath);
  EXPECT_EQ(base::ReadText(newPath), "games");
  EXPECT_EQ(base::ReadText(withSuffix(newPath, "-wal")), "moves");
  EXPECT_EQ(base::ReadText(withSuffix(newPath, "-shm")), "index");
}

}  // namespace
}  // namespace core
