#include "core/saves/data_path_provider.h"

#include <gtest/gtest.h>

#include "tests/core/events.h"
#include "tests/core/temporary_folder.h"

namespace core {
namespace {

TEST(SaveDataPathProvider, MovesWhatLiesAtItsOldPlace) {
  TestProject project;
  TemporaryFolder folder;
  const base::Path persistent = folder.path / "files";
  const SaveDataPathProvider saves{ApplicationFolders(persistent)};
  EXPECT_EQ(saves.GetFilePath("new.dat"), persistent / "save/new.dat");

  base::WriteFileSafely(persistent / "old.dat", "old");
  EXPECT_EQ(saves.GetFilePath("old.dat"), persistent / "save/old.dat");
  EXPECT_EQ(base::ReadText(persistent / "save/old.dat"), "old");
  EXPECT_FALSE(base::FileExists(persistent / "old.dat"));
  EXPECT_TRUE(project.events.sent.empty());

  base::WriteFileSafely(persistent / "old.dat", "older");
  EXPECT_EQ(saves.GetFilePath("old.dat"), persistent / "old.dat");
  EXPECT_EQ(project.events.sent,
            std::vector<std::string>{R"(sd_fail {"error":"old.dat: Target exist at two places."})"});

  EXPECT_EQ(saves.GetDirectoryPath("old.dat"), persistent / "save/old.dat") << "a file is no folder";

  base::WriteFileSafely(persistent / "Android/WinRate/a", "x");
  const ResourcesDataPathProvider resources{ApplicationFolders(persistent / "")};
  resources.TryMigrateDirectory("Android");
  EXPECT_EQ(resources.GetDirectoryPath("Android/WinRate"),
            folder.path / "VardimontData/resources/game/Android/WinRate");
  EXPECT_TRUE(base::FileExists(resources.GetDirectoryPath("Android/WinRate") / "a"));
}

TEST(SaveDataPathProvider, MovesADatabaseWithItsLogsAlsoAfterAKillInBetween) {
  const TemporaryFolder folder;
  const SaveDataPathProvider saves{ApplicationFolders(folder.path)};
  const base::Path old = folder.path / "db.sqlite", now = folder.path / "save/db.sqlite";
  const auto with = [](base::Path path, const char* ending) { return path += ending; };
  base::WriteFileSafely(old, "games");
  base::WriteFileSafely(with(old, "-shm"), "index");
  base::WriteFileSafely(with(now, "-wal"), "moves");  // already moved when the game was killed
  EXPECT_EQ(saves.GetFilePath("db.sqlite"), now);
  EXPECT_EQ(base::ReadText(now), "games");
  EXPECT_EQ(base::ReadText(with(now, "-wal")), "moves");
  EXPECT_EQ(base::ReadText(with(now, "-shm")), "index");
}

}  // namespace
}  // namespace core
