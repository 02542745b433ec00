#include "base/programs.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>

extern char** environ;

namespace base {

std::optional<ProgramResult> RunProgram(const Path& program, const std::vector<std::string>& arguments) {
  std::vector<std::string> words{program.string()};
  words.insert(words.end(), arguments.begin(), arguments.end());
  std::vector<char*> pointers;
  for (std::string& word : words) pointers.push_back(word.data());
  pointers.push_back(nullptr);

  int pipeEnds[2];
  if (pipe(pipeEnds) != 0) return std::nullopt;
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_adddup2(&actions, pipeEnds[1], STDOUT_FILENO);
  posix_spawn_file_actions_addclose(&actions, pipeEnds[0]);
  posix_spawn_file_actions_addclose(&actions, pipeEnds[1]);
  pid_t process = 0;
  const bool isStarted =
      posix_spawn(&process, program.c_str(), &actions, nullptr, pointers.data(), environ) == 0;
  posix_spawn_file_actions_destroy(&actions);
  close(pipeEnds[1]);

  // Read the output while the program is running. Otherwise, a long output would fill the pipe and block the
  // program.
  ProgramResult result;
  char block[4096];
  ssize_t bytesRead = 0;
  while (isStarted &&
         ((bytesRead = read(pipeEnds[0], block, sizeof block)) > 0 || (bytesRead < 0 && errno == EINTR)))
    if (bytesRead > 0) result.output.append(block, static_cast<std::size_t>(bytesRead));
  close(pipeEnds[0]);

  int status = 0;
  while (isStarted && waitpid(process, &status, 0) < 0 && errno == EINTR) continue;
  if (!isStarted || !WIFEXITED(status)) return std::nullopt;
  result.exitCode = WEXITSTATUS(status);
  return result;
}

Path ProgramFolder() {
  std::error_code error;
  return std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
}

}  // namespace base
