#include "base/folder_lock.h"

#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "tests/core/temporary_folder.h"

namespace base {
namespace {

bool IsFreeForOthers(const Path& folder) {
  const pid_t other = fork();
  if (other == 0) _exit(FolderLock(folder).IsHeldByAnother());
  int status = 0;
  waitpid(other, &status, 0);
  return status == 0;
}

TEST(FolderLock, EndsWithItsProcessEvenWhenAProgramThatThisStartedLivesOn) {
  const core::TemporaryFolder folder;
  int pipes[2];
  ASSERT_EQ(pipe(pipes), 0);
  const pid_t holder = fork();
  if (holder == 0) {
    const FolderLock lock(folder.path);
    char name[] = "sleep", seconds[] = "2";
    char* words[] = {name, seconds, nullptr};
    pid_t browser = 0;
    posix_spawnp(&browser, name, nullptr, nullptr, words, environ);
    if (write(pipes[1], "!", 1) == 1) pause();
    _exit(1);
  }
  char sign = 0;
  ASSERT_EQ(read(pipes[0], &sign, 1), 1);
  EXPECT_FALSE(IsFreeForOthers(folder.path));
  kill(holder, SIGKILL);
  waitpid(holder, nullptr, 0);
  EXPECT_TRUE(IsFreeForOthers(folder.path));
}

TEST(FolderLock, WhatCannotBeLockedIsFree) {
  const core::TemporaryFolder folder;
  WriteFileSafely(folder.path / "file", "");
  for (const char* name : {"file", "file/below"})
    EXPECT_FALSE(FolderLock(folder.path / name).IsHeldByAnother()) << name;
}

}  // namespace
}  // namespace base
