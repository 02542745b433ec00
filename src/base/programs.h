// Other programs: started without a shell, waited for, heard out. And where this one lies.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/files.h"

namespace base {

struct ProgramResult {
  int exitCode = 0;
  std::string output;  // what it wrote to its standard output
};

// None when it can't be started or was killed.
std::optional<ProgramResult> RunProgram(const Path& program, const std::vector<std::string>& arguments);

Path ProgramFolder();

}  // namespace base
