#include "base/folder_lock.h"

#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "tests/core/temporary_folder.h"

namespace base {
namespace {

bool CanAnotherProcessLock(const Path& folder) {
  const pid_t child = fork();
  if (child == 0) _exit(FolderLock(folder).IsHeldByAnother() ? 1 : 0);
  int status = 0;
  waitpid(child, &status, 0);
  return status == 0;
}

void StartProgramThatOutlivesThisProcess() {
  char program[] = "sleep", seconds[] = "2";
  char* arguments[] = {program, seconds, nullptr};
  pid_t startedProgram = 0;
  posix_spawnp(&startedProgram, program, nullptr, nullptr, arguments, environ);
}

// Locks the folder, starts a program that outlives this process, and then writes one byte to `readyPipe`.
[[noreturn]] void LockFolderAndWaitToBeKilled(const Path& folder, int readyPipe) {
  const FolderLock lock(folder);
  StartProgramThatOutlivesThisProcess();
  const bool isReported = write(readyPipe, "!", 1) == 1;
  if (isReported) pause();
  _exit(1);
}

TEST(FolderLock, EndsWithItsProcessEvenIfAProgramStartedByItStillRuns) {
  const core::TemporaryFolder folder;
  int readyPipe[2];
  ASSERT_EQ(pipe(readyPipe), 0);
  const pid_t lockingProcess = fork();
  if (lockingProcess == 0) LockFolderAndWaitToBeKilled(folder.path, readyPipe[1]);
  char receivedByte = 0;
  ASSERT_EQ(read(readyPipe[0], &receivedByte, 1), 1);
  EXPECT_FALSE(CanAnotherProcessLock(folder.path));
  kill(lockingProcess, SIGKILL);
  waitpid(lockingProcess, nullptr, 0);
  EXPECT_TRUE(CanAnotherProcessLock(folder.path));
}

TEST(FolderLock, FilesCountAsUnlocked) {
  const core::TemporaryFolder folder;
  WriteFileSafely(folder.path / "file", "");
  for (const char* name : {"file", "file/below"})
    EXPECT_FALSE(FolderLock(folder.path / name).IsHeldByAnother()) << name;
}

}  // namespace
}  // namespace base
