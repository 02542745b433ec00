/*
 * Starts a program with its standard output connected to a pipe, collects that output until the
 * pipe is closed, and then waits for the exit code. The order matters: the parent closes its own
 * write end, reads everything, and only then calls waitpid().
 */
#include "base/programs.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>

extern char** environ;

namespace base {

namespace {
std::string ReadUntilEnd(int file) {
  std::string output;
  char block[4096];
  while (true) {
    const ssize_t bytesRead = read(file, block, sizeof block);
    // A signal interrupted the call before any data arrived, so this is not the end of the output.
    if (bytesRead < 0 && errno == EINTR) continue;
    if (bytesRead <= 0) return output;
    output.append(block, static_cast<std::size_t>(bytesRead));
  }
}
}  // namespace

std::optional<ProgramResult> RunProgram(const Path& program, const std::vector<std::string>& arguments) {
  std::vector<std::string> words{program.string()};
  words.insert(words.end(), arguments.begin(), arguments.end());
  std::vector<char*> argv;
  // These pointers refer to the strings in `words`, which must not change until the program has
  // been started.
  for (std::string& word : words) argv.push_back(word.data());
  argv.push_back(nullptr);

  int pipeEnds[2];
  if (pipe(pipeEnds) != 0) return std::nullopt;
  const auto [readEnd, writeEnd] = pipeEnds;
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_adddup2(&actions, writeEnd, STDOUT_FILENO);
  posix_spawn_file_actions_addclose(&actions, readEnd);
  posix_spawn_file_actions_addclose(&actions, writeEnd);
  pid_t process = 0;
  const bool isStarted = posix_spawn(&process, program.c_str(), &actions, nullptr, argv.data(), environ) == 0;
  posix_spawn_file_actions_destroy(&actions);
  // While the parent holds a write end, read() would never report the end of the output.
  close(writeEnd);
  if (!isStarted) {
    close(readEnd);
    return std::nullopt;
  }

  // Read the output while the program is running. Otherwise, a long output would fill the pipe and block the
  // program.
  std::string output = ReadUntilEnd(readEnd);
  close(readEnd);

  int status = 0;
  while (waitpid(process, &status, 0) < 0 && errno == EINTR) continue;
  if (!WIFEXITED(status)) return std::nullopt;
  return ProgramResult{.exitCode = WEXITSTATUS(status), .output = std::move(output)};
}

Path ProgramFolder() {
  // With an error code, a failure gives an empty path instead of an exception.
  std::error_code error;
  return std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
}

}  // namespace base
