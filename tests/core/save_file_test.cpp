#include "core/saves/save_file.h"

#include <gtest/gtest.h>

#include "engine/engine.h"
#include "serialization/records/settings.h"
#include "tests/core/events.h"
#include "tests/core/full_disk.h"
#include "tests/core/temporary_folder.h"

namespace core {
namespace {

using ProfileFile = SaveFile<serialization::GameProfileSaveData>;

TEST(SaveFile, AFileThatFailsToBeReadIsLeftAlone) {
  const TestProject project;
  const TemporaryFolder folder;
  const base::Path path = folder.path / "record.dat";
  std::filesystem::create_symlink("/proc/self/mem", path);  // can be opened, but reading fails

  ProfileFile unread(path);
  EXPECT_FALSE(unread.WasRead());
  unread.Change([](auto& record) { record.TotalFinishedLevels = 1; });
  EXPECT_EQ(project.events.sent.size(), 1u) << "the refused write is reported";
  EXPECT_TRUE(std::filesystem::is_symlink(path));
}

TEST(SaveFile, AFileThatAppearsOnlyLaterIsLeftAlone) {
  const TestProject project;
  const TemporaryFolder folder;
  const base::Path drive = folder.path / "drive", away = folder.path / "away";
  ProfileFile(drive / "record.dat").Change([](auto& record) { record.TotalFinishedLevels = 339; });
  base::MoveFileOver(drive, away);
  base::WriteFileSafely(drive, "");  // prevents the game from creating the folder again

  ProfileFile file(drive / "record.dat");
  file.Change([](auto& record) { record.TotalFinishedLevels = 1; });
  base::DeleteFile(drive);
  base::MoveFileOver(away, drive);
  file.Change([](auto& record) { record.TotalFinishedLevels = 2; });
  EXPECT_EQ(ProfileFile(drive / "record.dat").Get().TotalFinishedLevels, 339);
}

TEST(SaveFile, ADamagedFileIsNotWrittenOverUntilItIsSetAside) {
  const TestProject project;
  const TemporaryFolder folder;
  const base::Path path = folder.path / "record.dat";
  const base::Path kept = folder.path / "record.dat.broken";
  base::WriteFileSafely(path, "damaged");
  base::MakeFolder(kept);  // takes the name that the damaged file would get

  ProfileFile file(path);
  file.Change([](auto& record) { record.TotalFinishedLevels = 7; });
  EXPECT_EQ(base::ReadText(path), "damaged");

  base::DeleteFile(kept);
  file.Save();
  EXPECT_EQ(base::ReadText(kept), "damaged");
  EXPECT_EQ(ProfileFile(path).Get().TotalFinishedLevels, 7);
}

TEST(SaveFile, WhatIsWrittenTogetherIsWrittenOnceInTheEnd) {
  const TestProject project;
  const TemporaryFolder folder;
  int refusals = 0;
  const base::Subscription listening = base::Runtime::Current().writeFailed.Subscribe([&] { ++refusals; });
  const base::Path path = folder.path / "record.dat", shortLived = folder.path / "short_lived.dat";
  const auto winsIn = [](const base::Path& file) { return ProfileFile(file).Get().TotalFinishedLevels; };
  const auto win = [](auto& record) { ++record.TotalFinishedLevels; };
  ProfileFile file(path);
  base::PlayerFile::BatchWrites([&] {
    file.Change(win);
    ProfileFile(shortLived).Change(win);
    EXPECT_EQ(winsIn(shortLived), 1) << "its next owner reads it";
    file.Change(win);
    file.Change(win);
    EXPECT_EQ(winsIn(path), 1);
  });
  EXPECT_EQ(winsIn(path), 3);
  EXPECT_EQ(refusals, 0);

  {
    const FullDisk disk;
    base::PlayerFile::BatchWrites([&] { file.Change(win); });
  }
  EXPECT_EQ(refusals, 1);
  base::PlayerFile::WritePendingFiles();
  EXPECT_EQ(winsIn(path), 4);
}

TEST(SaveFile, AChangeMadeOnAFullDiskIsWrittenWhenTheGameIsPutAsideOrClosed) {
  const TestProject project;
  const TemporaryFolder folder;
  engine::Engine engine({.dataFolder = folder.path});
  const base::Path path = folder.path / "record.dat", deleted = folder.path / "deleted.dat";
  ProfileFile file(path);
  base::PlayerFile other(deleted);
  {
    const FullDisk disk;
    file.Change([](auto& record) { record.TotalFinishedLevels = 339; });
    other.Write(base::AsBytes("old"));
    engine.SetPaused(true);
    engine.SetPaused(false);
  }
  other.Delete();
  EXPECT_FALSE(base::FileExists(path));
  engine.SetPaused(true);
  EXPECT_EQ(ProfileFile(path).Get().TotalFinishedLevels, 339);
  EXPECT_FALSE(base::FileExists(deleted));
  {
    const FullDisk disk;
    file.Change([](auto& record) { record.TotalFinishedLevels = 340; });
  }
  engine.Quit();  // the game is still paused
  EXPECT_EQ(ProfileFile(path).Get().TotalFinishedLevels, 340);
}

}  // namespace
}  // namespace core
