// Runs other programs without a shell, and finds the folder of the current program.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/files.h"

namespace base {

struct ProgramResult {
  int exitCode = 0;
  std::string output;  // what the program wrote to its standard output
};

// Runs a program and waits until it has ended. Returns std::nullopt if it can't be started or is killed by a
// signal.
std::optional<ProgramResult> RunProgram(const Path& program, const std::vector<std::string>& arguments);

Path ProgramFolder();

}  // namespace base
