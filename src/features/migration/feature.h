// Imports player data from the old Android and iOS apps that this game replaces. Only available through the
// "migrate" command of sudoku-drive.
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

// Continues the game's startup until just before the feature `until` starts, or to the end if `until` is
// empty.
using ContinueStart = std::function<void(std::string_view until)>;

// Runs an import. Call this while the startup is paused just before the awards feature. The startup is
// completed even if the import fails.
void Import(core::Binding& project, ImportRequest request, ContinueStart continueStartupUntil);

}  // namespace migration
