// Imports player data from the old Android and iOS apps that this game replaces. The game has no button for
// this: use the "migrate" command of sudoku-drive.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "core/services/binding.h"

namespace migration {

enum class OldApplication { Android, Ios };

struct ImportRequest {
  OldApplication Application;
  base::Path Folder;  // the folder with the files of the old app
  std::function<void(const std::optional<std::string>& failure)> OnFinished;
};

// Resumes the game's startup, and pauses it again just before the feature `until` starts. If `until` is
// empty, completes the startup.
using ContinueStart = std::function<void(std::string_view until)>;

// Runs an import. Call this while the game's startup is paused just before the awards feature. After the
// import, `continueStartupUntil` completes the startup, even if the import has failed.
void Import(core::Binding& project, ImportRequest request, ContinueStart continueStartupUntil);

}  // namespace migration
