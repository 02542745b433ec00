// Writes a report with a stack trace when the program crashes. docs/building.md explains how to read it.
#pragma once

#include "base/files.h"

namespace platform {

// From now on, a crash appends a report to the file at `path`, and prints it to stderr. The program then ends
// as usual, with the same exit status and core file. Does nothing if something else already handles crashes,
// for example a sanitizer.
void StartWritingCrashReports(const base::Path& path);

}  // namespace platform
