/*
 * Exercises save files under bad conditions: unreadable, missing or damaged files, a full disk,
 * and writes that are delayed or repeated. Changes go through SaveFile, and the results are read
 * from the disk again. BatchWrites holds writes back until its function ends, while failed writes
 * stay pending until something triggers them again, such as WritePendingFiles or pausing the game.
 * The tests simulate a fault, change a record, remove the fault and check what the disk contains.
 */
#include "core/saves/save_file.h"

#include <gtest/gtest.h>

#include "core/settings/profiles.h"
#include "engine/engine.h"
#include "tests/core/events.h"
#include "tests/core/full_disk.h"
#include "tests/core/temporary_folder.h"

namespace core {
namespace {

using ProfileFile = SaveFile<GameProfileSaveData>;

class SaveFileTest : public testing::Test {
 protected:
  static void SetWins(ProfileFile& file, int wins) {
    file.Change([&](auto& record) { record.TotalFinishedLevels = wins; });
  }
  static void AddWin(ProfileFile& file) {
    file.Change([](auto& record) { ++record.TotalFinishedLevels; });
  }
  // Opens the file anew, so the result comes from the disk and not from the memory of a
  // ProfileFile that is still open.
  static int ReadWins(const base::Path& path) { return ProfileFile(path).Get().TotalFinishedLevels; }

  const TestProject _project;
  const TemporaryFolder _folder;
  // Has to be declared after _folder, because members are initialised in this order.
  const base::Path _path = _folder.path / "record.dat";
  int _writeFailures = 0;
  // Declared after the counter that its callback changes, so the counter exists first and is
  // destroyed later.
  const base::Subscription _countingWriteFailures =
      base::Runtime::Current().writeFailed.Subscribe([this] { ++_writeFailures; });
};

TEST_F(SaveFileTest, DoesNotReplaceAFileThatCannotBeRead) {
  const char* unreadableFile = "/proc/self/mem";  // can be opened, but reading fails
  std::filesystem::create_symlink(unreadableFile, _path);

  ProfileFile file(_path);
  EXPECT_FALSE(file.WasRead());
  SetWins(file, 1);
  EXPECT_EQ(_project.events.sent.size(), 1u) << "the refused write is reported";
  EXPECT_TRUE(std::filesystem::is_symlink(_path));
}

TEST_F(SaveFileTest, DoesNotReplaceAFileThatWasMissingWhenItWasOpened) {
  const base::Path drive = _folder.path / "drive", disconnectedDrive = _folder.path / "disconnected";
  const base::Path path = drive / "record.dat";
  {
    // The inner block closes this file before its folder is moved away.
    ProfileFile originalFile(path);
    SetWins(originalFile, 339);
  }
  base::MoveFileOver(drive, disconnectedDrive);
  base::WriteFileSafely(drive, "");  // prevents the game from creating the folder again

  ProfileFile file(path);
  SetWins(file, 1);
  base::DeleteFile(drive);
  base::MoveFileOver(disconnectedDrive, drive);
  // The folder is back with its 339 wins, but this object had found no file when it was opened.
  // Its own record must not overwrite the old one.
  SetWins(file, 2);
  EXPECT_EQ(ReadWins(path), 339);
}

TEST_F(SaveFileTest, ReplacesADamagedFileOnlyAfterRenamingIt) {
  const base::Path pathOfDamagedFile = _folder.path / "record.dat.broken";
  base::WriteFileSafely(_path, "damaged");
  base::MakeFolder(pathOfDamagedFile);  // prevents the renaming

  ProfileFile file(_path);
  SetWins(file, 7);
  // The damaged content couldn't be kept under another name, so it has to stay where it is.
  EXPECT_EQ(base::ReadText(_path), "damaged");

  base::DeleteFile(pathOfDamagedFile);
  // Nothing has changed since the failed attempt, yet saving again must still write the 7 wins.
  file.Save();
  EXPECT_EQ(base::ReadText(pathOfDamagedFile), "damaged");
  EXPECT_EQ(ReadWins(_path), 7);
}

TEST_F(SaveFileTest, DelaysWritesUntilTheEndOfABatch) {
  ProfileFile file(_path);
  base::PlayerFile::BatchWrites([&] {
    AddWin(file);
    AddWin(file);
    EXPECT_FALSE(base::FileExists(_path));
  });
  EXPECT_EQ(ReadWins(_path), 2);
}

TEST_F(SaveFileTest, WritesDelayedFilesEarlierIfOneOfThemIsClosed) {
  const base::Path shortLivedPath = _folder.path / "short_lived.dat";
  ProfileFile file(_path);
  base::PlayerFile::BatchWrites([&] {
    AddWin(file);
    {
      ProfileFile shortLivedFile(shortLivedPath);
      AddWin(shortLivedFile);
    }
    // Closing the short-lived file ends the wait for both files, so the first win of the other one
    // is now on the disk too.
    EXPECT_EQ(ReadWins(shortLivedPath), 1);
    AddWin(file);
    AddWin(file);
    // The two later wins are waiting again: 3 in memory, 1 on the disk.
    EXPECT_EQ(ReadWins(_path), 1);
  });
  EXPECT_EQ(ReadWins(_path), 3);
  EXPECT_EQ(_writeFailures, 0);
}

TEST_F(SaveFileTest, ReportsAFailedBatchOnceAndRepeatsItLater) {
  ProfileFile file(_path);
  AddWin(file);
  {
    const FullDisk fullDisk;
    // The batch must end while the disk is still full, because that is when it writes.
    base::PlayerFile::BatchWrites([&] { AddWin(file); });
  }
  EXPECT_EQ(_writeFailures, 1);
  base::PlayerFile::WritePendingFiles();
  // One win was saved before the disk was full and one was pending, which makes 2.
  EXPECT_EQ(ReadWins(_path), 2);
}

TEST_F(SaveFileTest, WritesAFailedChangeWhenTheGameIsPausedOrClosed) {
  engine::Engine engine({.dataFolder = _folder.path});
  ProfileFile file(_path);
  {
    const FullDisk fullDisk;
    SetWins(file, 339);
    // Pausing repeats the write, which fails again. The game is then resumed so that it can be
    // paused once more when there is space.
    engine.SetPaused(true);
    engine.SetPaused(false);
  }
  EXPECT_FALSE(base::FileExists(_path));
  engine.SetPaused(true);
  EXPECT_EQ(ReadWins(_path), 339);
  {
    const FullDisk fullDisk;
    SetWins(file, 340);
  }
  // No new pause can trigger the write here, so quitting has to do it.
  engine.Quit();  // the game is still paused
  EXPECT_EQ(ReadWins(_path), 340);
}

TEST_F(SaveFileTest, DoesNotWriteADeletedFileLater) {
  engine::Engine engine({.dataFolder = _folder.path});
  base::PlayerFile file(_path);
  {
    const FullDisk fullDisk;
    // The write fails on the full disk and would normally be repeated later.
    file.Write(base::AsBytes("old"));
  }
  file.Delete();
  engine.SetPaused(true);
  EXPECT_FALSE(base::FileExists(_path)) << "pausing the game repeats failed writes, but not this one";
}

}  // namespace
}  // namespace core
